import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import type { ClassGroup } from './classGroups.ts';
import type { TowerRowsLook } from './useTowerRows.ts';

interface Props {
  group: ClassGroup;
  field: readonly StandingsCar[];
  look: TowerRowsLook;
  /** Of the tower, px. */
  width?: number;
}

/** Beside the number of cars. */
const MOST_LETTERS = 26;
/** With the room around both. */
const COUNT_PX = 132;
const TYPE_PX = 18;
/** Where a tower doesn't say it. */
const WIDE_PX = 600;

/** The class by name and colour, with the number of its cars. */
export function ClassHeading({ group, field, look, width = WIDE_PX }: Props) {
  const { classId, className, classColor } = group;
  const classWord = useClassWord(MOST_LETTERS)(className);
  const count = field.filter((car) => car.classId === classId).length;
  return (
    <>
      <b className="air-say" style={look.classStyleOf(classColor)} data-slot="className">
        <FittedText
          text={classWord || classLabel(className, look.t)}
          room={width - COUNT_PX}
          size={TYPE_PX}
          className="air-say"
        />
      </b>
      <span className="air-note">
        {look.t(count === 1 ? 'overlay.leaderboard.oneCar' : 'overlay.leaderboard.cars', { n: count })}
      </span>
    </>
  );
}
