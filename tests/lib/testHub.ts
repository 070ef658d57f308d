/*
 * Runs the overlay hub on an HTTP server within the test's own process and opens WebSocket
 * connections to it as pages would. What comes in on a socket is decoded into a queue of its page,
 * from which `read` takes one frame at a time by topic. What the hub logs gathers in one list for
 * the whole hub. `startHub` returns once the port is known, so pages can connect right away;
 * `stop` ends the hub before the server below it.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket } from 'ws';
import { decodeFrames, encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { Topic, TopicEnvelope } from '#common/domain/live/payloads.ts';
import type { HubOptions, OverlayHub } from '../../src/service/hub/contracts.ts';
import { createOverlayHub } from '../../src/service/hub/ws/overlayHub.ts';
import { RaceModel } from '../../src/service/race/model/raceModel.ts';

export interface TestHub {
  hub: OverlayHub;
  port: number;
  /** All that the hub has logged. */
  lines: string[];
  /** Opens a page's socket; `query` as in "src=obs-program". */
  connect(query?: string): Promise<TestPage>;
  stop(): Promise<void>;
}

export interface TestPage {
  socket: WebSocket;
  frames: TopicEnvelope[];
  say(message: HubMessage | Record<string, unknown>): void;
  /** The next frame of this topic, or the first that has come already. */
  read<T extends Topic>(topic: T): Promise<TopicEnvelope<T>>;
}

/** The real hub and race model on a free port of this machine. */
export async function startHub(options: Partial<HubOptions> = {}): Promise<TestHub> {
  const lines: string[] = [];
  // Fields follow the line as JSON, so a test can look for both in one string.
  const note = (line: string, fields?: object) =>
    void lines.push(fields ? `${line} ${JSON.stringify(fields)}` : line);
  const server = createServer();
  const hub = createOverlayHub({
    server,
    log: { debug: note, info: note, warn: note, error: note },
    // The model's own log is dropped, so `lines` holds the hub's alone. `options` come after this
    // and may replace any of it.
    createRaceModel: (links) => new RaceModel({ ...links, log: () => {} }),
    ...options,
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;

  async function connect(query = 'src=app'): Promise<TestPage> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/ws?${query}`, { perMessageDeflate: false });
    const frames: TopicEnvelope[] = [];
    // It listens before the socket is open, so frames that the hub sends at once aren't missed.
    // One message may carry several frames.
    socket.on('message', (data: Buffer) => frames.push(...(decodeFrames(data) as TopicEnvelope[])));
    await once(socket, 'open');
    return {
      socket,
      frames,
      say: (message) => socket.send(encodeFrame(message)),
      // It takes the frame out of the queue and leaves those of other topics, so a second call
      // waits for a newer one. It has no time limit of its own: for a topic that doesn't come, the
      // test's limit ends it.
      async read(topic) {
        for (;;) {
          const at = frames.findIndex((frame) => frame.topic === topic);
          if (at >= 0) return frames.splice(at, 1)[0] as TopicEnvelope<typeof topic>;
          await once(socket, 'message');
        }
      },
    };
  }

  async function stop() {
    await hub.stop();
    server.closeAllConnections();
    server.close();
  }
  return { hub, port, lines, connect, stop };
}
