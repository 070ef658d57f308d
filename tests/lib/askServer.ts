import { once } from 'node:events';
import { type IncomingHttpHeaders, request, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';

export interface Answer {
  status: number;
  headers: IncomingHttpHeaders;
  bytes: Buffer;
  /** What the body says as JSON; null for other bodies. */
  json: unknown;
}

export type Ask = (
  path: string,
  sent?: { method?: string; body?: string | Buffer | object; headers?: Record<string, string> },
) => Promise<Answer>;

/** Asks a listening server. A body makes it a POST; records go as JSON. The path goes as it stands. */
export function askServer(server: Server): Ask {
  return async (path, { body, method = body === undefined ? 'GET' : 'POST', headers = {} } = {}) => {
    const { port } = server.address() as AddressInfo;
    const data = typeof body === 'object' && !Buffer.isBuffer(body) ? JSON.stringify(body) : body;
    const sent = request({ port, host: '127.0.0.1', path, method, headers }).end(data);
    const [response] = await once(sent, 'response');
    const bytes = await buffer(response);
    return { status: response.statusCode, headers: response.headers, bytes, json: parse(bytes) };
  };
}

function parse(bytes: Buffer): unknown {
  try {
    return JSON.parse(bytes.toString());
  } catch {
    return null;
  }
}
