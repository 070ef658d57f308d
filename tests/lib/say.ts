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
