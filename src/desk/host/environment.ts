/** Takes out what an installer or the user's shell hands down but the desk must not see. */
export function cleanEnvironment(environment: NodeJS.ProcessEnv): void {
  // An installer's compatibility layer would start TikTok LIVE Studio with rights it doesn't ask for.
  delete environment.__COMPAT_LAYER;
  // The desk's own capture signs without a key.
  delete environment.SIGN_API_KEY;
}
