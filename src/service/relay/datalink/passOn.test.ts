/*
 * Runs passOn between two real servers on the loopback address: one plays the machine that has the
 * film, the other passes it on to a plain HTTP client. The limit on silence is cut to 200 ms, and
 * the two tests tell apart who is slow: a reader that pauses loses nothing, a sender that stops
 * ends the answer.
 */
import { once } from 'node:events';
import { createServer, get, type IncomingMessage, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { passOn } from './passOn.ts';

async function serve(listener: RequestListener): Promise<string> {
  const server = createServer(listener).listen(0, '127.0.0.1');
  await once(server, 'listening');
  // An answer that never ends would keep its connection, and with it the server, open.
  onTestFinished(() => {
    server.closeAllConnections();
    server.close();
  });
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
}

const MOST_SILENCE_MS = 200;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('a player that has enough for now gets the rest of the film later', async () => {
  const film = Buffer.alloc(30_000_000, 1);
  const sender = await serve((_request, response) => void response.end(film));
  const here = await serve((request, response) => passOn(sender, request, response, {}, MOST_SILENCE_MS));
  const [answer] = (await once(get(here), 'response')) as [IncomingMessage];
  // 600 ms without reading, three times the limit. The film is large so that the response fills up
  // and waits for its reader.
  await wait(3 * MOST_SILENCE_MS);
  let length = 0;
  for await (const piece of answer) length += piece.length;
  expect(length).toBe(film.length);
});

test('a film whose sender falls silent breaks off', async () => {
  const sender = await serve((_request, response) => void response.write('the first bytes'));
  const here = await serve((request, response) => passOn(sender, request, response, {}, MOST_SILENCE_MS));
  const [answer] = (await once(get(here), 'response')) as [IncomingMessage];
  await expect(answer.toArray()).rejects.toThrow('aborted');
});
