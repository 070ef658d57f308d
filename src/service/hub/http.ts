// How all routes read requests and answer them.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { jsonPieces } from '#common/lib/jsonPieces.ts';

export const MAX_JSON_BYTES = 4 * 1024 * 1024;

export type BodyError = 'too_large' | 'read_error' | 'invalid_json';
export type JsonBody = { ok: true; value: unknown } | { ok: false; error: BodyError };

/** The status that goes with an unreadable body. */
export const bodyErrorStatus: Readonly<Record<BodyError, number>> = {
  too_large: 413,
  read_error: 400,
  invalid_json: 400,
};

export type Body = { ok: true; bytes: Buffer } | { ok: false; error: 'too_large' | 'read_error' };

/** Never rejects. What comes after the first error is read and forgotten, so that the answer can arrive. */
export function readBody(request: IncomingMessage, maxBytes: number): Promise<Body> {
  return new Promise((done) => {
    let pieces: Buffer[] = [];
    let length = 0;
    const fail = (error: 'too_large' | 'read_error') => {
      pieces = [];
      done({ ok: false, error });
    };
    if (request.destroyed) return fail('read_error');
    request.on('data', (piece: Buffer) => {
      length += piece.length;
      if (length <= maxBytes) pieces.push(piece);
      else fail('too_large');
    });
    request.on('error', () => fail('read_error'));
    // A browser that goes away in the middle ends the request without an error.
    request.on('close', () => fail('read_error'));
    request.on('end', () => done({ ok: true, bytes: Buffer.concat(pieces) }));
  });
}

export async function readJsonBody(request: IncomingMessage, maxBytes = MAX_JSON_BYTES): Promise<JsonBody> {
  const body = await readBody(request, maxBytes);
  if (!body.ok) return body;
  try {
    return { ok: true, value: JSON.parse(body.bytes.toString('utf8')) };
  } catch {
    return { ok: false, error: 'invalid_json' };
  }
}

export function sendJson(response: ServerResponse, status: number, body: object, headers = {}): void {
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Access-Control-Allow-Origin': '*',
    ...headers,
  });
  const pieces = jsonPieces(body);
  const start = pieces.next().value;
  const next = pieces.next();
  if (next.done) response.end(start);
  // A page that leaves early is no failure.
  else pipeline(Readable.from(unhurried([start, next.value], pieces)), response).catch(() => {});
}

/** Lets the show go on between two pieces. */
async function* unhurried(...parts: Iterable<string>[]) {
  for (const pieces of parts) {
    for (const piece of pieces) {
      yield Buffer.from(piece);
      await nextTurn();
    }
  }
}

/** {ok: false, error, ...details} */
export function sendFailure(response: ServerResponse, status: number, error: string, details?: object): void {
  sendJson(response, status, { ok: false, error, ...details });
}

export function sendText(response: ServerResponse, status: number, text: string, headers = {}): void {
  response.writeHead(status, { 'Content-Type': 'text/plain', ...headers });
  response.end(text);
}
