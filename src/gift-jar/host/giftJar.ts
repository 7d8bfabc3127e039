import { join } from 'node:path';
import type { Accounts } from '../../account/account.ts';
import { messageOf } from '../../lib/failure.ts';
import { Refusal } from '../../lib/refusal.ts';
import { findFile, sendFile } from '../../server/host/files.ts';
import type { Room } from '../../server/host/room.ts';
import type { ProtectedStorage } from '../../shell/shell.ts';
import { createJarAssets, type JarAssetsOptions } from './assets/jarAssets.ts';
import { createChatGptWebProvider } from './chat/chatGptWebProvider.ts';
import { createChatWindowDriver } from './chat/chatWindowDriver.ts';
import { readImageApi } from './image-api/imageApi.ts';
import { requestJarImage } from './image-api/requestJarImage.ts';
import { scrubLegacyGiftJarJobs } from './studio/libraryFiles.ts';
import { createStudioRoutes } from './studioRoutes.ts';
import { createStudios } from './studios.ts';

export interface GiftJarOptions extends JarAssetsOptions {
  readonly accounts: Accounts;
  /** Opens the key that an earlier version has kept. */
  readonly protectedStorage?: ProtectedStorage | undefined;
  readonly folders: JarAssetsOptions['folders'] & { readonly pageScripts: string };
}

const LIBRARY = /^\/shared\/gift-jar-library\//;
const PICTURE = /^\/shared\/gift-jar-library\/(?:([0-9a-f]{64})\/)?([\w-]+\.png)$/i;

/** The gift jar: the pictures of its styles, and every account's own jars. */
export function createGiftJar(options: GiftJarOptions): Room {
  const { folders, accounts, protectedStorage, log } = options;
  const assets = createJarAssets(options);
  const root = join(folders.data, 'gift-jar-library');
  scrubLegacyGiftJarJobs(root);
  const chat = createChat(options);
  const studios = createStudios({
    root,
    accounts,
    drawInChat: chat.draw,
    drawDirectly: async (request) =>
      requestJarImage(
        request,
        readImageApi(join(folders.data, 'gift-jar-ai.json'), protectedStorage),
      ),
    reportFailure: (failure) => log('gift-jar', messageOf(failure)),
  });

  return {
    routes: [
      ...createStudioRoutes(studios, chat),
      {
        methods: ['GET', 'HEAD'],
        path: LIBRARY,
        open: true,
        async handle({ path, account, response }) {
          const [, key, name] = PICTURE.exec(path) ?? [];
          const isOwn = name && (!key || key === studios.keyOf(account));
          const file = isOwn && (await findFile(studios.folderOf(account), name));
          return file ? sendFile(response, file) : { status: 404, body: { success: false } };
        },
      },
      ...assets.routes,
    ],
    async stop() {
      await Promise.all([studios.stop(), assets.stop()]);
    },
  };
}

function createChat({ openWindow = noWindow, folders }: GiftJarOptions) {
  const driver = createChatWindowDriver({ openWindow, pageScripts: folders.pageScripts });
  return createChatGptWebProvider(driver);
}

async function noWindow(): Promise<never> {
  throw new Refusal(503, 'Chỉ ứng dụng trên máy tính mới mở được cửa sổ ChatGPT.');
}
