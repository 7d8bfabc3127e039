import manifest from '../../package.json' with { type: 'json' };

/** What differs from one product build to the next. Nothing else in the code repeats these values. */
export const BUILD = {
  appName: 'Quorvela Desktop',
  version: manifest.version,
  /** The web service: an installed build talks to no other. */
  serviceBase: 'https://app.quorvela.example',
  /** Signs the room connections of TikTok LIVE. */
  signingBase: 'https://sign.quorvela.example',
} as const;
