// Takes the finish of each race to whoever counts it: a league's season, a league's sheet, or the operator by hand.
import type { SimState } from '#common/domain/live/simState.ts';
import { raceKeyOf } from '#common/league/points/countedResult.ts';
import { markedCars } from '#common/league/points/markedCars.ts';
import type { ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import { identifiedAs } from '#common/race/identifiedAs.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { Log } from '../../lib/log.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { SettingsStore } from '../../settings/store.ts';
import type { ChampionshipSheets, RaceFinish } from '../championships/contracts.ts';
import type { RacedField } from '../contracts.ts';
import { captureFinish, finishToHandOver } from './captureFinish.ts';
import { FINISH_SETTLED_MS } from './constants.ts';
import type { createWaitingFinishes } from './waitingFinishes.ts';

export interface FinishKeeperOptions {
  runtime(): AppRuntime | null;
  settings: Pick<SettingsStore, 'getActiveChampionshipId' | 'getActiveDataScope'>;
  /** The official season of a championship. */
  linkOf(championshipId: string): CloudSeasonLink | null;
  league: {
    hold(championshipId: string, link: CloudSeasonLink, field: RacedField, dataScope: string): void;
    retryNow(): void;
  };
  sheets(): ChampionshipSheets | undefined;
  waiting: ReturnType<typeof createWaitingFinishes>;
  /** What counts in the standings until a championship has it. */
  keep(finishes: readonly PendingFinish[]): void;
  log: Pick<Log, 'info'>;
}

/** The championship that a race was run in, and what it knew of the race. */
interface RacedIn {
  championshipId: string;
  dataScope: string;
  championship: ChampionshipStore | null;
  link: CloudSeasonLink | null;
  field: RacedField;
}

export function createFinishKeeper({
  settings,
  linkOf,
  league,
  waiting,
  log,
  ...options
}: FinishKeeperOptions) {
  let last: RaceFinish | null = null;
  /** Of the last race. */
  let racedIn: RacedIn | null = null;
  /** Of the race whose last cars still come in: by the time they have, the next league may be up. */
  let flaggedIn: RacedIn | null = null;
  let sheetTimer: NodeJS.Timeout | null = null;
  /** The race that its league's sheet is about to get. */
  let toSheet: string | null = null;
  let restored: Promise<void> = Promise.resolve();

  function onAir(runtime: AppRuntime, field: RacedField): RacedIn {
    const championshipId = settings.getActiveChampionshipId();
    const { championship } = runtime.hub.meta;
    const dataScope = settings.getActiveDataScope();
    return { championshipId, dataScope, championship, link: linkOf(championshipId), field };
  }
  /** Another championship would score the race by its own rules. */
  const isOnAir = () =>
    racedIn?.championshipId === settings.getActiveChampionshipId() &&
    racedIn.dataScope === settings.getActiveDataScope();

  /** By the names, classes and rules of the championship that it was run in. */
  function asRacedIn(runtime: AppRuntime, raced: RacedField, known: RacedIn) {
    const { championship, link, field } = isOnAir() ? onAir(runtime, raced) : known;
    const cars = identifiedAs(raced.cars, field.cars);
    return { championship, link, dataScope: known.dataScope, field: asMarked(runtime, { ...raced, cars }) };
  }

  function take(raced: RacedField, { isMetAgain = false } = {}) {
    const runtime = options.runtime();
    if (!runtime) return;
    // Of the race before.
    settle();
    const isKnown = runtime.hub.meta.subsessionFinishes.some((one) => raceKeyOf(one) === raceKeyOf(raced));
    if (isMetAgain && isKnown) {
      void takeUp(runtime, asMarked(runtime, raced));
      return;
    }
    racedIn =
      flaggedIn && raceKeyOf(flaggedIn.field) === raceKeyOf(raced) ? flaggedIn : onAir(runtime, raced);
    flaggedIn = null;
    const { championshipId } = racedIn;
    const { field, championship, link, dataScope } = asRacedIn(runtime, raced, racedIn);
    options.keep(captureFinish(runtime, field, { championship, dataScope }));
    log.info(
      `[runtime] championship: captured ${field.cars.length}-car finish (subsession ${field.subSessionId}, session ${field.sessionNum})`,
    );
    last = finishOf(runtime, field, championship);
    // What a league counts would count twice by hand.
    if (link) league.hold(championshipId, link, field, dataScope);
    else {
      waiting.add({ championshipId, dataScope, race: last });
      sendToSheetSoon();
    }
  }

  /** Places still change after the flag: whoever counts the race later counts the last ones. */
  function follow(raced: RacedField) {
    const runtime = options.runtime();
    if (!runtime || !last || !racedIn) return;
    const { championshipId } = racedIn;
    const { field, championship, link, dataScope } = asRacedIn(runtime, raced, racedIn);
    options.keep(captureFinish(runtime, field, { championship, dataScope }, { isFollowUp: true }));
    const isWaiting = waiting.all().some(({ race }) => race === last);
    last = { ...last, finish: finishOf(runtime, field, championship).finish };
    if (link) league.hold(championshipId, link, field, dataScope);
    else if (isWaiting) waiting.add({ championshipId, dataScope, race: last });
    // The next correction may follow soon.
    if (sheetTimer) sendToSheetSoon();
  }

  /** The service was started anew since the flag: the race may have been counted, or sent, or dismissed already. */
  async function takeUp(runtime: AppRuntime, field: RacedField) {
    await restored;
    const kept = waiting.all().find(({ race }) => race.roundKey === raceKeyOf(field));
    last = kept?.race ?? finishOf(runtime, field);
    const shown = onAir(runtime, field);
    const { championshipId, dataScope = shown.dataScope } = kept ?? {};
    racedIn = championshipId === shown.championshipId && dataScope === shown.dataScope ? shown : null;
    if (!racedIn) return;
    // Places may have changed since.
    follow(field);
    sendToSheetSoon();
  }

  function sendToSheetSoon() {
    if (!last || !isOnAir() || !options.sheets()?.wantsRaces()) return;
    toSheet = last.roundKey;
    if (sheetTimer) clearTimeout(sheetTimer);
    sheetTimer = setTimeout(settle, FINISH_SETTLED_MS).unref();
  }

  /** Leagues take a finish once, so they get it when its places stand. */
  function settle() {
    league.retryNow();
    if (!sheetTimer) return;
    clearTimeout(sheetTimer);
    sheetTimer = null;
    if (last && isOnAir()) void sendToSheet(last);
    else toSheet = null;
  }

  async function sendToSheet(race: RaceFinish) {
    const isSent = await options.sheets()?.raceOver(race);
    // The championship has it: counted by hand as well, it would count twice.
    if (isSent) waiting.dismiss(race);
    if (toSheet === race.roundKey) toSheet = null;
  }

  return {
    /** The winner is home. */
    flag(raced: RacedField) {
      const runtime = options.runtime();
      if (runtime) flaggedIn = onAir(runtime, raced);
    },
    take,
    follow,
    settle,
    /** What still waited when the service was stopped. */
    restore() {
      restored = waiting.restore().then((race) => {
        last ??= race;
      });
    },
    last: () => last,
    /** Before the flag it is the race of whoever is on air. */
    isOfOtherLeague(race: Pick<SimState, 'subSessionId' | 'sessionNum' | 'racePhase'>): boolean {
      if (!isFlagOut(race.racePhase)) return false;
      const isSame = (other: Parameters<typeof raceKeyOf>[0]) => raceKeyOf(other) === raceKeyOf(race);
      const owner = flaggedIn ?? racedIn;
      // After a restart only the kept finish tells whose race it was.
      const known =
        owner && isSame(owner.field) ? owner : options.runtime()?.hub.meta.subsessionFinishes.find(isSame);
      return known?.dataScope !== undefined && known.dataScope !== settings.getActiveDataScope();
    },
    finishesOnAir(finishes: readonly PendingFinish[]): readonly PendingFinish[] {
      const onAirNow = settings.getActiveDataScope();
      return finishes.filter(({ dataScope = onAirNow }) => dataScope === onAirNow);
    },
    /** Nobody is to count it by hand meanwhile. */
    isGoingToSheet: (race: RaceFinish) => race.roundKey === toSheet,
  };
}

/** What the operator has decided about a car counts wherever the result goes. */
export function asMarked({ hub }: AppRuntime, field: RacedField): RacedField {
  return { ...field, cars: markedCars(field.cars, hub.meta.sceneConfig.manualStatus) };
}

export function finishOf(
  runtime: AppRuntime,
  field: RacedField,
  championship?: ChampionshipStore | null,
): RaceFinish {
  const { label, subSessionId, sessionNum } = field;
  const capturedAt = new Date().toISOString();
  return {
    finish: finishToHandOver(runtime, field, capturedAt, championship),
    // Races without a number of their own can share track and name.
    roundKey:
      subSessionId > 0
        ? raceKeyOf({ subSessionId, sessionNum })
        : `${label} ${capturedAt.slice(0, 16).replace('T', ' ')}`,
  };
}
