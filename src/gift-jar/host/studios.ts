/*
 * Keeps one studio for each account and makes it when it is first opened. The account's key
 * decides the folder, the address of the pictures and the entry in the map; everybody without an
 * account shares one fixed key. Studios are not removed from the map, so stop reaches all that
 * were opened.
 */
import { createHash } from 'node:crypto';
import { join } from 'node:path';
import type { Account, Accounts } from '../../account/account.ts';
import { accountKey } from '../../account/host/accountKey.ts';
import { createServiceImages } from './serviceImages.ts';
import type { JarPainters } from './studio/artwork.ts';
import { createGiftJarStudio, type GiftJarStudio } from './studio/studio.ts';

export interface AccountStudio {
  readonly studio: GiftJarStudio;
  readonly folder: string;
  readonly urlPrefix: string;
}

/** For whoever works here before signing in. */
const NOBODY = createHash('sha256').update('anonymous-local-workspace').digest('hex');

export interface StudiosOptions {
  /** The folder of all accounts' jars. */
  readonly root: string;
  readonly accounts: Accounts;
  readonly drawInChat: JarPainters['chatgpt-web'];
  /** Draws for whoever has not signed in, and so has no service that does. */
  readonly drawDirectly: JarPainters['openai-api'];
  readonly reportFailure: (failure: unknown) => void;
}

/** Every account's studio, from its first use on. */
export function createStudios(options: StudiosOptions) {
  const { root, accounts, drawInChat, drawDirectly, reportFailure } = options;
  const studios = new Map<string, AccountStudio>();

  const keyOf = (account: Account | null) => (account ? accountKey(account.session) : NOBODY);
  const folderOf = (account: Account | null) => join(root, 'accounts', keyOf(account));

  function open(account: Account | null): AccountStudio {
    const key = keyOf(account);
    // Nothing is awaited between this lookup and the storing below, so two requests at once cannot
    // make two studios over one folder.
    const known = studios.get(key);
    if (known) return known;

    const folder = folderOf(account);
    const urlPrefix = `/shared/gift-jar-library/${key}`;
    // The choice of painter holds for the studio's whole life. Signing in leads to another key,
    // and so to another studio, instead of changing this one.
    const painters = {
      'openai-api': account ? createServiceImages(key, accounts) : drawDirectly,
      'chatgpt-web': drawInChat,
    };
    const studio = createGiftJarStudio({ folder, urlPrefix, painters, reportFailure });
    const opened = { studio, folder, urlPrefix };
    studios.set(key, opened);
    return opened;
  }

  return {
    open,
    keyOf,
    folderOf,
    async stop() {
      // All are stopped at once; the first failure rejects, without waiting for the rest.
      await Promise.all([...studios.values()].map(({ studio }) => studio.stop()));
    },
  };
}

export type Studios = ReturnType<typeof createStudios>;
