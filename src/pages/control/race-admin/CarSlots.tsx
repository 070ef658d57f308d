import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Select } from '../../core/ui/Select.tsx';

export interface RosterCar {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly simCarNumber?: string;
  readonly driverName: string;
}

interface Props {
  /** Numbers; "" in a slot that waits for one. */
  cars: readonly string[];
  roster: readonly RosterCar[];
  onChange: (cars: readonly string[]) => void;
}

const MIN_CARS = 1;
const MAX_CARS = 4;

/** The cars that a message is about. */
export function CarSlots({ cars, roster, onChange }: Props) {
  const t = useTranslate();
  // The message has but the number, whichever of two cars with it is meant.
  const known = [...Map.groupBy(roster, ({ carNumber }) => carNumber)].map(([value, cars]) => ({
    value,
    label: `#${value} ${cars.map(({ driverName }) => driverName).join(', ')}`,
  }));
  return (
    <div className="ra-slots">
      {cars.map((carNumber, index) => {
        const n = index + 1;
        // Who has left meanwhile can still be named.
        const isGone = carNumber !== '' && !known.some(({ value }) => value === carNumber);
        return (
          <span key={index} className="ra-slot">
            <Select
              label={t('control.rcmsg.car', { n })}
              value={carNumber}
              options={[
                { value: '', label: t('control.rcmsg.pickCar', { n }) },
                ...(isGone ? [{ value: carNumber, label: `#${carNumber}` }] : []),
                ...known,
              ]}
              onChange={(next) => onChange(cars.with(index, next))}
            />
            {cars.length > MIN_CARS && (
              <Button
                kind="quiet"
                icon="minus"
                label={t('control.rcmsg.removeCar')}
                onClick={() => onChange(cars.toSpliced(index, 1))}
              />
            )}
          </span>
        );
      })}
      {cars.length < MAX_CARS && (
        <Button icon="plus" label={t('control.rcmsg.addCar')} onClick={() => onChange([...cars, ''])} />
      )}
    </div>
  );
}

/** As many slots as there are cars, and at least one. */
export function slotsFor(carNumbers: readonly string[]): readonly string[] {
  const cars = [...new Set(carNumbers.filter(Boolean))].slice(0, MAX_CARS);
  return [...cars, ...Array<string>(Math.max(0, MIN_CARS - cars.length)).fill('')];
}
