// What the board shows while its place is chosen.
import type { StayedOut } from '#common/domain/scene/stayedOut.ts';
import { stopText } from '../../../logic/race/pitStopsList.ts';
import type { PitStopsView, StayedOutCar } from './usePitStops.ts';

/**
 * The part of the board's settings that the samples obey. Its stopsMetric also names the figures
 * that every sample stop must have, so a new metric needs a new column below.
 */
type Settings = Pick<StayedOut, 'maxRows' | 'greenOnly' | 'stopsMetric'>;

// biome-ignore format: one stop a line
const stops: readonly ({ carNumber: string; name: string } & Record<Settings['stopsMetric'], number>)[] = [
  { carNumber: '5', name: 'PELLWORTH', laneDelta: 0, laneTime: 31.2, boxTime: 11.4 },
  { carNumber: '12', name: 'ABERNOTH', laneDelta: 0.4, laneTime: 31.6, boxTime: 11.8 },
  { carNumber: '77', name: 'OSTRANDELL', laneDelta: 0.9, laneTime: 32.1, boxTime: 12.3 },
  { carNumber: '3', name: 'LINDMOOR', laneDelta: 1.3, laneTime: 32.5, boxTime: 12.7 },
  { carNumber: '19', name: 'NOVARESK', laneDelta: 1.8, laneTime: 33, boxTime: 13.2 },
  { carNumber: '54', name: 'KESTERING', laneDelta: 2.6, laneTime: 33.8, boxTime: 14 },
  { carNumber: '7', name: 'JORVALD', laneDelta: 3.1, laneTime: 34.3, boxTime: 14.5 },
  { carNumber: '31', name: 'MARCHETTAN', laneDelta: 4, laneTime: 35.2, boxTime: 15.4 },
  { carNumber: '88', name: 'VARENHOLT', laneDelta: 4.7, laneTime: 35.9, boxTime: 16.1 },
  { carNumber: '16', name: 'SOLVANDER', laneDelta: 5.2, laneTime: 36.4, boxTime: 16.6 },
  { carNumber: '62', name: 'BRECKHAM', laneDelta: 6.4, laneTime: 37.6, boxTime: 17.8 },
  { carNumber: '9', name: 'TORELLANI', laneDelta: 7.9, laneTime: 39.1, boxTime: 19.3 },
];

export function samplePitStopsView(
  { maxRows, greenOnly, stopsMetric }: Settings,
  decimals: number,
): PitStopsView {
  // At least one row comes even with maxRows at 0, and at most the twelve there are. The stops
  // stand from fastest to slowest in all three metrics, so the first is the best whichever is
  // chosen; new figures have to keep that order.
  const rows = stops.slice(0, Math.max(1, maxRows)).map((stop, index) => ({
    key: stop.carNumber,
    carIdx: index,
    carNumber: stop.carNumber,
    name: stop.name,
    classColor: null,
    green: greenOnly,
    value: stopText(stop[stopsMetric], stopsMetric, decimals),
    best: index === 0,
  }));
  return { rows, green: greenOnly };
}

/**
 * The index is made from the number, 23 from '23'. It serves as the chip's React key, so the
 * numbers here must differ and be plain digits.
 */
const chip = (carNumber: string, surname: string): StayedOutCar => ({
  carIdx: Number(carNumber),
  carNumber,
  surname,
  classColor: '',
});

/**
 * The figures agree: 17 stopped and three chips make 20. Three are also few enough for names on
 * the chips.
 */
export const sampleStayedOut = {
  cars: [chip('8', 'HALVERSEN'), chip('23', 'DUVANTE'), chip('41', 'MERROW')],
  stopped: 17,
  eligible: 20,
};
