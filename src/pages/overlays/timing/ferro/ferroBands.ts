// What race control reports on the tower of the Ferro cup: the state of the flags as a band, and moments that take the
// head of the tower for a while.
import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isFlagOut, isRacing } from '#common/race/raceStates.ts';

/**
 * One moment of the race. Events come from comparing two of these, so whatever can be news carries
 * something to compare: a seq, a lap time or a flag.
 */
export interface FerroFlagInput {
  readonly isRace: boolean;
  readonly flag: SimFlag;
  readonly racePhase: RacePhase;
  /** Also while a yellow flag covers the white one. */
  readonly isLastLap: boolean;
  /** The leader's lap and the laps of the race. */
  readonly lap: number | null;
  readonly total: number | null;
  /** Where the track is yellow; `cars` are numbers. */
  readonly yellowZones: readonly {
    readonly sector: number;
    readonly turn: string;
    readonly cars: readonly string[];
  }[];
  /** Numbers of the cars beside the track. */
  readonly offTrack: readonly string[];
  /**
   * The seq tells a new message from one that is still being reported; the sector couldn't, as the
   * same one may clear twice.
   */
  readonly sectorClear: { readonly seq: number; readonly sector: number } | null;
  /**
   * A penalty that is taken back stays here with `cleared` set, which lets newsBand drop a band
   * that is already up.
   */
  readonly penalty: (Penalty & { readonly cleared: boolean }) | null;
  readonly fastest: Fastest | null;
  readonly oneToGreen: boolean;
  readonly pitLane: 'open' | 'closed' | null;
  /** The results are. */
  readonly isOfficial?: boolean;
}

interface Penalty {
  readonly seq: number;
  readonly carIdx: number;
  readonly name: string;
  readonly type: string;
  readonly reason: string;
}

interface Fastest {
  readonly carIdx: number;
  readonly name: string;
  readonly time: string;
  readonly timeSec: number;
}

/**
 * Changes, not states: each comes out of one comparison and has to be kept by the caller for as
 * long as it should show.
 */
export type FerroFlagEvent =
  | { readonly kind: 'red' }
  | { readonly kind: 'restart'; readonly lap: number | null }
  | { readonly kind: 'white'; readonly lap: number | null; readonly total: number | null }
  /** Null: the whole track. */
  | { readonly kind: 'clear'; readonly sector: number | null }
  | ({ readonly kind: 'pen' } & Penalty)
  | ({ readonly kind: 'fl'; readonly key: string } & Omit<Fastest, 'timeSec'>);

/**
 * A flag has a fixed key, so a yellow band keeps its key while its sectors change. News puts its
 * own identity into the key, as in 'pen:4', 'clear:3' or 'fl:3:87.1'.
 */
export type FerroBand = { readonly key: string } & (
  | { readonly kind: 'red' }
  | { readonly kind: 'chq'; readonly isOfficial: boolean }
  | { readonly kind: 'sc'; readonly inThisLap: boolean; readonly pitLane: FerroFlagInput['pitLane'] }
  | { readonly kind: 'white'; readonly lap: number | null; readonly total: number | null }
  | ({ readonly kind: 'yellow' } & YellowFacts)
  | { readonly kind: 'clear'; readonly sector: number | null }
  | { readonly kind: 'pen'; readonly name: string; readonly type: string; readonly reason: string }
  | { readonly kind: 'fl'; readonly name: string; readonly time: string }
);

/**
 * An empty `turn` or `carNumber` means that there is none to name or more than one.
 */
interface YellowFacts {
  readonly sectors: readonly number[];
  readonly turn: string;
  readonly carNumber: string;
}

export type FerroTakeover =
  | { readonly kind: 'green'; readonly lap: number | null }
  | { readonly kind: 'white'; readonly lap: number | null; readonly total: number | null }
  | { readonly kind: 'red' };

/** What has just happened; null when nothing has. */
export function ferroFlagEvent(before: FerroFlagInput, now: FerroFlagInput): FerroFlagEvent | null {
  // The order of the checks below is the order of importance, since one comparison gives one event
  // at most. A red flag and a new penalty in the same step give 'red'.
  if (!now.isRace) return null;
  const turned = now.flag !== before.flag;
  if (turned && now.flag === 'red') return { kind: 'red' };
  // Only caution to green is a restart. Yellow to green goes on to the checks for a clear track.
  if (turned && now.flag === 'green' && before.flag === 'caution') return { kind: 'restart', lap: now.lap };
  // Goes by isLastLap and not by the white flag, as a yellow may cover it. When that yellow later
  // gives way to white, isLastLap was already true, so the final lap isn't told again.
  if (now.isLastLap && !before.isLastLap && !isChequered(now)) {
    return { kind: 'white', lap: now.lap, total: now.total };
  }
  if (now.sectorClear && now.sectorClear.seq !== before.sectorClear?.seq) {
    return { kind: 'clear', sector: now.sectorClear.sector };
  }
  // Yellow with zones is left out: their end is told by sectorClear, one sector at a time.
  const wasYellow = before.flag === 'yellow' && before.yellowZones.length === 0;
  if (wasYellow && (now.flag === 'green' || now.flag === 'none')) return { kind: 'clear', sector: null };
  const { penalty, fastest } = now;
  // The first penalty passes as well, because its seq is compared with undefined. One that is
  // already cleared when it turns up is no news.
  if (penalty && !penalty.cleared && penalty.seq !== before.penalty?.seq) {
    const { seq, carIdx, name, type, reason } = penalty;
    return { kind: 'pen', seq, carIdx, name, type, reason };
  }
  // One that is taken away leaves the slower one of another car.
  const isNewLap =
    fastest !== null && fastest.timeSec < (before.fastest?.timeSec ?? Number.POSITIVE_INFINITY);
  // Without an earlier lap the limit is infinity, so the first one counts. From 86 to 87.1 is no
  // event, as the time must fall. Laps from before the start are no news either.
  if (isRacing('race', now.racePhase) && isNewLap) {
    const { carIdx, name, time, timeSec } = fastest;
    return { kind: 'fl', carIdx, name, time, key: `${carIdx}:${timeSec}` };
  }
  return null;
}

export function ferroBandState(
  input: FerroFlagInput,
  event: FerroFlagEvent | null,
): { band: FerroBand | null; takeover: FerroTakeover | null } {
  if (!input.isRace) return { band: null, takeover: null };
  // A restart, the last lap and a red flag go to the head of the tower; other events can only
  // become a band.
  const takeover = takeoverOf(event);
  return {
    takeover,
    band: flagBand(input, event, takeover !== null) ?? (takeover ? null : newsBand(input, event)),
  };
}

function takeoverOf(event: FerroFlagEvent | null): FerroTakeover | null {
  if (event?.kind === 'restart') return { kind: 'green', lap: event.lap };
  if (event?.kind === 'white') return { kind: 'white', lap: event.lap, total: event.total };
  return event?.kind === 'red' ? { kind: 'red' } : null;
}

function flagBand(
  input: FerroFlagInput,
  event: FerroFlagEvent | null,
  isTakenOver: boolean,
): FerroBand | null {
  const { flag, lap, total } = input;
  // While the head tells of the red flag the band stays empty; it comes up once the event has
  // ended and the flag is still out. White does the same below.
  if (flag === 'red') return isTakenOver ? null : { key: 'red', kind: 'red' };
  if (isChequered(input)) return { key: 'chq', kind: 'chq', isOfficial: input.isOfficial ?? false };
  // A band returned from here keeps news out altogether, so a penalty under caution isn't shown
  // while the caution lasts.
  if (flag === 'caution') {
    return { key: 'sc', kind: 'sc', inThisLap: input.oneToGreen, pitLane: input.pitLane };
  }
  if (flag === 'white') return isTakenOver ? null : { key: 'white', kind: 'white', lap, total };
  // With no zone left, news of a cleared sector stands in place of a flag that is still yellow,
  // until the event ends. A clear of the whole track doesn't count here, or one still being held
  // would hide a new yellow.
  const isJustClear = input.yellowZones.length === 0 && event?.kind === 'clear' && event.sector !== null;
  return flag === 'yellow' && !isJustClear ? ferroYellowBand(input) : null;
}

function newsBand({ penalty }: FerroFlagInput, event: FerroFlagEvent | null): FerroBand | null {
  switch (event?.kind) {
    case 'clear':
      return { key: `clear:${event.sector ?? 'track'}`, kind: 'clear', sector: event.sector };
    case 'pen': {
      // The input's own copy is preferred while it has the same seq, so a changed reason or a
      // withdrawal reaches a band that is up. If a newer penalty has replaced it, the facts kept
      // in the event are used.
      const current = penalty?.seq === event.seq ? penalty : null;
      if (current?.cleared) return null;
      const { name, type, reason } = current ?? event;
      return { key: `pen:${event.seq}`, kind: 'pen', name, type, reason };
    }
    case 'fl':
      return { key: `fl:${event.key}`, kind: 'fl', name: event.name, time: event.time };
    default:
      return null;
  }
}

/** A turn and a car are named only when there is just one. */
export function ferroYellowBand({
  yellowZones,
  offTrack,
}: Pick<FerroFlagInput, 'yellowZones' | 'offTrack'>): FerroBand & YellowFacts {
  const [zone] = yellowZones;
  // Cars come from the zones if there are any, otherwise from those beside the track. A car listed
  // in two zones counts once, so it can still be named.
  const cars = zone ? [...new Set(yellowZones.flatMap((yellow) => yellow.cars))] : offTrack;
  return {
    key: 'yellow',
    kind: 'yellow',
    sectors: [...new Set(yellowZones.map(({ sector }) => sector))].sort((a, b) => a - b),
    turn: (yellowZones.length === 1 && zone?.turn) || '',
    carNumber: (cars.length === 1 && cars[0]) || '',
  };
}

function isChequered({ flag, racePhase }: FerroFlagInput): boolean {
  return isFlagOut(racePhase, flag);
}

export function ferroBandText(band: FerroBand, t: Translate): { label: string; detail: string } {
  // There is no default, so a new kind of band needs a case of its own here.
  switch (band.kind) {
    case 'yellow':
      return {
        label: yellowLabel(band.sectors, t),
        detail: joined([
          band.turn,
          band.carNumber && t('overlay.leaderboard.ferro.band.car', { n: band.carNumber }),
        ]),
      };
    case 'clear':
      return {
        label:
          band.sector === null
            ? t('overlay.leaderboard.ferro.band.clear')
            : t('overlay.leaderboard.ferro.band.sectorClear', { n: band.sector }),
        detail: t('overlay.leaderboard.ferro.band.greenFlag'),
      };
    case 'sc':
      return { label: t('overlay.leaderboard.ferro.band.safetyCar'), detail: safetyCarDetail(band, t) };
    case 'fl':
      return {
        label: t('overlay.leaderboard.ferro.band.fastestLap', { name: band.name }),
        detail: band.time,
      };
    case 'pen':
      return {
        label: t('overlay.leaderboard.ferro.band.penalty', { name: band.name }),
        detail: joined([band.type, band.reason]),
      };
    case 'white': {
      // An unknown lap is taken to be the last: null with a total of 40 reads as 40 of 40. Without
      // a total the detail stays empty.
      const { lap, total } = band;
      return {
        label: t('overlay.leaderboard.ferro.band.finalLap'),
        detail: total === null ? '' : t('overlay.leaderboard.ferro.band.lapOf', { n: lap ?? total, total }),
      };
    }
    case 'chq':
      return {
        label: t('overlay.leaderboard.ferro.band.chequered'),
        detail: band.isOfficial ? '' : t('overlay.leaderboard.ferro.band.provisional'),
      };
    case 'red':
      return {
        label: t('overlay.leaderboard.ferro.band.redFlag'),
        detail: t('overlay.leaderboard.ferro.band.suspended'),
      };
  }
}

function yellowLabel(sectors: readonly number[], t: Translate): string {
  const [only] = sectors;
  if (only === undefined) return t('overlay.leaderboard.ferro.band.yellow');
  return sectors.length === 1
    ? t('overlay.leaderboard.ferro.band.yellowSector', { n: only })
    : t('overlay.leaderboard.ferro.band.yellowSectors', { list: sectors.join(', ') });
}

function safetyCarDetail({ inThisLap, pitLane }: Extract<FerroBand, { kind: 'sc' }>, t: Translate): string {
  // The safety car coming in outranks the pit lane, so the two never share the detail.
  if (inThisLap) return t('overlay.leaderboard.ferro.band.inThisLap');
  return pitLane ? t(pitLane === 'open' ? 'overlay.ferro.pit.open' : 'overlay.ferro.pit.closed') : '';
}

function joined(parts: readonly string[]): string {
  // Empty parts go first, so that no separator is left over: '' and 'car 7' give just 'car 7'.
  return parts.filter(Boolean).join(' · ');
}
