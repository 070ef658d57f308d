import type { DriverContext } from '#common/domain/live/payloads.ts';

/** Circuits that don't exist, so that no sample looks like a real result. */
const circuits = [
  'Harrowmere Park',
  'Autodromo Valdoria',
  'Silberwald-Ring',
  'Port Kestrel',
  'Circuit de Montcalve',
  'Red Mesa Speedway',
  'Hoshikawa',
  'Lago Esmeril',
  'Thornbury Heath',
  'Cape Ardlin',
];

interface SampleChoice {
  /** Last races for each driver. */
  readonly formCount?: number;
  /** Each so many drivers one has no history, as newcomers have none. */
  readonly gapEvery?: number;
}

/** An invented career and last races for each driver; the same drivers always get the same. */
export function sampleDriverContext(
  custIds: readonly number[],
  { formCount = 5, gapEvery = 7 }: SampleChoice = {},
): Record<number, DriverContext> {
  const known = custIds.flatMap((custId, index): [number, DriverContext][] =>
    index > 0 && index % gapEvery === 0 ? [] : [[custId, sampleOf(index, formCount)]],
  );
  return Object.fromEntries(known);
}

function sampleOf(driver: number, formCount: number): DriverContext {
  const starts = 180 - driver * 7;
  const wins = Math.max(1, 24 - driver * 2);
  return {
    career: [
      {
        category: 'Sports Car',
        starts,
        wins,
        top5: wins * 3 + 4,
        poles: Math.ceil(wins / 2),
        avgFinish: 4.2 + driver * 0.5,
      },
    ],
    recentForm: Array.from({ length: formCount }, (_, race) => {
      const finish = 1 + ((driver + race * 3) % 12);
      return {
        finish,
        start: 1 + ((driver + race * 5) % 12),
        incidents: (driver + race) % 5,
        irDelta: 60 - finish * 10,
        series: 'QOR Demo Series',
        track: circuits[(driver + race) % circuits.length] ?? '',
      };
    }),
  };
}
