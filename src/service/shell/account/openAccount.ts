/*
 * Builds the account first and then the hosted backend on top of it, both sharing one `backend`
 * function. The hosted side asks the account for its session whenever it needs to know who is
 * signed in.
 */
import { createHostedBackend } from '../../league/hosted/createHostedBackend.ts';
import type { Environment } from '../../lib/environment.ts';
import type { Folders } from '../../lib/folders.ts';
import type { Log } from '../../lib/log.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import type { SettingsStore } from '../../settings/store.ts';
import { backendConfig } from './backend.ts';
import { createAccount } from './createAccount.ts';

interface Options {
  env: Environment;
  settings: SettingsStore;
  secretBox: SecretBox;
  folders: Folders;
  appVersion: string;
  log: Log;
}

/** The operator's account, and the hosted services that it opens. */
export async function openAccount({ env, settings, secretBox, folders, appVersion, log }: Options) {
  // A function, not a value: each call reads the settings anew, so a changed backend counts
  // without opening the account again.
  const backend = () => backendConfig(env, settings.get().backend);
  const account = await createAccount({
    settings,
    backend,
    secretBox,
    appVersion,
    log,
    file: folders.accountSession,
  });
  const hosted = createHostedBackend({
    account,
    backend,
    appVersion,
    mock: env.mock,
    isSignedIn: () => account.session().loggedIn,
  });
  return { account, hosted, backend };
}
