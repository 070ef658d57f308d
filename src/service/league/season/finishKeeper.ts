// Takes the finish of each race to whoever counts it: a league's season, a league's sheet, or the operator by hand.
import { raceKeyOf } from '#common/league/points/countedResult.ts';
import { markedCars } from '#common/league/points/markedCars.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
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
    hold(championshipId: string, link: CloudSeasonLink, field: RacedField): void;
    retryNow(): void;
  };
  sheets(): ChampionshipSheets | undefined;
  waiting: ReturnType<typeof createWaitingFinishes>;
  /** What counts in the standings until a championship has it. */
  keep(finishes: readonly PendingFinish[]): void;
  log: Pick<Log, 'info'>;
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
  /** The championship that the last race was run in. */
  let racedIn: { championshipId: string; dataScope: string } | null = null;
  let sheetTimer: NodeJS.Timeout | null = null;
  /** The race that its league's sheet is about to get. */
  let toSheet: string | null = null;
  let restored: Promise<void> = Promise.resolve();

  const onAir = () => ({
    championshipId: settings.getActiveChampionshipId(),
    dataScope: settings.getActiveDataScope(),
  });
  /** Another championship would score the race by its own rules. */
  function isOnAir(): boolean {
    const { championshipId, dataScope } = onAir();
    return racedIn?.championshipId === championshipId && racedIn.dataScope === dataScope;
  }

  function take(raced: RacedField, { isMetAgain = false } = {}) {
    const runtime = options.runtime();
    if (!runtime) return;
    // Of the race before.
    settle();
    const field = asMarked(runtime, raced);
    const isKnown = runtime.hub.meta.subsessionFinishes.some((one) => raceKeyOf(one) === raceKeyOf(field));
    if (isMetAgain && isKnown) {
      void takeUp(runtime, field);
      return;
    }
    options.keep(captureFinish(runtime, field));
    log.info(
      `[runtime] championship: captured ${field.cars.length}-car finish (subsession ${field.subSessionId}, session ${field.sessionNum})`,
    );
    last = finishOf(runtime, field);
    racedIn = onAir();
    const link = linkOf(racedIn.championshipId);
    // What a league counts would count twice by hand.
    if (link) league.hold(racedIn.championshipId, link, field);
    else {
      waiting.add({ ...racedIn, race: last });
      sendToSheetSoon();
    }
  }

  /** Places still change after the flag: whoever counts the race later counts the last ones. */
  function follow(raced: RacedField) {
    const runtime = options.runtime();
    if (!runtime || !last || !racedIn || !isOnAir()) return;
    const field = asMarked(runtime, raced);
    options.keep(captureFinish(runtime, field, { isFollowUp: true }));
    const isWaiting = waiting.all().some(({ race }) => race === last);
    last = { ...last, finish: finishOf(runtime, field).finish };
    const link = linkOf(racedIn.championshipId);
    if (link) league.hold(racedIn.championshipId, link, field);
    else if (isWaiting) waiting.add({ ...racedIn, race: last });
    // The next correction may follow soon.
    if (sheetTimer) sendToSheetSoon();
  }

  /** The service was started anew since the flag: the race may have been counted, or sent, or dismissed already. */
  async function takeUp(runtime: AppRuntime, field: RacedField) {
    await restored;
    const kept = waiting.all().find(({ race }) => race.roundKey === raceKeyOf(field));
    last = kept?.race ?? finishOf(runtime, field);
    racedIn = kept
      ? { championshipId: kept.championshipId, dataScope: kept.dataScope ?? onAir().dataScope }
      : null;
    if (!kept) return;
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
    /** Nobody is to count it by hand meanwhile. */
    isGoingToSheet: (race: RaceFinish) => race.roundKey === toSheet,
  };
}

/** What the operator has decided about a car counts wherever the result goes. */
export function asMarked({ hub }: AppRuntime, field: RacedField): RacedField {
  return { ...field, cars: markedCars(field.cars, hub.meta.sceneConfig.manualStatus) };
}

export function finishOf(runtime: AppRuntime, field: RacedField): RaceFinish {
  const { label, subSessionId, sessionNum } = field;
  const capturedAt = new Date().toISOString();
  return {
    finish: finishToHandOver(runtime, field, capturedAt),
    // Races without a number of their own can share track and name.
    roundKey:
      subSessionId > 0
        ? raceKeyOf({ subSessionId, sessionNum })
        : `${label} ${capturedAt.slice(0, 16).replace('T', ' ')}`,
  };
}
