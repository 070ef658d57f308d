// What race control says in the Norvane set.
import type { CarFlag } from '#common/domain/enums.ts';
import type { LocalYellow, PenaltyRecord, RaceCue, YellowCar } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';

export interface Call {
  readonly tab: 'warning' | 'flag' | 'safetyCar';
  /** "pen": against somebody; "grn": the race goes on. */
  readonly kind: '' | 'pen' | 'grn';
  readonly title: string;
  readonly lead: string;
}

/** Null for what other graphics announce. */
export function cueCall(cue: RaceCue, t: Translate): Call | null {
  const safetyCar = { tab: 'safetyCar', kind: '', title: t('overlay.norvane.rc.safetyCar') } as const;
  switch (cue.kind) {
    case 'safetyCar':
      return { ...safetyCar, lead: t('overlay.norvane.rc.deployed') };
    case 'safetyCarIn':
      return { ...safetyCar, lead: t('overlay.norvane.rc.inThisLap') };
    case 'green':
      return cue.restart
        ? {
            ...{ tab: 'flag', kind: 'grn' },
            title: t('overlay.norvane.rc.green'),
            lead: t('overlay.norvane.rc.resumes'),
          }
        : null;
    case 'red':
      return {
        ...{ tab: 'flag', kind: 'pen' },
        title: t('overlay.norvane.rc.red'),
        lead: t('overlay.norvane.rc.suspended'),
      };
    default:
      return null;
  }
}

const plainTitles: Readonly<Partial<Record<PenaltyRecord['type'], string>>> = {
  timePenalty: 'overlay.norvane.rc.timePenalty',
  stopGo: 'overlay.norvane.rc.stopGo',
  lapPenalty: 'overlay.norvane.rc.lapPenalty',
  driveThrough: 'overlay.norvane.rc.driveThrough',
  endOfLine: 'overlay.norvane.rc.endOfLine',
  warning: 'overlay.norvane.rc.warning',
  blackFlag: 'overlay.norvane.rc.black',
  disqualified: 'overlay.norvane.rc.dsq',
};

export function penaltyTitle(
  { type, seconds, laps }: Pick<PenaltyRecord, 'type' | 'seconds' | 'laps'>,
  t: Translate,
): string {
  const sec = wholeAmount(seconds);
  if (type === 'timePenalty' && sec) return t('overlay.norvane.rc.timePenaltyOf', { n: sec });
  if (type === 'stopGo' && sec) return t('overlay.norvane.rc.stopGoOf', { n: sec });
  const lapCount = wholeAmount(laps);
  if (type === 'lapPenalty' && lapCount) return t('overlay.norvane.rc.lapPenaltyOf', { n: lapCount });
  return t(plainTitles[type] ?? 'overlay.norvane.rc.penalty');
}

function wholeAmount(amount: number | null): number | null {
  return amount !== null && Number.isFinite(amount) && amount > 0 ? Math.round(amount) : null;
}

const flagTitles: Readonly<Partial<Record<CarFlag, string>>> = {
  black: 'overlay.norvane.rc.black',
  warning: 'overlay.norvane.rc.warning',
  dsq: 'overlay.norvane.rc.dsq',
  meatball: 'overlay.norvane.rc.meatball',
};

export const flagTitle = (flag: CarFlag, t: Translate): string =>
  t(flagTitles[flag] ?? 'overlay.norvane.rc.penalty');

const carWords: Readonly<Record<YellowCar['kind'], string>> = {
  stopped: 'overlay.norvane.rc.carStopped',
  slow: 'overlay.norvane.rc.carSlow',
  offTrack: 'overlay.norvane.rc.carOffTrack',
};

/** Why the safety car is out: "car stopped at Turn 3". Empty while no car is known for it. */
export function safetyCarWhere(yellows: readonly LocalYellow[], t: Translate): string {
  const [latest] = yellows.filter(({ cars }) => cars.length > 0).sort((a, b) => b.since - a.since);
  const [car] = latest?.cars ?? [];
  if (!latest || !car) return '';
  const count = latest.cars.length;
  const what = count > 1 ? t('overlay.norvane.rc.cars', { n: count }) : t(carWords[car.kind]);
  return `${what} ${placeOf(latest, t)}`;
}

function placeOf({ turn, sector }: LocalYellow, t: Translate): string {
  const name = turn?.trim();
  if (!name) return t('overlay.norvane.rc.placeSector', { n: sector });
  const [, number] = /^(?:t|turn)?\s*(\d+)$/i.exec(name) ?? [];
  return number
    ? t('overlay.norvane.rc.placeTurn', { n: number })
    : t('overlay.norvane.rc.placeAt', { name });
}
