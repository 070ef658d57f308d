/*
 * Watches the live standings and writes a line for each chosen number that more than one car
 * carries, naming the driver whose car is meant. `sharedAmong` builds a new array on each run, so
 * `equal` compares the results by content.
 */
import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './kitTexts.ts';

/** Tells which car is meant where several have a chosen number. */
export function SharedNumbers({ numbers }: { numbers: readonly string[] }) {
  const t = useTranslate();
  const shared = useTopic('standings', ({ cars }) => sharedAmong(numbers, cars), equal) ?? [];
  return shared.map(({ number, driver }) => (
    <p key={number} className="form-note" role="status">
      {t('control.form.sharedNumber', { number, driver })}
    </p>
  ));
}

function sharedAmong(numbers: readonly string[], cars: readonly StandingsCar[]) {
  return numbers.flatMap((number) => {
    const meant = carByNumber(cars, number);
    // Compares with the number of the car that was found, not with the text that was asked for. A
    // number that finds no car gives no line.
    const others = cars.filter((car) => car !== meant && car.carNumber === meant?.carNumber);
    return meant && others.length > 0 ? [{ number: meant.carNumber, driver: meant.driverName }] : [];
  });
}
