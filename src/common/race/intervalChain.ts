/** Car index → the stretch it stands in, and its seconds behind the first car there. */
export type IntervalChain = ReadonlyMap<number, { readonly stretch: number; readonly sec: number }>;

/**
 * Adds up the intervals of one running order, the first car first. Where one isn't known a new stretch begins, as between
 * cars that finished on different laps: only cars of one stretch can be compared.
 */
export function intervalChain<Car extends { readonly carIdx: number }>(
  order: readonly Car[],
  intervalOf: (car: Car) => number | null | undefined,
): IntervalChain {
  let stretch = 0;
  let sec = 0;
  return new Map(
    order.map((car, index) => {
      const interval = index === 0 ? null : intervalOf(car);
      if (typeof interval === 'number') sec += interval;
      else [stretch, sec] = [index, 0];
      return [car.carIdx, { stretch, sec }];
    }),
  );
}

/** Seconds between two cars of a chain; null where they can't be compared. */
export function secondsApart(chain: IntervalChain, ahead: number, behind: number): number | null {
  const [first, second] = [chain.get(ahead), chain.get(behind)];
  return first && second && first.stretch === second.stretch ? second.sec - first.sec : null;
}
