// Every timed lap of a made-up weekend: whether it counts, and who drove it.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Times } from '../../src/service/sim/mock/timekeeping.ts';
import type { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import type { ShownFact } from './shownFacts.ts';

export interface Lap {
  readonly carIdx: number;
  readonly sec: number;
  readonly isDeleted: boolean;
  /** Both, where they changed on it. */
  readonly custIds: ReadonlySet<number>;
}

export interface LapLog {
  /** After each step of the weekend. */
  note(): void;
  all(): readonly Lap[];
}

/** Those of the car that a text can mean, also behind a word such as "Last". With fewer decimals chance would name some. */
export function lapsMeant(
  { text, carNumber }: ShownFact,
  laps: readonly Lap[],
  cars: readonly StandingsCar[],
): readonly Lap[] {
  const [, minutes = '0', seconds = '', decimals = ''] =
    /^\p{L}*[\s:]*(?:(\d+):)?(\d\d[.,](\d{2,3}))$/u.exec(text) ?? [];
  const said = 60 * Number(minutes) + Number(seconds.replace(',', '.'));
  const carIdx = cars.find((car) => car.carNumber === carNumber)?.carIdx;
  const slack = 0.5 * 10 ** -decimals.length + 1e-6;
  return laps.filter((lap) => lap.carIdx === carIdx && Math.abs(lap.sec - said) <= slack);
}

export function lapLog(weekendNow: () => MockWeekend): LapLog {
  let weekend: MockWeekend | undefined;
  let run: MockWeekend['run'] | undefined;
  let laps: Lap[] = [];
  /** Who has sat in each car since it last crossed the line. */
  let seated = new Map<number, Set<number>>();
  /** Laps whose times aren't known yet. */
  let waiting = new Map<number, { readonly time: Times['waiting']; readonly custIds: Set<number> }>();
  return {
    note() {
      const now = weekendNow();
      if (now !== weekend) laps = [];
      if (now.run !== run) [seated, waiting] = [new Map(), new Map()];
      ({ run } = now);
      weekend = now;
      for (const racer of now.racers) {
        const { carIdx, who } = racer;
        const times = now.run.times.of(racer);
        const custIds = (seated.get(carIdx) ?? new Set()).add(who.custId);
        seated.set(carIdx, custIds);
        const lap = waiting.get(carIdx);
        if (lap?.time && !times.waiting) {
          const { isLastDeleted: isDeleted } = times;
          laps.push({ carIdx, sec: lap.time.sec, isDeleted, custIds: lap.custIds });
          waiting.delete(carIdx);
        }
        if (!times.waiting || times.waiting === lap?.time) continue;
        waiting.set(carIdx, { time: times.waiting, custIds });
        seated.set(carIdx, new Set([who.custId]));
      }
    },
    all: () => laps,
  };
}
