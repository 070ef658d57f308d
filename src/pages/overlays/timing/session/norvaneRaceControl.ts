// What race control says, in the fixed words of the Norvane set.
import type { CarFlag } from '#common/domain/enums.ts';
import type { LocalYellow, PenaltyRecord, RaceCue, YellowCar } from '#common/domain/live/raceRecords.ts';
import { isNewRestart } from '#common/race/raceControlFeed.ts';

/**
 * Finished English text, unlike the Ferro cards, which go through a translator.
 */
export interface Call {
  readonly tab: 'warning' | 'flag' | 'safetyCar';
  /** "pen": against somebody; "grn": the race goes on. */
  readonly kind: '' | 'pen' | 'grn';
  readonly title: string;
  readonly lead: string;
}

/** Null for what other graphics announce. */
export function cueCall(cue: RaceCue): Call | null {
  switch (cue.kind) {
    case 'safetyCar':
      return { tab: 'safetyCar', kind: '', title: 'Safety car', lead: 'Deployed' };
    case 'safetyCarIn':
      return { tab: 'safetyCar', kind: '', title: 'Safety car', lead: 'In this lap' };
    case 'green':
      // Only a new restart is called; any other green gives null.
      return isNewRestart(cue)
        ? { tab: 'flag', kind: 'grn', title: 'Green flag', lead: 'Racing resumes' }
        : null;
    case 'red':
      return { tab: 'flag', kind: 'pen', title: 'Red flag', lead: 'Race suspended' };
    default:
      return null;
  }
}

/**
 * Used when a penalty has no usable amount, or is of a type that has none.
 */
const plainTitles: Readonly<Partial<Record<PenaltyRecord['type'], string>>> = {
  timePenalty: 'Time penalty',
  stopGo: 'Stop-go penalty',
  lapPenalty: 'Lap penalty',
  driveThrough: 'Drive through',
  endOfLine: 'End of line',
  warning: 'Warning',
  blackFlag: 'Black flag',
  disqualified: 'Disqualified',
};

/**
 * The amount counts only for its own type: 5 seconds on a 'timePenalty' give "5 second penalty",
 * on a 'driveThrough' they are ignored. Types without a plain title become "Penalty".
 */
export function penaltyTitle({
  type,
  seconds,
  laps,
}: Pick<PenaltyRecord, 'type' | 'seconds' | 'laps'>): string {
  const sec = wholeAmount(seconds);
  if (type === 'timePenalty' && sec) return `${sec} second penalty`;
  if (type === 'stopGo' && sec) return `${sec} second stop-go`;
  const lapCount = wholeAmount(laps);
  if (type === 'lapPenalty' && lapCount) return `${lapCount} lap penalty`;
  return plainTitles[type] ?? 'Penalty';
}

/**
 * Null for a missing, endless, zero or negative amount. 0.4 rounds to 0, which the callers' truth
 * tests also take as no amount, so "0 second penalty" cannot come up.
 */
function wholeAmount(amount: number | null): number | null {
  return amount !== null && Number.isFinite(amount) && amount > 0 ? Math.round(amount) : null;
}

const flagTitles: Readonly<Partial<Record<CarFlag, string>>> = {
  black: 'Black flag',
  warning: 'Warning',
  dsq: 'Disqualified',
  meatball: 'Meatball flag',
};

export const flagTitle = (flag: CarFlag): string => flagTitles[flag] ?? 'Penalty';

/**
 * Complete by its type, so the lookup in `safetyCarWhere` needs no fallback.
 */
const carWords: Readonly<Record<YellowCar['kind'], string>> = {
  stopped: 'car stopped',
  slow: 'slow car',
  offTrack: 'car off track',
};

/** Why the safety car is out: "car stopped at Turn 3". Empty while no car is known for it. */
export function safetyCarWhere(yellows: readonly LocalYellow[]): string {
  // Yellows without cars are left out first, then the highest `since` wins. `filter` makes a new
  // array, so sorting leaves the caller's list as it was.
  const [latest] = yellows.filter(({ cars }) => cars.length > 0).sort((a, b) => b.since - a.since);
  const [car] = latest?.cars ?? [];
  if (!latest || !car) return '';
  // One car is told by what it did, several by their number: "3 cars at Turn 3".
  const what = latest.cars.length > 1 ? `${latest.cars.length} cars` : carWords[car.kind];
  return `${what} ${placeOf(latest)}`;
}

function placeOf({ turn, sector }: LocalYellow): string {
  // A missing or blank turn name falls back to the sector.
  const name = turn?.trim();
  if (!name) return `in sector ${sector}`;
  // "T3", "turn 3" and "3" all become "Turn 3". A name with anything more in it does not match and
  // stands as it is.
  const [, number] = /^(?:t|turn)?\s*(\d+)$/i.exec(name) ?? [];
  return `at ${number ? `Turn ${number}` : name}`;
}
