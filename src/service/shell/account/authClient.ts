// Asks the hosted backend who somebody is. Passwords and tokens go there and nowhere else.
import { isRecord } from '#common/lib/isRecord.ts';
import { type BackendConfig, backendHeaders } from './backend.ts';

export interface AuthSession {
  accessToken: string;
  refreshToken: string;
  /** By this machine's clock. */
  expiresAt: number;
  userId: string;
  email: string;
  /** What the account may do with looks and graphics; null without such a mark. */
  role: string | null;
}

export type AuthReply =
  | { ok: true; body: Readonly<Record<string, unknown>> }
  | {
      ok: false;
      /** Null when no answer came. */
      status: number | null;
      /** The backend's own; empty when somebody else answered in its place. */
      code: string;
      /** In the backend's words. */
      message?: string;
    };

export interface AuthRequest {
  method?: 'POST' | 'PUT';
  body?: object;
  accessToken?: string;
}

const TIMEOUT_MS = 10_000;

/** Never rejects. `path` stands below the backend's sign-in service: "token?grant_type=password". */
export async function askAuth(
  {
    backend,
    appVersion,
    request = fetch,
  }: { backend: BackendConfig; appVersion: string; request?: typeof fetch },
  path: string,
  { method = 'POST', body = {}, accessToken }: AuthRequest = {},
): Promise<AuthReply> {
  try {
    const response = await request(`${backend.baseUrl}/auth/v1/${path}`, {
      method,
      headers: backendHeaders(appVersion, {
        'content-type': 'application/json',
        apikey: backend.publishableKey,
        ...(accessToken && { authorization: `Bearer ${accessToken}` }),
      }),
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });
    const answer: unknown = await response.json().catch(() => null);
    const fields = isRecord(answer) ? answer : {};
    if (response.ok) return { ok: true, body: fields };
    const message = [fields.msg, fields.error_description, fields.message].find(isFilled);
    const code = [fields.error_code, fields.error].find(isFilled) ?? '';
    return { ok: false, status: response.status, code, ...(message && { message }) };
  } catch {
    return { ok: false, status: null, code: '' };
  }
}

/** Null when the backend gave none, as for an address that is still to be confirmed. */
export function readSession(body: Readonly<Record<string, unknown>>, now: number): AuthSession | null {
  const { access_token: accessToken, refresh_token: refreshToken, expires_in: seconds, user } = body;
  if (!isFilled(accessToken) || !isFilled(refreshToken) || typeof seconds !== 'number') return null;
  if (!isRecord(user) || !isFilled(user.id)) return null;
  const role = isRecord(user.app_metadata) ? user.app_metadata.studio_role : null;
  return {
    accessToken,
    refreshToken,
    expiresAt: now + seconds * 1000,
    userId: user.id,
    email: isFilled(user.email) ? user.email : '',
    role: isFilled(role) ? role : null,
  };
}

function isFilled(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}
