// `node tools/run.mjs tools/onAir.ts`: whether the program page tells the truth, through a whole evening of the made-up race.
import { once } from 'node:events';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { WebSocket } from 'ws';
import { decodeFrames, encodeFrame } from '#common/domain/live/codec.ts';
import type { SessionPayload, StandingsCar, TopicEnvelope } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { MAX_DRIVERS, mockDriver } from '../src/service/sim/mock/drivers.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { type Moment, serviceFacts, untrue } from './onAir/facts.ts';
import { leavingSimulator } from './onAir/leavingSimulator.ts';
import { shownFacts } from './onAir/shownFacts.ts';

const { values } = parseArgs({
  options: {
    event: { type: 'string', default: 'oval' },
    theme: { type: 'string', default: 'qor-broadcast' },
    /** Where the evening begins: "practice", "grid" … */
    from: { type: 'string', default: 'qualifying' },
    /** How many times as quick as a real evening. */
    speed: { type: 'string', default: '4' },
    races: { type: 'string', default: '1' },
    language: { type: 'string', default: 'en' },
    /** Its cars have other numbers, drivers and teams than the simulator's. */
    league: { type: 'boolean', default: false },
    /** The simulator is away in the middle of the race and at its finish. */
    leaves: { type: 'boolean', default: false },
    /** A folder for a picture every ten seconds. */
    pictures: { type: 'string' },
    on: {
      type: 'string',
      default: 'leaderboard,horizontal-leaderboard,relative,ticker,driver-card,battle,movers,results,podium',
    },
  },
});

const READ_MS = 250;
/** A graphic takes new values once a second, and a busy machine draws them later. */
const REFRESH_MS = 3000;
/** What is gone by then was only late. */
const SURE_READS = 4;
const COOLDOWN_MS = 20_000;
const PICTURE_READS = 40;

const leaving = values.leaves ? await leavingSimulator(Number(values.speed)) : null;
const system = await startSystem({
  env: leaving
    ? { QOR_SIM: 'acc', QOR_ACC_PORT: String(leaving.port) }
    : {
        QOR_MOCK: '1',
        QOR_MOCK_EVENT: values.event,
        QOR_MOCK_START: values.from,
        QOR_MOCK_SPEED: values.speed,
      },
  settings: {
    theme: { themeId: values.theme },
    sceneConfig: {
      language: values.language,
      features: Object.fromEntries(values.on.split(',').map((key) => [key, true])),
      onAirOverrides: values.league ? leagueDrivers() : {},
    },
    championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
    activeChampionshipId: 'summer',
  },
});
const browser = await openBrowser();
const found = new Map<string, { count: number; example: string }>();
/** What wasn't true when it was last read → how often in a row. */
let doubtful = new Map<string, number>();
let texts = 0;
try {
  const moments = await followRace(system.port);
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  await page.goto(`${system.url}#/program`);
  let overSince = Number.POSITIVE_INFINITY;
  const races = new Set<string>();
  for (let read = 0; Date.now() - overSince < COOLDOWN_MS; read++) {
    await sleep(READ_MS);
    if (values.pictures && read % PICTURE_READS === 0)
      await page.screenshot({ path: join(values.pictures, `${String(read).padStart(5, '0')}.png`) });
    const shown = await page.evaluate(shownFacts);
    while (moments[1] && Date.now() - moments[1].at > REFRESH_MS) moments.shift();
    const now = moments.at(-1);
    if (!now) continue;
    if (now.session.sessionKind === 'race' && now.session.racePhase === 'cooldown')
      races.add(`${now.session.subSessionId} ${now.session.sessionNum}`);
    if (races.size >= Number(values.races)) overSince = Math.min(overSince, Date.now());
    const before = doubtful;
    doubtful = new Map();
    for (const fact of [...shown, ...(leaving ? serviceFacts(now) : [])]) {
      const truth = untrue(fact, moments);
      if (truth !== undefined) texts += 1;
      if (truth == null) continue;
      const id = [fact.overlay, fact.slot, fact.carNumber].join();
      const reads = (before.get(id) ?? 0) + 1;
      doubtful.set(id, reads);
      if (reads !== SURE_READS) continue;
      const kind = `${fact.overlay} ${fact.slot}`;
      const { sessionKind, racePhase, sessionTime } = now.session;
      const example = `"${fact.text}" of #${fact.carNumber}, true: ${truth} (${sessionKind}, ${racePhase}, ${Math.round(sessionTime)} s)`;
      const known = found.get(kind);
      if (!known) console.log(`${kind}: ${example}`);
      found.set(kind, { count: (known?.count ?? 0) + 1, example: known?.example ?? example });
    }
  }
} finally {
  await browser.close();
  await system.stop();
  leaving?.close();
}
console.log(`${texts} texts held against the race`);
for (const [kind, { count, example }] of found) console.log(`${count} × ${kind}: ${example}`);
process.exitCode = found.size > 0 || texts === 0 ? 1 : 0;

function leagueDrivers(): SceneConfig['onAirOverrides'] {
  const drivers = Array.from({ length: MAX_DRIVERS }, (_, index) => {
    const { name, team } = mockDriver(MAX_DRIVERS - 1 - index);
    return [mockDriver(index).custId, { name, team: `${team} II`, number: String(300 + index), setAt: '' }];
  });
  return Object.fromEntries(drivers);
}

/** Grows at its end with each state of the race. */
async function followRace(port: number): Promise<Moment[]> {
  const moments: Moment[] = [];
  let session: SessionPayload | null = null;
  const socket = new WebSocket(`ws://127.0.0.1:${port}/ws?src=app`, { perMessageDeflate: false });
  socket.on('message', (frame: Buffer) => {
    for (const envelope of decodeFrames(frame) as TopicEnvelope[]) {
      if (envelope.topic === 'session') session = envelope.payload as SessionPayload;
      if (envelope.topic !== 'standings' || !session) continue;
      const { cars } = envelope.payload as { cars: readonly StandingsCar[] };
      const numbers = session.displayNumbers ?? {};
      const shown = cars.map((car) => ({ ...car, carNumber: numbers[car.custId] ?? car.carNumber }));
      moments.push({ at: Date.now(), cars: shown, session, truth: leaving?.truth() ?? null });
    }
  });
  await once(socket, 'open');
  socket.send(encodeFrame({ kind: 'subscribe', topics: ['session', 'standings'] }));
  return moments;
}
