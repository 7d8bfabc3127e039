import { loadEnvFiles } from '../../../lib/host/envFiles.ts';

loadEnvFiles();
// The client library takes a signing key from here the moment it is imported.
delete process.env.SIGN_API_KEY;
