import type { AccountSession } from '#common/domain/bridge/account.ts';
import { getBridge } from '../bridge/getBridge.ts';
import { useBridgeStatus } from '../bridge/useBridgeStatus.ts';

/** Who is signed in; null until that is known, and in a plain browser. */
export function useAccountSession(): AccountSession | null {
  const { getSession, onAccountChanged } = getBridge();
  return useBridgeStatus<AccountSession>(getSession, onAccountChanged)[0];
}
