// What pages are told in a whole evening of the made-up race, from its first practice lap to the podium: one file for each
// moment, that is soon after each change of session, phase or flag, and then every two minutes.
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { WebSocket } from 'ws';
import { decodeFrames, encodeFrame } from '#common/domain/live/codec.ts';
import type { Topic, TopicEnvelope, TopicPayloads } from '#common/domain/live/payloads.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { madeUpChampionship } from '../madeUpChampionship.ts';

/** All that overlays and graphics read of a race. */
const topics: readonly Topic[] = [
  ...(['standings', 'liveData', 'director', 'session', 'championship', 'results', 'showcaller'] as const),
  ...(['history', 'leagueHistory', 'positionHistory'] as const),
];
const SPEED = 12;
const SOON_MS = 350;
const EVERY_MS = 10_000;
const EVENING_MS = 400_000;

/** `event`: of the made-up race; with "-heats" it has heats. */
export async function recordEvening(event: string, folder: string): Promise<void> {
  mkdirSync(folder, { recursive: true });
  const weekend = event.replace('-heats', '');
  const system = await startSystem({
    env: {
      ...{
        QOR_MOCK: '1',
        QOR_MOCK_EVENT: weekend,
        QOR_MOCK_START: 'practice',
        QOR_MOCK_SPEED: String(SPEED),
      },
      ...(weekend !== event && { QOR_MOCK_HEAT: '1' }),
    },
    settings: {
      championships: { summer: { revision: 1, ...madeUpChampionship(weekend) } },
      activeChampionshipId: 'summer',
      sceneConfig: { autoDirector: { enabled: true, armed: true } },
    },
  });
  const race: Partial<TopicPayloads> = {};
  let [moment, since, kept, count] = ['', 0, 0, 0];
  let [hasRaced, isOver] = [false, false];
  const socket = new WebSocket(`ws://127.0.0.1:${system.port}/ws?src=app`, { perMessageDeflate: false });
  socket.on('message', (frame: Buffer) => {
    for (const { topic, payload } of decodeFrames(frame) as TopicEnvelope[])
      Object.assign(race, { [topic]: payload });
    const { session, standings, liveData } = race;
    if (!session || !liveData || !standings?.cars.length || isOver) return;
    const now = `${session.sessionKind}-${session.racePhase}-${liveData.flag}`;
    if (now !== moment) [moment, since, kept] = [now, Date.now(), 0];
    if (session.sessionKind === 'race') hasRaced = true;
    else if (hasRaced) isOver = true;
    if (isOver || Date.now() - since < (kept === 0 ? SOON_MS : EVERY_MS * kept)) return;
    kept += 1;
    const name = `${event}-${String(count).padStart(2, '0')}-${moment}-${Math.round(session.sessionTime)}s`;
    writeFileSync(join(folder, `${name}.json`), JSON.stringify(race));
    count += 1;
  });
  try {
    await once(socket, 'open');
    socket.send(encodeFrame({ kind: 'subscribe', topics: [...topics] }));
    for (const end = Date.now() + EVENING_MS; !isOver && Date.now() < end; ) await sleep(SOON_MS);
  } finally {
    socket.close();
    await system.stop();
  }
}
