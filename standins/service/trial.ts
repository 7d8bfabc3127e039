import { STANDIN_ACCOUNTS } from './accounts.ts';
import { type ServiceStandinOptions, startServiceStandin } from './service.ts';
import type { ServiceStandin } from './standin.ts';

/** The web service for somebody who tries the desk: it tells where it is and who may sign in. */
export async function startTrialService(options: ServiceStandinOptions): Promise<ServiceStandin> {
  const standin = await startServiceStandin(options);
  console.log(`Stand-in of the web service: ${standin.url}`);
  for (const { username, slug, password } of STANDIN_ACCOUNTS) {
    console.log(`  Account "${username}", channel "${slug}", password "${password}"`);
  }
  return standin;
}
