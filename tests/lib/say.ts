import { once } from 'node:events';
import { WebSocket } from 'ws';
import { encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';

/** What an operator does, past the pages that are looked at. */
export async function say(port: number, message: HubMessage): Promise<void> {
  const socket = new WebSocket(`ws://127.0.0.1:${port}/ws?src=app`);
  await once(socket, 'open');
  socket.send(encodeFrame(message));
  socket.close();
  await once(socket, 'close');
}

/** What an editor would send, or what happens in the made-up race ("mock-state/set"). */
export async function post(url: string, what: string, body: unknown): Promise<void> {
  const answer = await fetch(`${url}api/editor/${what}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  if (!answer.ok) throw new Error(`${what}: ${answer.status} ${await answer.text()}`);
}

/** What a button box asks the director for. */
export async function direct(url: string, action: string): Promise<void> {
  const answer = await fetch(`${url}api/director/${action}`);
  if (!answer.ok) throw new Error(`${action}: ${answer.status} ${await answer.text()}`);
}
