/*
 * Posts calls to functions of the hosted backend with the operator's token and turns refusals,
 * timeouts and network errors into replies instead of rejections. The work is done in ask, which
 * accepts any JSON value as an answer; call builds on it and insists on a record. What the server
 * answered is sorted by readReply, and what never got an answer by noAnswer, with a null status.
 */
import { isRecord } from '#common/lib/isRecord.ts';
import { type BackendConfig, backendHeaders } from '../../shell/account/backend.ts';
import type { HostedAccount } from '../../shell/account/contracts.ts';
import type { CallOptions, HostedBackend, HostedReply } from './contracts.ts';

export interface HostedBackendOptions {
  account: Pick<HostedAccount, 'getAccessToken'>;
  /** Without a token he may still be: a backend that is away gives no new one. */
  isSignedIn?(): boolean;
  /** Asked again for each call. */
  backend(): BackendConfig;
  appVersion: string;
  mock: boolean;
  request?: typeof fetch;
}

const TIMEOUT_MS = 15_000;

export function createHostedBackend(options: HostedBackendOptions): HostedBackend {
  const { account, backend, appVersion, mock, isSignedIn = () => false, request = fetch } = options;

  async function ask(
    name: string,
    body: object,
    { bearer = false, open = false, timeoutMs = TIMEOUT_MS }: CallOptions = {},
  ): Promise<HostedReply<unknown>> {
    // Comes before the token is asked for, so a mock touches neither the account nor the network.
    if (mock) return noAnswer('unreachable');
    try {
      // Inside the try, so a failure to get the token becomes a reply too.
      const token = await account.getAccessToken();
      if (!token && !open) return noAnswer(isSignedIn() ? 'unreachable' : 'NOT_SIGNED_IN');
      const { baseUrl, publishableKey } = backend();
      // The token goes either into the header or into the body. In the body it is spread last and
      // replaces a token field the caller may have set; an open call without a token sends the
      // body as it is.
      const response = await request(`${baseUrl}/functions/v1/${name}`, {
        method: 'POST',
        headers: backendHeaders(appVersion, {
          'content-type': 'application/json',
          apikey: publishableKey,
          ...(bearer && token && { authorization: `Bearer ${token}` }),
        }),
        body: JSON.stringify(bearer || !token ? body : { ...body, token }),
        signal: AbortSignal.timeout(timeoutMs),
      });
      // The text is awaited within the try because the time limit also covers reading the body.
      return readReply(response, await response.text());
    } catch (error) {
      // AbortSignal.timeout ends a request with an error of the name TimeoutError.
      return noAnswer(error instanceof Error && error.name === 'TimeoutError' ? 'timeout' : 'unreachable');
    }
  }

  return {
    mock,
    ask,
    async call(...request) {
      const reply = await ask(...request);
      if (!reply.ok) return reply;
      // Done, with nothing to say about it.
      const body = reply.body ?? {};
      // A list or a plain value is valid JSON but no record. The status is given as 200 because a
      // successful reply doesn't carry its own.
      return isRecord(body) ? { ok: true, body } : badResponse(200);
    },
  };
}

type Failure = Extract<HostedReply, { ok: false }>;

const noAnswer = (error: string): Failure => ({ ok: false, error, status: null });
const badResponse = (status: number): Failure => ({ ok: false, error: 'bad response', status });

function readReply({ ok, status, headers }: Response, text: string): HostedReply<unknown> {
  const body = parse(text);
  if (ok) return body === undefined ? badResponse(status) : { ok, body };
  const { error, ...others } = isRecord(body) ? body : {};
  const { code, message } = isRecord(error) ? error : {};
  // A missing header counts as 0 and a date as NaN, and both leave the field out; '7' gives 7000.
  const retryAfterMs = Number(headers.get('retry-after')) * 1000;
  return {
    ok: false,
    error: typeof code === 'string' && code ? code : String(status),
    status,
    ...(typeof message === 'string' && { message }),
    ...(retryAfterMs > 0 && Number.isFinite(retryAfterMs) && { retryAfterMs }),
    ...(Object.keys(others).length > 0 && { body: others }),
  };
}

/** Undefined for what isn't JSON, null for nothing at all. */
function parse(text: string): unknown {
  try {
    // An empty text has to be told apart from broken JSON, else a 204 would be a bad response.
    return text === '' ? null : JSON.parse(text);
  } catch {
    return undefined;
  }
}
