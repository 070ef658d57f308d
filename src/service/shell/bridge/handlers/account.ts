/*
 * Lets pages reach the account through the bridge, turning what they pass into texts first, so
 * anything else arrives as a blank one. Changes go the other way: each one publishes the session
 * as it is at that moment.
 */
import type { AccountBridge } from '#common/domain/bridge/account.ts';
import type { OwnAccount } from '../../account/createAccount.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

export function registerAccount(bridge: BridgeServer, account: OwnAccount): void {
  bridge.register<AccountBridge>(
    {
      getSession: account.session,
      markFirstRunLoginSeen: account.markFirstRunLoginSeen,
      login: (_caller, email, password) => account.login(asText(email), asText(password)),
      register: (_caller, email, password) => account.register(asText(email), asText(password)),
      sendPasswordResetCode: (_caller, email) => account.sendPasswordResetCode(asText(email)),
      completePasswordReset: (_caller, email, code, newPassword) =>
        account.completePasswordReset(asText(email), asText(code), asText(newPassword)),
      // Only a literal true signs out everywhere; a missing or odd value stays with this device.
      logout: (_caller, allDevices) => account.logout(allDevices === true),
      subscribeMarketing: (_caller, email) => account.subscribeMarketing(asText(email)),
    },
    { events: ['onAccountChanged'] },
  );
  account.onChange(() => bridge.publish('onAccountChanged', account.session()));
}
