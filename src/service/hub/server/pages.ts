// The built pages: one shell for every address, and the files that it loads.
import { createReadStream } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize, sep } from 'node:path';
import { pipeline } from 'node:stream';
import { deployment } from '#common/domain/deployment.ts';
import { DEFAULT_PORT } from '../../lib/serverPort.ts';
import { sendText } from '../http.ts';
import { fileSize } from './files.ts';

/** Most files in one piece: each more is another wait for the disk. */
const PIECE_BYTES = 512 * 1024;

export async function serveRendererPage(
  request: IncomingMessage,
  response: ServerResponse,
  rendererDir: string,
): Promise<void> {
  const folder = normalize(rendererDir);
  const index = join(folder, 'index.html');
  const path = join(folder, pathOf(request.url ?? '/'));
  if (path !== join(folder, sep) && !path.startsWith(folder.endsWith(sep) ? folder : folder + sep)) {
    return sendText(response, 403, 'Forbidden');
  }
  // Pages route by the fragment, so an unknown path gets the shell.
  const file = (await fileSize(path)) === null ? index : path;
  const size = await fileSize(file);
  if (size === null) return sendText(response, 404, 'Not found');

  const isPage = extname(file) === '.html';
  response.writeHead(200, {
    'Content-Type': contentTypes[extname(file).toLowerCase()] ?? 'application/octet-stream',
    'Content-Length': size,
    'Access-Control-Allow-Origin': '*',
    ...(isPage && {
      'Content-Security-Policy': contentSecurityPolicy(request.socket.localPort ?? DEFAULT_PORT),
      'Cache-Control': 'no-store',
    }),
  });
  // A browser that leaves early is no failure; a file that breaks off ends the connection.
  if (request.method === 'HEAD' || response.destroyed) response.end();
  else {
    const highWaterMark = Math.min(Math.max(size, 1), PIECE_BYTES);
    pipeline(createReadStream(file, { highWaterMark }), response, () => {});
  }
}

/** As it was sent: a URL object would quietly resolve the steps that lead out of the folder. */
function pathOf(url: string): string {
  const [path = '/'] = url.split(/[?#]/);
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

/** Pages run no foreign scripts, and talk to this server only. Pictures and videos may come from anywhere safe. */
export function contentSecurityPolicy(port: number): string {
  const own = `http://localhost:${port} http://127.0.0.1:${port}`;
  const ownSockets = `ws://localhost:${port} ws://127.0.0.1:${port}`;
  return [
    "default-src 'self'",
    "script-src 'self'",
    "style-src 'self' 'unsafe-inline'",
    `img-src 'self' ${own} data: blob: https:`,
    `media-src 'self' ${own} blob: https:`,
    `font-src 'self' ${own} data:`,
    `connect-src 'self' ${ownSockets} ${own}`,
    `frame-src 'self' ${deployment.videoRelayOrigin}`.trim(),
    "object-src 'none'",
    "base-uri 'self'",
    "frame-ancestors 'self'",
  ].join('; ');
}

const contentTypes: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.avif': 'image/avif',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
  '.wasm': 'application/wasm',
};
