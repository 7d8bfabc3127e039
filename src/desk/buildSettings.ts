import manifest from '../../package.json' with { type: 'json' };

const serviceHost = 'app.quorvela.example';
const serviceBase = `https://${serviceHost}`;

/**
 * What differs from one product build to the next. Nothing else in the code repeats these values.
 * Hosts under ".example" and the keys stand in for the product's own until a release names them.
 */
export const BUILD = {
  appName: 'Quorvela Desktop',
  version: manifest.version,
  /** The name under which Windows groups the app's windows and notices. */
  appUserModelId: [...serviceHost.split('.').reverse(), 'desktop'].join('.'),

  /** The web service: an installed build talks to no other. */
  serviceBase,
  updateFeed: `${serviceBase}/downloads/desktop/`,
  /** Signs the room connections of TikTok LIVE: the client library's own signer. */
  signingBase: 'https://api.eulerstream.com',

  /** How the service's tokens begin, so that they are recognised in texts that leave the desk. */
  tokenPrefixes: { desktopSession: 'qvd_', connectorSession: 'qc_' },

  /** Where links may lead that open in the system's browser. */
  externalHosts: [
    serviceHost,
    `www.${serviceHost}`,
    'zalo.me',
    'chat.zalo.me',
    'tiktok.com',
    'www.tiktok.com',
    'facebook.com',
    'www.facebook.com',
    'fb.com',
    'm.me',
    't.me',
    'telegram.me',
    'discord.gg',
    'discord.com',
  ],
  /** Shown until the service names its own contacts. */
  supportLinks: {
    zalo: `${serviceBase}/support/zalo`,
    tiktok: `${serviceBase}/support/tiktok`,
  },

  /** Verifies the service's signed list of jar images (Ed25519). */
  jarListKey: `-----BEGIN PUBLIC KEY-----
MCowBQYDK2VwAyEAGwBrVf81qOAKIPMtbcNyGH09KjD9KqYxJn93upTrPik=
-----END PUBLIC KEY-----
`,
} as const;
