import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { useClassWord } from '../../kit/useClassWord.ts';
import type { ClassGroup } from './classGroups.ts';
import type { TowerRowsLook } from './useTowerRows.ts';

interface Props {
  group: ClassGroup;
  field: readonly StandingsCar[];
  look: TowerRowsLook;
}

/** Beside the number of cars, also in wide fonts. */
const MOST_LETTERS = 26;

/** The class by name and colour, with the number of its cars. */
export function ClassHeading({ group: { classId, className, classColor }, field, look }: Props) {
  const classWord = useClassWord(MOST_LETTERS)(className);
  const count = field.filter((car) => car.classId === classId).length;
  return (
    <>
      <b className="air-say" style={look.classStyleOf(classColor)} data-slot="className">
        {classWord || classLabel(className, look.t)}
      </b>
      <span className="air-note">
        {look.t(count === 1 ? 'overlay.leaderboard.oneCar' : 'overlay.leaderboard.cars', { n: count })}
      </span>
    </>
  );
}
