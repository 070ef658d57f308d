// The figures of the driver that a card can show.
import type { HotLapStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { formatFixed, formatLicence } from '../../../core/texts/locale.ts';

interface StatContext {
  /** "de-DE". */
  locale: string;
  timeDecimals: number;
  /** In the championship. */
  rankOf: (car: StandingsCar) => number | null;
}

export interface HotLapFigure {
  stat: HotLapStat;
  /** Absent where the figure speaks for itself. */
  labelKey?: string;
  /** The flag is drawn instead. */
  text: string;
}

type Read = (car: StandingsCar, context: StatContext) => string | null | undefined | false;

const figures: Readonly<Record<HotLapStat, { labelKey?: string; read: Read }>> = {
  ir: {
    labelKey: 'overlay.stat.irating',
    read: ({ iRating }, { locale }) => iRating !== null && iRating > 0 && formatFixed(locale, iRating),
  },
  lic: { read: ({ licString }, { locale }) => formatLicence(locale, licString) },
  best: {
    labelKey: 'overlay.leaderboard.best',
    read: ({ bestLapTimeSec: best }, { timeDecimals }) => best !== null && formatLapTime(best, timeDecimals),
  },
  laps: { labelKey: 'overlay.otw.stat.laps', read: ({ lapsCompleted }) => String(lapsCompleted) },
  team: { read: ({ team }) => team?.trim() },
  champ: {
    labelKey: 'overlay.stat.champ',
    read: (car, { rankOf }) => {
      const rank = rankOf(car);
      return rank !== null && `P${rank}`;
    },
  },
  flag: { read: ({ country }) => country },
};

/** In the operator's order, without those that nothing is known of. */
export function hotLapFigures(
  stats: readonly HotLapStat[],
  car: StandingsCar,
  context: StatContext,
): HotLapFigure[] {
  return stats.flatMap((stat) => {
    const { labelKey, read } = figures[stat];
    const text = read(car, context);
    return text ? { stat, labelKey, text } : [];
  });
}
