/*
 * Signs small lists with a throwaway key and checks when renewList keeps the old list and when it
 * issues another.
 */
import { createPublicKey, generateKeyPairSync, verify } from 'node:crypto';
import { expect, test } from 'vitest';
import { renewList, type SignedList } from './signedList.ts';

const { privateKey } = generateKeyPairSync('ed25519');
const file = (sha256: string) => new Map([['variants/v3/glass/ice.webp', { sha256, size: 900 }]]);
/**
 * Ed25519 hashes by itself, hence null for the algorithm.
 */
const holds = ({ payload, signature }: SignedList) =>
  verify(null, Buffer.from(payload), createPublicKey(privateKey), Buffer.from(signature, 'base64'));
/**
 * Parsed twice, since the payload is itself JSON text inside the list.
 */
const revisionOf = (list: string): number => JSON.parse(JSON.parse(list).payload).revision;

test('the list is signed as it stands', () => {
  const list: SignedList = JSON.parse(renewList(undefined, file('a'), privateKey));
  expect(holds(list)).toBe(true);
  expect(holds({ ...list, payload: list.payload.replace('900', '901') })).toBe(false);
});

test('a list changes only with its pictures or its key, and then every desk takes the new one', () => {
  const list = renewList(undefined, file('a'), privateKey);
  expect(renewList(list, file('a'), privateKey)).toBe(list);
  // Both lists may be made within one second; the revision still rises, because renewList takes at
  // least the old one plus 1.
  expect(revisionOf(renewList(list, file('b'), privateKey))).toBeGreaterThan(revisionOf(list));

  const other = generateKeyPairSync('ed25519').privateKey;
  expect(revisionOf(renewList(list, file('a'), other))).toBeGreaterThan(revisionOf(list));
});
