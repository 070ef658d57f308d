/*
 * Lets the operator choose which car a graphic follows: a select for the mode, then a driver
 * select for a single car, or step keys and chips for a rotation. The components keep no choice of
 * their own. The current one comes from live, or from design when live has none, and a change goes
 * out through onFollow as a complete new value. The cars on offer come from the standings topic,
 * so they can change while the picker is open.
 */
import equal from 'fast-deep-equal';
import type { RaceDaySettings } from '#common/document/format/document.ts';
import {
  type GraphicLiveEntry,
  MAX_ROTATION_CARS,
  type RaceDayFollow,
} from '#common/domain/scene/customGraphicLive.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Chip } from '../../core/ui/Chip.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { followedCar, stepRotation, toggleRotationCar } from '../../overlays/custom/live/follow.ts';
import { SharedNumbers } from '../kit/SharedNumbers.tsx';
import {
  type CarChoice,
  carChoices,
  type FollowMode,
  followBy,
  followModes,
  singleCars,
} from './carChoices.ts';
import { Part } from './Part.tsx';

interface Props {
  live: GraphicLiveEntry | undefined;
  design: RaceDaySettings['follow'];
  onFollow: (follow: RaceDayFollow) => void;
}

const modeKeys: Readonly<Record<FollowMode, string>> = {
  focused: 'control.raceDay.follow.focused',
  car: 'control.raceDay.follow.car',
  rotation: 'control.raceDay.follow.rotation',
  none: 'control.raceDay.follow.none',
};

/** Which car the graphic talks about. */
export function FollowPicker({ live, design, onFollow }: Props) {
  const t = useTranslate();
  // carChoices can build a new array with the same content, which is why equal compares by value.
  // Without standings the list is empty.
  const choices = useTopic('standings', carChoices, equal) ?? [];
  // Without a live choice the design decides: 'none' stays none and anything else starts as
  // focused, so 'pick' shows focused too until a choice is made.
  const follow: RaceDayFollow = live?.follow ?? { mode: design === 'none' ? 'none' : 'focused' };
  const { mode } = follow;
  // The design wants a choice and none is stored yet. As the select already stands on focused, the
  // hint is what tells the operator that something is open.
  const isAsked = design === 'pick' && !live?.follow;
  // Includes the open choice, so that missing cars are reported before a mode that needs them is
  // selected.
  const needsCars = mode === 'car' || mode === 'rotation' || isAsked;
  return (
    <Part title={t('control.raceDay.follow.label')}>
      <Select
        className="rd-wide"
        label={t('control.raceDay.follow.label')}
        value={mode}
        options={followModes.map((value) => ({ value, label: t(modeKeys[value]) }))}
        onChange={(next) => {
          // followBy can return nothing for a mode, in which case no change is reported and the
          // select stays on the present one.
          const wanted = followBy(next, follow, choices);
          if (wanted) onFollow(wanted);
        }}
      />
      {isAsked && <p className="form-note warn">{t('control.raceDay.follow.pickHint')}</p>}
      {needsCars && choices.length === 0 && (
        <p className="form-note" role="status">
          {t('control.raceDay.follow.noCars')}
        </p>
      )}
      {follow.mode === 'car' && <OneCar follow={follow} onFollow={onFollow} />}
      {follow.mode === 'rotation' && <Rotation follow={follow} choices={choices} onFollow={onFollow} />}
    </Part>
  );
}

interface OneCarProps {
  follow: Extract<RaceDayFollow, { mode: 'car' }>;
  onFollow: (follow: RaceDayFollow) => void;
}

function OneCar({ follow: { carNumber, carIdx }, onFollow }: OneCarProps) {
  const t = useTranslate();
  // One entry per car, with its index, unlike the choices of a rotation, which are known by number
  // alone.
  const cars = useTopic('standings', singleCars, equal) ?? [];
  // Looks up by number and index together, as the number may belong to two cars. No standings and
  // no such car both end as null.
  const now = useTopic('standings', (field) => carByNumber(field.cars, carNumber, carIdx)?.carIdx) ?? null;
  // A car that has left the race keeps its number.
  const gone = now === null ? [{ value: '', label: `#${carNumber}` }] : [];
  return (
    <Select
      className="rd-wide"
      label={t('control.raceDay.follow.driver')}
      value={now === null ? '' : String(now)}
      options={[...gone, ...cars.map((car) => ({ value: String(car.carIdx), label: car.label }))]}
      onChange={(value) => {
        // Compares the index and not the number: with two cars numbered 7, the number would find
        // the first one whichever was picked.
        const car = cars.find((one) => String(one.carIdx) === value);
        if (car) onFollow({ mode: 'car', carNumber: car.carNumber, carIdx: car.carIdx });
      }}
    />
  );
}

interface RotationProps {
  follow: Extract<RaceDayFollow, { mode: 'rotation' }>;
  choices: readonly CarChoice[];
  onFollow: (follow: RaceDayFollow) => void;
}

function Rotation({ follow, choices, onFollow }: RotationProps) {
  const t = useTranslate();
  const { carNumbers } = follow;
  const now = followedCar(follow) ?? '';
  // Built from the stored numbers and not from the standings, so a car that has left keeps its
  // chip and can still be taken out.
  const inRotation = carNumbers.map((number) => choiceOf(number, choices));
  // Together with inRotation this gives each number one place: members first in their turn, then
  // the rest in standings order.
  const others = choices.filter(({ value }) => !carNumbers.includes(value));
  return (
    <>
      <div className="rd-turn">
        <Button
          icon="chevron-left"
          label={t('control.raceDay.follow.prev')}
          onClick={() => onFollow(stepRotation(follow, -1))}
        />
        <output>{t('control.raceDay.follow.now', { car: choiceOf(now, choices).label })}</output>
        <Button
          icon="chevron-right"
          label={t('control.raceDay.follow.next')}
          onClick={() => onFollow(stepRotation(follow, 1))}
        />
      </div>
      <p className="form-note">{t('control.raceDay.follow.inRotation')}</p>
      <SharedNumbers numbers={carNumbers} />
      <fieldset className="rd-cars" aria-label={t('control.raceDay.follow.inRotation')}>
        {[...inRotation, ...others].map(({ value, label }) => {
          // Decides which limit applies to the chip. A member is locked only when it is the last
          // one, so the rotation cannot become empty; a car outside is locked once
          // MAX_ROTATION_CARS is reached, while members can still be removed.
          const isIn = carNumbers.includes(value);
          return (
            <Chip
              key={value}
              on={isIn}
              disabled={isIn ? carNumbers.length === 1 : carNumbers.length >= MAX_ROTATION_CARS}
              onPress={() => onFollow(toggleRotationCar(follow, value))}
            >
              {label}
            </Chip>
          );
        })}
      </fieldset>
    </>
  );
}

/** A car that has left the race keeps its number. */
const choiceOf = (number: string, choices: readonly CarChoice[]): CarChoice =>
  choices.find(({ value }) => value === number) ?? { value: number, label: `#${number}` };
