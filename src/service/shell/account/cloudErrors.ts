// Sorts what goes wrong between this machine and a service on the internet: for the figures, and for whoever tries again.
export type CloudErrorClass = 'ok' | 'auth' | 'network' | 'schema' | 'other';

const codes: Readonly<Record<Exclude<CloudErrorClass, 'other'>, readonly string[]>> = {
  ok: ['', 'ok'],
  auth: ['NOT_SIGNED_IN', 'signedOut', 'UNAUTHENTICATED', 'FORBIDDEN', 'forbidden', 'auth'],
  network: [...['OFFLINE', 'timeout', 'unreachable', 'network'], ...['server', 'rateLimit', 'RATE_LIMITED']],
  schema: ['INVALID_INPUT', 'BAD_RESPONSE', 'bad response', 'badBody', 'schema'],
};
const classOfCode = new Map(
  (['ok', 'auth', 'network', 'schema'] as const).flatMap((kind) => codes[kind].map((code) => [code, kind])),
);

/** Takes an HTTP status, also as text, or a code; null and "" mean that nothing went wrong. */
export function classifyCloudError(codeOrStatus: string | number | null | undefined): CloudErrorClass {
  const code = String(codeOrStatus ?? '');
  return /^\d+$/.test(code) ? classifyStatus(Number(code)) : (classOfCode.get(code) ?? 'other');
}

/** The same for the text of an error. */
export function classifyErrorMessage(text: string): CloudErrorClass {
  const status = /\b[45]\d\d\b/.exec(text);
  if (status) return classifyStatus(Number(status[0]));
  if (/timed out|timeout|fetch failed|ECONN|ENOTFOUND/i.test(text)) return 'network';
  if (/unauthor/i.test(text)) return 'auth';
  return /bad response|JSON/i.test(text) ? 'schema' : 'other';
}

function classifyStatus(status: number): CloudErrorClass {
  if (status >= 200 && status < 300) return 'ok';
  if (status === 401 || status === 403) return 'auth';
  if (status === 0 || status === 408 || status === 429 || status >= 500) return 'network';
  return status === 400 || status === 422 ? 'schema' : 'other';
}
