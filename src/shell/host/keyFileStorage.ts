/*
 * Seals text with AES-256-GCM under a key that is loaded at first use and then held in memory. A
 * sealed value carries everything but the key: nonce, tag, ciphertext, in that order.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { ProtectedStorage } from '../shell.ts';

const ALGORITHM = 'aes-256-gcm';
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/**
 * Encryption with a random key in a file that only this user may read. It stands in for the
 * system's own protection, which the installed build uses.
 */
export function createKeyFileStorage(keyFile: string): ProtectedStorage {
  let key: Buffer | undefined;

  function loadKey(): Buffer {
    // A file that can't be read or isn't 32 bytes long counts as no key, and a new one is written
    // in its place; what the old key sealed can't be opened with it.
    key ??= readKey(keyFile) ?? makeKey(keyFile);
    return key;
  }

  return {
    encrypt(text) {
      // GCM must never see the same nonce twice under one key, so each call draws its own.
      const nonce = randomBytes(NONCE_BYTES);
      const cipher = createCipheriv(ALGORITHM, loadKey(), nonce);
      const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return Buffer.concat([nonce, cipher.getAuthTag(), sealed]);
    },
    decrypt(bytes) {
      // Bytes 0 to 11 are the nonce, 12 to 27 the tag, and the ciphertext starts at 28.
      const tagEnd = NONCE_BYTES + TAG_BYTES;
      const decipher = createDecipheriv(ALGORITHM, loadKey(), bytes.subarray(0, NONCE_BYTES), {
        authTagLength: TAG_BYTES,
      });
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, tagEnd));
      // `final` throws when the tag doesn't match, so changed bytes or another key give an error
      // instead of wrong text.
      return Buffer.concat([decipher.update(bytes.subarray(tagEnd)), decipher.final()]).toString();
    },
  };
}

function readKey(file: string): Buffer | undefined {
  try {
    const key = readFileSync(file);
    return key.length === 32 ? key : undefined;
  } catch {
    return undefined;
  }
}

function makeKey(file: string): Buffer {
  const key = randomBytes(32);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, key, { mode: 0o600 });
  return key;
}
