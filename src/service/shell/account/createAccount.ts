import { hostname } from 'node:os';
import type { Settings } from '#common/domain/settings.ts';
import type { HostedAccount } from './contracts.ts';

const MAX_LABEL = 60;

/** Nobody can sign in yet, so nobody ever is. */
export function createAccount(settings: { get(): Pick<Settings, 'machineId'> }): HostedAccount {
  return {
    getAccessToken: async () => null,
    machineIdentity: () => ({
      machineId: settings.get().machineId,
      machineLabel: hostname().slice(0, MAX_LABEL),
    }),
    session: () => ({ loggedIn: false, firstRunPending: false, email: null, userId: null }),
    onChange: () => () => {},
  };
}
