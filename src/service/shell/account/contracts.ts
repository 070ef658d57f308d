// The operator's account on the hosted backend, as the rest of the service needs it.
import type { AccountSession } from '#common/domain/bridge/account.ts';

export interface HostedAccount {
  /** Good for a minute at least; null when signed out, or when the backend gives none. */
  getAccessToken(): Promise<string | null>;
  /** Tells the machines of one account apart. */
  machineIdentity(): { machineId: string; machineLabel: string };
  session(): AccountSession;
  /** Signed in, out, or as somebody else. Answers how to stop listening. */
  onChange(listener: () => void): () => void;
}
