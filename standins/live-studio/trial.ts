import { type StudioStandin, startStudioStandin } from './studio.ts';

const OVERLAY = 'https://app.quorvela.example/lan-live/overlay/#overlay_token=old';

/** TikTok LIVE Studio for somebody who tries the desk. Its scenes last in the folder. */
export async function startTrialStudio(folder: string, service: string): Promise<StudioStandin> {
  const studio = await startStudioStandin({
    folder,
    service,
    scenes: [
      {
        id: 'scene-doc',
        name: 'Cảnh dọc',
        sources: [
          { name: 'Quorvela Overlay', url: OVERLAY },
          {
            name: 'Thông báo ủng hộ',
            url: 'https://alerts.example/box?key=1',
            width: 600,
            height: 400,
          },
          { name: 'Camera' },
        ],
      },
      {
        id: 'scene-ngang',
        name: 'Cảnh chơi game',
        orientation: 'horizontal',
        sources: [{ name: 'Camera' }],
      },
    ],
  });
  studio.manners.splashMs = 1_500;
  console.log(`Stand-in of TikTok LIVE Studio: ${new URL(studio.url).origin}`);
  return studio;
}
