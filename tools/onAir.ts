// `node tools/run.mjs tools/onAir.ts`: whether the program page tells the truth, and all graphics and desks
// the same, through a whole evening of the made-up race.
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
import { deskFacts } from './onAir/deskFacts.ts';
import { type Moment, serviceFacts, untrue } from './onAir/facts.ts';
import { figureOf } from './onAir/figureOf.ts';
import { leavingSimulator } from './onAir/leavingSimulator.ts';
import { ownGraphic } from './onAir/ownGraphic.ts';
import { SameFigures } from './onAir/sameFigures.ts';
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
      features: Object.fromEntries([...values.on.split(','), 'custom:figures'].map((key) => [key, true])),
      onAirOverrides: values.league ? leagueDrivers() : {},
    },
    championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
    activeChampionshipId: 'summer',
  },
});
const browser = await openBrowser();
const found = new Map<string, { count: number; example: string }>();
/** What was doubtful when it was last read → how often in a row. */
let doubtful = new Map<string, number>();
const figures = new SameFigures();
let texts = 0;
let compared = 0;
try {
  await publishOwnGraphic();
  const moments = await followRace(system.port);
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  await page.goto(`${system.url}#/program`);
  // With room for every column.
  const desk = await browser.newPage({ viewport: { width: 2400, height: 1400 } });
  await desk.goto(`${system.url}#/live-timing`);
  const commentator = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await commentator.goto(`${system.url}#/commentator`);
  let overSince = Number.POSITIVE_INFINITY;
  const races = new Set<string>();
  for (let read = 0; Date.now() - overSince < COOLDOWN_MS; read++) {
    await sleep(READ_MS);
    if (values.pictures && read % PICTURE_READS === 0)
      await page.screenshot({ path: join(values.pictures, `${String(read).padStart(5, '0')}.png`) });
    const shown = await page.evaluate(shownFacts);
    const onDesks = await Promise.all([desk, commentator].map((one) => one.evaluate(deskFacts)));
    while (moments[1] && Date.now() - moments[1].at > REFRESH_MS) moments.shift();
    const now = moments.at(-1);
    if (!now) continue;
    if (now.session.sessionKind === 'race' && now.session.racePhase === 'cooldown')
      races.add(`${now.session.subSessionId} ${now.session.sessionNum}`);
    if (races.size >= Number(values.races)) overSince = Math.min(overSince, Date.now());
    const before = doubtful;
    doubtful = new Map();
    const doubt = (kind: string, carNumber: string, what: string) => {
      const id = `${kind} ${carNumber}`;
      const reads = (before.get(id) ?? 0) + 1;
      doubtful.set(id, reads);
      if (reads === SURE_READS) note(kind, `${what} of #${carNumber}`, now.session);
    };
    for (const fact of [...shown, ...(leaving ? serviceFacts(now) : [])]) {
      const truth = untrue(fact, moments);
      if (truth !== undefined) texts += 1;
      if (truth == null) continue;
      doubt(`${fact.overlay} ${fact.slot}`, fact.carNumber, `"${fact.text}", true: ${truth}`);
    }
    const told = figures.read(
      [...shown, ...onDesks.flat()],
      figureOf(now.session, now.cars, values.theme),
      Date.now(),
    );
    compared += told.compared;
    for (const { figure, carNumber, told: pair } of told.contradictions) {
      const [one, other] = pair.map(({ overlay, slot }) => `${overlay} ${slot}`);
      doubt(`${figure}: ${one} and ${other}`, carNumber, pair.map(({ text }) => `"${text}"`).join(' and '));
    }
  }
} finally {
  await browser.close();
  await system.stop();
  leaving?.close();
}
console.log(`${texts} texts held against the race, ${compared} against each other`);
for (const [kind, { count, example }] of found) console.log(`${count} × ${kind}: ${example}`);
process.exitCode = found.size > 0 || texts === 0 || compared === 0 ? 1 : 0;

function note(kind: string, what: string, { sessionKind, racePhase, sessionTime }: SessionPayload): void {
  const example = `${what} (${sessionKind}, ${racePhase}, ${Math.round(sessionTime)} s)`;
  const known = found.get(kind);
  if (!known) console.log(`${kind}: ${example}`);
  found.set(kind, { count: (known?.count ?? 0) + 1, example: known?.example ?? example });
}

async function publishOwnGraphic(): Promise<void> {
  const answer = await fetch(`${system.url}api/editor/overlay/publish`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(ownGraphic(MAX_DRIVERS)),
  });
  if (!answer.ok) throw new Error(`The own graphic was refused: ${await answer.text()}`);
}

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
