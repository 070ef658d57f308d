// `node tools/run.mjs tools/onAir.ts`: whether all graphics and desks tell the same race, and the true one. Plays a whole
// evening of the made-up race, which stands still each time that they are compared.
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { longNames, MAX_DRIVERS, mockDriver } from '../src/service/sim/mock/drivers.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { direct, post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { falseAmongCars } from './onAir/amongCars.ts';
import { falseDeletedLaps } from './onAir/deletedLaps.ts';
import { deskFacts } from './onAir/deskFacts.ts';
import { figureReader } from './onAir/figures.ts';
import { followRace, type RaceOnAir, type ReadRace } from './onAir/followRace.ts';
import { leavingSimulator } from './onAir/leavingSimulator.ts';
import { namedCars } from './onAir/namedCars.ts';
import { ownGraphic } from './onAir/ownGraphic.ts';
import { raceControl } from './onAir/raceControl.ts';
import { gapsOutOfOrder, toldFalsely } from './onAir/raceTruth.ts';
import { settingsInTurn } from './onAir/settingsInTurn.ts';
import { falseDrivers } from './onAir/sharedCars.ts';
import { ownFacts, type ShownFact, shownFacts, shownSec } from './onAir/shownFacts.ts';
import { isOfRaceBefore, type Race, sameValue, untrue, untrueClock, untrueLap } from './onAir/truths.ts';
import { twinRace } from './onAir/twinRace.ts';
import { openWall } from './onAir/wall.ts';
import { readWhileRunning } from './onAir/whileRunning.ts';

const { values } = parseArgs({
  options: {
    /** Those of the made-up race, "heats" and "road-heats". */
    event: { type: 'string', default: 'oval' },
    /** "acc": a race that is read over the network, whose simulator is away in the middle and at the finish. */
    simulator: { type: 'string', default: 'mock' },
    /** Of the program page; the looks take turns beside it. */
    theme: { type: 'string', default: 'qor-broadcast' },
    themes: { type: 'string' },
    /** Where the evening begins: "practice", "grid" … */
    from: { type: 'string', default: 'qualifying' },
    /** How many times as quick as a real evening. */
    speed: { type: 'string', default: '10' },
    /** Seconds of the race from one comparison to the next. */
    every: { type: 'string', default: '40' },
    races: { type: 'string', default: '1' },
    language: { type: 'string', default: 'en' },
    /** Its cars have other numbers, drivers and teams than the simulator's. */
    league: { type: 'boolean', default: false },
    /** Laps are deleted, as they are at "club" anyway. */
    limits: { type: 'boolean', default: false },
    /** What race control and the simulator do: some of those in `raceControl.ts`. */
    happens: { type: 'string', default: '' },
    /** The laps at which stages of the race end. */
    stages: { type: 'string', default: '' },
    /** Of three comparisons one is made during a replay that has just begun, one during a replay behind which the race went on. */
    replays: { type: 'boolean', default: false },
    /** Without pages: so many races, drawn by lot from this seed on, are only counted. */
    count: { type: 'string', default: '0' },
    seed: { type: 'string', default: '1' },
    /** Nothing stands still: the program page is read four times a second while the race runs on. */
    running: { type: 'boolean', default: false },
    port: { type: 'string' },
    /** A folder for pictures of graphics that contradict others. */
    pictures: { type: 'string' },
    on: {
      type: 'string',
      default:
        'leaderboard,horizontal-leaderboard,relative,ticker,driver-card,battle,movers,pit-popup,results,podium',
    },
  },
});

/** On a busy machine pages come late to the moment at which the race stands; what is known isn't waited for again. */
const LATE_MS = 90_000;
/** As long as nothing new comes. */
const SETTLED_MS = 15_000;
const KNOWN_MS = 10_000;
const READ_MS = 300;
const REPLAYED_MS = 1000;
/** No race needs so long from one comparison to the next. */
const STUCK_MS = 300_000;
/** While the race runs: from one reading to the next, from one choice of settings to the next, and how long a replay is. */
const READ_EVERY_MS = 250;
const TURN_MS = 20_000;
const REPLAY_MS = 8000;
/** Results and podium are read, too. */
const AFTER_MS = 40_000;
const MOCK_CARS = 26;
/** The picture goes from car to car, and their cards with it. */
const watched: ScenePatch = { autoDirector: { enabled: true, armed: true } };
/** Comparisons after the last race. */
const AFTERWARDS = 4;
/** Once the simulator is back, the service can measure no gaps until it has seen a lap, in seconds of the race. */
const SEEN_AGAIN_SEC = 100;

const found = new Map<string, { count: number; example: string }>();
if (Number(values.count) > 0) {
  const { countRace } = await import('./onAir/countedRaces.ts');
  let compared = 0;
  for (let left = Number(values.count), seed = Number(values.seed); left > 0; left--, seed++)
    compared += countRace(seed, noteExample);
  console.log(`${values.count} races counted, compared ${compared} times`);
  process.exit(summary() || Number(compared === 0));
}

const language = values.language as SceneConfig['language'];
const themes = themeList
  .map(({ id }) => id)
  .filter((id) => !values.themes || values.themes.split(',').includes(id));
const leaving = values.simulator === 'acc' ? await leavingSimulator(Number(values.speed)) : null;
const twin = leaving ? null : twinRace(values.event, values.limits);
const system = await startSystem({
  ...(values.port && { port: Number(values.port) }),
  env: {
    ...(!values.running && { QOR_PAGES_MODE: 'development' }),
    ...(leaving
      ? { QOR_SIM: 'acc', QOR_ACC_PORT: String(leaving.port) }
      : {
          QOR_MOCK: '1',
          ...(values.event.endsWith('heats') && { QOR_MOCK_HEAT: '1' }),
          QOR_MOCK_EVENT: values.event.replace('-heats', ''),
          QOR_MOCK_START: values.from,
          QOR_MOCK_SPEED: values.speed,
          ...(values.limits && { QOR_MOCK_LIMITS: '1' }),
        }),
  },
  settings: {
    theme: { themeId: values.theme },
    sceneConfig: {
      language,
      features: Object.fromEntries(values.on.split(',').map((key) => [key, true])),
      onAirOverrides: values.league ? leagueDrivers() : {},
      ovalPylon: values.stages
        ? { stageMode: 'manual', stageLaps: values.stages.split(',').map(Number) }
        : {},
    },
    championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
    activeChampionshipId: 'summer',
  },
});
const browser = await openBrowser();
const figureOf = figureReader(language);
let compared = 0;
/** Until then the service can't know the gaps. */
let unseen = { key: '', until: 0 };
/** Moments at which the true race was known. Without any nothing that the service says of it could be false. */
let truths = 0;
try {
  await post(system.url, 'overlay/publish', ownGraphic(values.running ? MOCK_CARS : MAX_DRIVERS));
  await say(system.port, { kind: 'setSceneConfig', config: { features: { 'custom:figures': true } } });
  const race = await followRace(system.port);
  await stand(true);
  const program = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  await program.goto(`${system.url}#/program`);
  const controlRace = raceControl(values.happens.split(','), {
    async chat(line) {
      // Both races obey at the same moment, else they become two.
      if (values.running) await stand(true);
      twin?.at(race().session);
      twin?.obey(line);
      await direct(system.url, `chat-send?line=${encodeURIComponent(line)}`);
      if (values.running) await stand(false);
    },
    say: (message) => say(system.port, message),
    async leave(sec) {
      await stand(false);
      await post(system.url, 'mock-state/set', { away: true });
      await sleep((1000 * sec) / Number(values.speed));
      await post(system.url, 'mock-state/set', { away: null });
      unseen = unseenSince(race().session, sec);
    },
  });
  await (values.running ? readRunning : compareStanding)({ program, race, controlRace });
} finally {
  await browser.close();
  await system.stop();
  leaving?.close();
}
console.log(`${compared} texts compared, ${truths} times with the true race`);
process.exitCode = summary() || Number(compared === 0 || truths === 0);

interface Evening {
  readonly program: Page;
  readonly race: ReadRace;
  readonly controlRace: ReturnType<typeof raceControl>;
}

/** All pages tell of the same moment. */
async function compareStanding({ program, race, controlRace }: Evening): Promise<void> {
  // With room for every column.
  const desk = await browser.newPage({ viewport: { width: 2400, height: 1400 } });
  await desk.goto(`${system.url}#/live-timing`);
  const commentator = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await commentator.goto(`${system.url}#/commentator`);
  const wall = await openWall(browser, system.url);
  const over = new Set<string>();
  for (let turn = 0, afterwards = 0; afterwards < AFTERWARDS; turn++) {
    const theme = themes[turn % themes.length] as ThemeId;
    await say(system.port, { kind: 'setSceneConfig', config: settingsInTurn(turn) });
    await wall.draw(theme, race().session.racePhase === 'pre');
    const facts = async () => {
      // On a busy machine they draw seldom.
      await Promise.all([program, desk, commentator].map((page) => page.evaluate(drawn)));
      return Promise.all([
        program.evaluate(shownFacts, namedCars(race().cars, race().seats)),
        program.evaluate(ownFacts),
        desk.evaluate(deskFacts).then((told) => withAirNumbers(told, race)),
        commentator.evaluate(deskFacts),
        wall.read(namedCars(race('asSimulated').cars, race().seats)),
      ]);
    };
    const began = Date.now();
    const isHidden = race().director.replay.state !== 'live' || isUnseen(race().session);
    const truth = (leaving ? leaving.truth() : twin?.at(race().session)) ?? new Map();
    if (truth.size > 0) truths += 1;
    let changedAt = began;
    let doubts: readonly Doubt[] = [];
    let before = '';
    for (let isCalm = false; !isCalm; ) {
      await sleep(READ_MS);
      const [onProgram, ofOwn, onDesk, ofCommentator, onWall] = await facts();
      const told = [...onProgram, ...ofOwn, ...onDesk, ...ofCommentator];
      doubts = [
        ...contradictions('program', told, race(), values.theme),
        ...ofLaps('program', told, race()),
        ...ofSeveral('program', told, race()),
        ...[
          ...toldFalsely(race('asSimulated').cars, isHidden ? new Map() : truth),
          ...(race().session.sessionKind === 'race' ? gapsOutOfOrder(race().cars) : []),
        ].map((what) => ({
          ...({ page: 'program', overlay: 'service', kind: 'the race itself', what } as const),
        })),
        ...contradictions('wall', onWall, race('asSimulated'), theme),
        ...ofLaps('wall', onWall, race('asSimulated')),
        ...ofSeveral('wall', onWall, race('asSimulated')),
      ];
      const now = JSON.stringify(doubts);
      const isDrawn = onWall.length > 100 && now === before;
      const isNews = !isDrawn || doubts.some(({ kind }) => !found.has(kind));
      if (now !== before) changedAt = Date.now();
      isCalm =
        (isDrawn && doubts.length === 0) ||
        Date.now() - began > (isNews ? LATE_MS : KNOWN_MS) ||
        (isDrawn && Date.now() - changedAt > SETTLED_MS);
      before = now;
    }
    for (const doubt of doubts) {
      const isNew = note(doubt, race().session);
      if (!isNew || !values.pictures) continue;
      const path = join(values.pictures, `${found.size} ${doubt.overlay}.png`);
      if (doubt.page === 'program') await program.screenshot({ path });
      else await wall.photograph(doubt.overlay, path);
    }
    // An evening takes long.
    console.error(`… ${momentOf(race().session)}, ${theme}`);
    await wall.clear();
    if (values.replays) await direct(system.url, 'live');
    const { sessionKind, racePhase, subSessionId, sessionNum } = race().session;
    const isOver = isFlagOut(racePhase);
    if (sessionKind === 'race' && isOver) over.add(`${subSessionId} ${sessionNum}`);
    await controlRace(race());
    await stand(false);
    if (over.size >= Number(values.races)) afterwards += 1;
    // The race goes on behind it: flags, stops and finishes are told once the picture is live again.
    const replays = values.replays ? turn % 3 : 0;
    if (replays === 1) await direct(system.url, 'search?target=prevLap');
    await runOn(race);
    if (replays === 2) {
      await direct(system.url, 'search?target=prevLap');
      // What the cars did behind it was seen by nobody.
      unseen = unseenSince(race().session);
    }
    if (replays > 0) await sleep(REPLAYED_MS);
    await stand(true);
  }
}

/** As viewers have it: the program page alone, and nothing waits for it. */
async function readRunning({ program, race, controlRace }: Evening): Promise<void> {
  const falseTexts = readWhileRunning(figureOf);
  const over = new Set<string>();
  await say(system.port, { kind: 'setSceneConfig', config: watched });
  // It catches up while the race stands: the service would give up a reader who is busy for so long.
  twin?.at(race().session);
  await stand(false);
  let turn = 0;
  let turnedAt = 0;
  let readings = 0;
  let endsAt = Infinity;
  for (let now = Date.now(); now < endsAt; now = Date.now()) {
    const told = race();
    const { session, director, carsAtSec } = told;
    const [built, own, sec] = await Promise.all([
      program.evaluate(shownFacts, namedCars(told.cars, told.seats)),
      program.evaluate(ownFacts),
      program.evaluate(shownSec),
    ]);
    compared += built.length + own.length;
    readings += 1;
    const isReplay = director.replay.state !== 'live';
    if (isReplay) unseen = unseenSince(session);
    // It drives on also while the service can't know the race: texts tell of the laps of that time.
    const driven = twin?.at({ ...session, sessionTime: carsAtSec });
    const truth = isUnseen(session) ? null : driven;
    if (truth) truths += 1;
    const ofService = toldFalsely(race('asSimulated').cars, truth ?? new Map()).map((what) => ({
      ...{ overlay: 'service', kind: 'the race itself', what },
      key: /#\d+/.exec(what)?.[0] ?? '',
    }));
    const lately = race.until(sec ?? session.sessionTime);
    const facts = [...built, ...own];
    const laps = ofLaps('program', facts, told, lately).map((one) => ({ ...one, key: one.kind + one.what }));
    for (const { kind, what, overlay } of falseTexts(facts, lately, Date.now(), [...ofService, ...laps])) {
      const isNew = note({ kind: `${kind} (${values.theme})`, what }, session);
      const path = join(values.pictures ?? '', `${found.size} ${overlay}.png`);
      if (isNew && values.pictures) await program.screenshot({ path });
    }
    if (now - turnedAt > (isReplay ? REPLAY_MS : TURN_MS)) {
      if (isReplay) await direct(system.url, 'live');
      else {
        await say(system.port, { kind: 'setSceneConfig', config: settingsInTurn(turn) });
        if (values.replays && turn % 2 === 1) await direct(system.url, 'search?target=prevLap');
        console.error(`… ${momentOf(session)}`);
        turn += 1;
      }
      turnedAt = now;
    }
    await controlRace(race());
    if (session.sessionKind === 'race' && isFlagOut(session.racePhase))
      over.add(`${session.subSessionId} ${session.sessionNum}`);
    if (over.size >= Number(values.races)) endsAt = Math.min(endsAt, now + AFTER_MS);
    await sleep(Math.max(0, READ_EVERY_MS - (Date.now() - now)));
  }
  console.log(`Read ${readings} times`);
}

interface Doubt {
  readonly page: 'program' | 'wall';
  readonly overlay: string;
  readonly kind: string;
  readonly what: string;
}

/** Where a text is neither what the race says nor what another graphic of the same page says. */
function contradictions(
  page: Doubt['page'],
  facts: readonly ShownFact[],
  race: RaceOnAir,
  theme: string,
): Doubt[] {
  const first = new Map<string, ShownFact>();
  const { focusedCarIdx } = race.director;
  const followed = race.cars.find(({ carIdx }) => carIdx === focusedCarIdx)?.carNumber ?? '';
  return facts.flatMap((told): Doubt[] => {
    // It names nobody.
    const fact = told.overlay === 'corner-bug' && !told.carNumber ? { ...told, carNumber: followed } : told;
    const { overlay, slot, label, text, carNumber } = fact;
    const lap = carNumber ? null : untrueLap(fact, race);
    if (lap) return [{ page, overlay, kind: `lap, ${overlay} (${theme})`, what: `"${text}", true: ${lap}` }];
    const figure = carNumber && !isOfRaceBefore(fact, race) && figureOf(fact);
    if (!figure) return [];
    compared += 1;
    const kind = `${figure}, ${overlay} ${slot} ${label ?? ''} (${theme})`;
    const truth = untrue(fact, figure, race);
    if (truth) return [{ page, overlay, kind, what: `"${text}" of #${carNumber}, true: ${truth}` }];
    if (truth === null && figure !== 'shownPlace') return [];
    // In a season each of those who share a car has a place of his own.
    const whose = `${figure} ${/^(rank|points|toCut)$/.test(figure) ? fact.custId || carNumber : carNumber}`;
    const other = first.get(whose);
    if (!other) first.set(whose, fact);
    // Two who share a car have a row each.
    const isOfMate = other?.overlay === overlay && other.slot === slot;
    if (!other || isOfMate || sameValue(text, other.text)) return [];
    return [
      {
        page,
        overlay,
        kind,
        what: `"${text}" of #${carNumber}, ${other.overlay} ${other.slot} has "${other.text}"`,
      },
    ];
  });
}

/** The live timing calls cars as the simulator does, which obeys no other numbers. */
function withAirNumbers(facts: readonly ShownFact[], race: ReadRace): readonly ShownFact[] {
  const onAir = new Map(race().cars.map(({ carIdx, carNumber }) => [carIdx, carNumber]));
  const numbers = new Map(
    race('asSimulated').cars.map(({ carIdx, carNumber }) => [carNumber, onAir.get(carIdx)]),
  );
  return facts.map((fact) => ({ ...fact, carNumber: numbers.get(fact.carNumber) ?? fact.carNumber }));
}

/** What is said of deleted laps, and of drivers who share a car. */
function ofLaps(
  page: Doubt['page'],
  facts: readonly ShownFact[],
  race: RaceOnAir,
  lately: readonly RaceOnAir[] = [race],
): readonly Doubt[] {
  const told = facts.filter((fact) => !isOfRaceBefore(fact, race) && figureOf(fact) !== 'average');
  const laps = twin?.laps() ?? [];
  return [...falseDeletedLaps(told, laps, race.cars), ...falseDrivers(told, laps, race, lately)].map(
    (one) => ({
      ...one,
      page,
    }),
  );
}

/** What is said of two cars at once, of the whole race, and of its time. */
function ofSeveral(page: Doubt['page'], facts: readonly ShownFact[], race: RaceOnAir): readonly Doubt[] {
  const clocks = facts.flatMap((fact) => {
    const truth = fact.carNumber ? null : untrueClock(fact, race);
    const { overlay, slot, text } = fact;
    return truth ? [{ overlay, kind: `clock, ${overlay} ${slot}`, what: `"${text}", true: ${truth}` }] : [];
  });
  return [...falseAmongCars(facts, race), ...clocks].map((one) => ({ ...one, page }));
}

function unseenSince({ subSessionId, sessionNum, sessionTime }: SessionPayload, awaySec = 0) {
  return { key: `${subSessionId} ${sessionNum}`, until: sessionTime + awaySec + SEEN_AGAIN_SEC };
}

function isUnseen({ subSessionId, sessionNum, sessionTime }: SessionPayload): boolean {
  return unseen.key === `${subSessionId} ${sessionNum}` && sessionTime < unseen.until;
}

function momentOf({ sessionKind, racePhase, sessionTime }: SessionPayload): string {
  return `${sessionKind}, ${racePhase}, ${Math.round(sessionTime)} s`;
}

function note({ kind, what }: Pick<Doubt, 'kind' | 'what'>, session: SessionPayload): boolean {
  return noteExample(kind, `${what} (${momentOf(session)})`);
}

/** False if the kind is known. */
function noteExample(kind: string, example: string): boolean {
  const known = found.get(kind);
  if (!known) console.log(`${kind}: ${example}`);
  found.set(kind, { count: (known?.count ?? 0) + 1, example: known?.example ?? example });
  return !known;
}

/** The exit code. */
function summary(): number {
  for (const [kind, { count, example }] of found) console.log(`${count} × ${kind}: ${example}`);
  return Number(found.size > 0);
}

/** Until so much of the race is over, or another part of the evening has begun. */
async function runOn(race: ReadRace): Promise<void> {
  const { sessionTime, sessionNum, racePhase } = race().session;
  const isDue = ({ session }: Race) =>
    session.sessionNum !== sessionNum ||
    session.racePhase !== racePhase ||
    session.sessionTime - sessionTime >= Number(values.every);
  const deadline = Date.now() + STUCK_MS;
  while (!isDue(race())) {
    if (Date.now() > deadline) throw new Error(`The race stands still at ${race().session.sessionTime} s`);
    await sleep(50);
  }
}

async function stand(still: boolean): Promise<void> {
  if (leaving) leaving.stand(still);
  else await post(system.url, 'mock-state/set', { still });
  // Until the service has told of the last moment.
  if (still) await sleep(1000);
}

function leagueDrivers(): SceneConfig['onAirOverrides'] {
  const drivers = Array.from({ length: MAX_DRIVERS }, (_, index) => {
    const { name, team } = mockDriver(index, longNames);
    return [mockDriver(index).custId, { name, team: `${team} II`, number: String(300 + index), setAt: '' }];
  });
  return Object.fromEntries(drivers);
}

/** Once the page has drawn what it knows. Runs in the page. */
function drawn(): Promise<void> {
  return new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(() => done())));
}
