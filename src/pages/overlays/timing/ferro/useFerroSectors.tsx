import equal from 'fast-deep-equal';
import { type ReactNode, useState } from 'react';
import type { QualifyingBlock, ShowcallerCar } from '#common/domain/live/raceRecords.ts';
import { useSessionClockReader } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { FerroSectorChips } from './FerroSectorChips.tsx';
import { type FerroChips, ferroSectorChips } from './ferroSectorChips.ts';

interface FerroSectors {
  /** Undefined where the sectors aren't timed: the row then has the usual cells. */
  readonly cellOf: (carIdx: number) => ReactNode | undefined;
  readonly cars: readonly ShowcallerCar[];
}

const noCars: readonly ShowcallerCar[] = [];

/** The sectors of every car as they are driven. A row gets the same cell as long as its own sectors are the same. */
export function useFerroSectors(): FerroSectors {
  const block = useTopic('showcaller', ({ qualifying }) => qualifying, sameSectorEngineState) ?? null;
  const now = useSessionClockReader(block !== null);
  const [known] = useState(() => new Map<number, { chips: FerroChips; cell: ReactNode }>());
  return {
    cars: block?.cars ?? noCars,
    cellOf(carIdx) {
      const chips =
        block &&
        ferroSectorChips(
          block.cars.find((car) => car.carIdx === carIdx),
          block,
        );
      if (!chips) return undefined;
      const before = known.get(carIdx);
      if (before && equal(before.chips, chips)) return before.cell;
      const cell = <FerroSectorChips chips={chips} now={now} />;
      known.set(carIdx, { chips, cell });
      return cell;
    },
  };
}

/** Who comes to the line next, and other things that the rows don't show, are no change. */
export function sameSectorEngineState(a: QualifyingBlock | null, b: QualifyingBlock | null): boolean {
  if (a === b) return true;
  if (!a || !b || a.sectors !== b.sectors || a.cars.length !== b.cars.length) return false;
  const splitsOf = ({ classes }: QualifyingBlock) =>
    classes.map(({ classId, splits }) => ({ classId, splits }));
  return equal(splitsOf(a), splitsOf(b)) && equal(a.cars, b.cars);
}
