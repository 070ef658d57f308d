// Questions to the service's editor routes. None of them throws: whoever asks gets an answer that says how it went.
import { isRecord } from '#common/lib/isRecord.ts';
import { accessKeyHeader } from '../../core/server/accessKey.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';
import { noteRefusedWrite, serverReachable, studioAccess } from './studioAccess.ts';

/**
 * `error`: the service's code, or "network" when it can't be reached. `path`: where in what was sent the fault is.
 * `limit`: what may not be exceeded.
 */
export type Answer<T = object> =
  | (Readonly<T> & { readonly ok: true })
  | { readonly ok: false; readonly error: string; readonly path?: string; readonly limit?: number };

/** After a save: whether the work may be left. Who may only look can't save it anywhere else either. */
export function mayLeave(saved: Answer): boolean {
  return saved.ok || saved.error === 'studio_read_only' || !studioAccess.get().canEdit;
}

/** `path` stands below "/api/editor". */
export function getJson<T>(path: string): Promise<Answer<T>> {
  return ask(path);
}

export function postJson<T>(path: string, body: unknown): Promise<Answer<T>> {
  return post(path, 'application/json', JSON.stringify(body));
}

export function postFile<T>(path: string, file: Blob, type: string): Promise<Answer<T>> {
  return post(path, type, file);
}

async function post<T>(path: string, type: string, body: BodyInit): Promise<Answer<T>> {
  const answer = await ask<T>(path, { method: 'POST', headers: { 'content-type': type }, body });
  if (!answer.ok && answer.error === 'studio_read_only') noteRefusedWrite();
  return answer;
}

/** What the list holds; empty when it can't be had, and then `serverReachable` may say why. */
export async function getList<T>(path: string, name: string): Promise<readonly T[]> {
  return (await readList<T>(path, name)) ?? [];
}

/** For whoever has to know that nothing is missing: null when the list can't be had. */
export async function readList<T>(path: string, name: string): Promise<readonly T[] | null> {
  const answer = await getJson<Record<string, unknown>>(path);
  const list = answer.ok ? answer[name] : null;
  return Array.isArray(list) ? list : null;
}

async function ask<T>(
  path: string,
  { headers, ...request }: { method?: 'POST'; headers?: Record<string, string>; body?: BodyInit } = {},
): Promise<Answer<T>> {
  // Questions too: the service tells some things only to those who may change them.
  const response = await fetch(`${overlayBaseUrl()}/api/editor${path}`, {
    ...request,
    headers: { ...headers, ...accessKeyHeader() },
  }).catch(() => null);
  serverReachable.set(response !== null);
  const body: unknown = await response?.json().catch(() => null);
  if (isRecord(body) && (body.ok === true || typeof body.error === 'string')) return body as Answer<T>;
  return { ok: false, error: 'network' };
}
