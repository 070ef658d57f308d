// Which cars of a qualifying get a card, in which order, and what each card says.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { LapSectorState, QualifyingBlock, ShowcallerCar } from '#common/domain/live/raceRecords.ts';
import { MAX_SECTOR_CHIPS, sectorWindowStart } from '../../../logic/tower/sectorWindow.ts';

export type HotLapTone =
  'halted' | 'pending' | 'pole' | 'improved' | 'none' | 'pacePole' | 'pace' | 'slow' | 'neutral';

export interface HotLapSector {
  /** Counts from 0. */
  sector: number;
  state: LapSectorState;
  /** Of the lap that is being driven or told; null until the sector has ended. */
  timeSec: number | null;
  /** The best time of the class. */
  classSec: number | null;
}

export interface HotLapCard {
  carIdx: number;
  custId: number;
  car: StandingsCar;
  onAir: boolean;
  /** Comes to the line before all others. */
  next: boolean;
  phase: 'running' | 'result' | 'halted';
  /** When the running lap began, on the session clock. */
  lapStart: number | null;
  /** Times of the sectors before the one that is being driven; null when one is missing. */
  earlierSec: number | null;
  /** The ones that a card has room for; none where the lap has less than two. */
  sectors: readonly HotLapSector[];
  /** Of the lap that has ended, or how far it had come. */
  lapTime: number | null;
  /** Changes with each result, so that its card can show it. */
  resultSeq: number | null;
  /** The last part of the text's key. */
  label: string;
  pos: number | null;
  delta: number | null;
  tone: HotLapTone;
}

export interface HotLapMoment {
  /** The car of that number, as long as the same driver sits in it. */
  rowOf: (car: Pick<ShowcallerCar, 'carIdx' | 'custId'>) => StandingsCar | null;
  focusedIdx: number | null;
  onAirFirst: boolean;
  isQualifying: boolean;
}

/** All cards that there are; a graphic shows the first few. */
export function callHotLaps(block: QualifyingBlock, moment: HotLapMoment): HotLapCard[] {
  const classBests = new Map(block.classes.map(({ classId, splits }) => [classId, splits]));
  const first = block.nextToLine[0];
  return callOrder(block, moment).flatMap((called) => {
    const car = moment.rowOf(called);
    if (!car) return [];
    const onAir = called.carIdx === moment.focusedIdx;
    return {
      carIdx: called.carIdx,
      custId: called.custId,
      car,
      onAir,
      next: called.carIdx === first && !onAir,
      ...lapOf(called, moment.isQualifying ? poleOf(car, block) : 'fastest'),
      ...sectorsOf(called, block.sectors, classBests.get(called.classId) ?? []),
    };
  });
}

/** What has just happened, then who comes to the line; cars that stand still don't crowd out the others. */
function callOrder(
  { cars, nextToLine }: QualifyingBlock,
  { focusedIdx, onAirFirst }: HotLapMoment,
): ShowcallerCar[] {
  const seqOf = ({ halt, result }: ShowcallerCar) => halt?.seq ?? result?.seq ?? null;
  const told = cars.filter((car) => seqOf(car) !== null).sort((a, b) => (seqOf(b) ?? 0) - (seqOf(a) ?? 0));
  const firstHalted = told.find((car) => car.halt);
  const laterHalted = told.filter((car) => car.halt && car !== firstHalted);
  const byIdx = new Map(cars.map((car) => [car.carIdx, car]));
  const running = nextToLine
    .flatMap((carIdx) => byIdx.get(carIdx) ?? [])
    .filter((car) => seqOf(car) === null);
  const order = [...told.filter((car) => !laterHalted.includes(car)), ...running, ...laterHalted];
  if (!onAirFirst) return order;
  const isOnAir = (car: ShowcallerCar) => car.carIdx === focusedIdx;
  return [...order.filter(isOnAir), ...order.filter((car) => !isOnAir(car))];
}

type LapFacts = Pick<
  HotLapCard,
  'phase' | 'lapStart' | 'lapTime' | 'resultSeq' | 'label' | 'pos' | 'delta' | 'tone'
>;

/** Only one car of the field is on pole; the best of another class has that of its class. */
function poleOf({ position }: StandingsCar, { classes }: QualifyingBlock): 'pole' | 'classPole' {
  return classes.length > 1 && position > 1 ? 'classPole' : 'pole';
}

/** `first`: what the best lap of the class is called. */
function lapOf({ halt, result, onPace, lapStart }: ShowcallerCar, first: string): LapFacts {
  const still = { lapStart: null, resultSeq: null, pos: null, delta: null };
  if (halt) return { ...still, phase: 'halted', label: halt.kind, tone: 'halted', lapTime: halt.elapsed };
  if (result) {
    const { seq: resultSeq, kind, lapTime, pos, delta } = result;
    const told = { ...still, phase: 'result', lapTime, resultSeq, pos, delta } as const;
    switch (kind) {
      case 'pending':
        return { ...told, label: 'pending', tone: 'pending' };
      case 'pole':
        return {
          ...told,
          label: first,
          tone: 'pole',
          pos: 1,
          delta: delta === null ? null : -delta,
        };
      case 'first':
        return { ...told, label: 'first', tone: 'improved' };
      case 'improved':
        return { ...told, label: 'improves', tone: 'improved' };
      default:
        return { ...told, label: result.struck ? 'struck' : 'noImprovement', tone: 'none' };
    }
  }
  const running = { ...still, phase: 'running', lapStart, lapTime: null } as const;
  if (!onPace) return { ...running, label: 'lap', tone: 'neutral' };
  if (!onPace.improving) return { ...running, label: 'offPace', tone: 'slow', delta: onPace.pbDelta };
  const { pos, poleDelta: delta } = onPace;
  return { ...running, label: 'onPace', tone: pos === 1 ? 'pacePole' : 'pace', pos, delta };
}

function sectorsOf(
  car: ShowcallerCar,
  count: number,
  classBests: readonly (number | null)[],
): Pick<HotLapCard, 'sectors' | 'earlierSec'> {
  const { splits, states } = car.halt ?? car.result ?? car;
  const earlier = car.splits.slice(0, car.sector);
  const earlierSec = earlier.includes(null)
    ? null
    : earlier.reduce<number>((sum, sec) => sum + (sec ?? 0), 0);
  if (count < 2) return { sectors: [], earlierSec };
  const start = sectorWindowStart(count, car.halt?.sector ?? (car.result ? count - 1 : car.sector));
  const sectors = Array.from({ length: Math.min(MAX_SECTOR_CHIPS, count) }, (_, index) => {
    const sector = start + index;
    return {
      sector,
      state: states[sector] ?? 'unset',
      timeSec: splits[sector] ?? null,
      classSec: classBests[sector] ?? null,
    };
  });
  return { sectors, earlierSec };
}
