import type { DataBinding } from '#common/domain/data/binding.ts';

interface LiveColour {
  readonly id: string;
  /** `inRow`: of the driver of the row, else of the one in the picture. */
  readonly binding: (inRow: boolean) => DataBinding;
}

const ofCar = (id: string, field: string): LiveColour => ({
  id,
  binding: (inRow) => ({ scope: 'car', selector: { type: inRow ? 'row' : 'focused' }, field }),
});

/** The colours of the race that graphics use most. All others stand in the picker of values. */
export const liveColours: readonly LiveColour[] = [
  ofCar('class', 'classColor'),
  ofCar('team', 'teamColor'),
  { id: 'flag', binding: () => ({ scope: 'session', field: 'statusFlagColor' }) },
  { id: 'ownTeam', binding: () => ({ scope: 'brand', field: 'teamColor' }) },
];
