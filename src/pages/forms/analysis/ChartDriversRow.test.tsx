/*
 * Renders the row of driver keys with made-up standings and chosen drivers, and reads the chips
 * from the page. Both inputs come in through override contexts, so no live connection is needed.
 * Rendering `picker` again through `update` stands for new live data reaching a row that is
 * already shown.
 */
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { ChartDriversRow } from './ChartDriversRow.tsx';

/**
 * Drivers are chosen by car number, as strings.
 */
const configWith = (drivers: readonly string[]) => ({
  ...defaultSceneConfig,
  positionChart: { ...defaultSceneConfig.positionChart, mode: 'compare' as const, drivers },
});

/** Each car as its number, place and driver. */
function picker(cars: readonly (readonly [string, number, string])[], drivers: readonly string[] = []) {
  // The index gives cars with the same number a different base from `simCar`.
  const standings = {
    cars: cars.map(([carNumber, position, driverName], idx) => ({
      ...simCar(idx),
      carNumber,
      position,
      driverName,
    })),
  };
  return (
    <SceneConfigOverrideContext value={configWith(drivers)}>
      <LiveDataOverrideContext value={{ ...demoTopicPayload, standings }}>
        <ChartDriversRow />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

test('the keys stay where they are while places and drivers change', () => {
  const { host, update } = show(
    picker([
      ['7', 2, 'Ana'],
      ['31', 1, 'Ivo'],
    ]),
  );
  // A function, so that the chips are read afresh after each update.
  const keys = () => [...host.querySelectorAll('.ui-chip')].map((key) => key.textContent);
  expect(keys()).toEqual(['#31 Ivo', '#7 Ana']);
  update(
    picker([
      ['7', 1, 'Bea'],
      ['31', 2, 'Ivo'],
    ]),
  );
  // The places have been swapped, yet #31 stays first; only the driver's name on #7 changes.
  expect(keys()).toEqual(['#31 Ivo', '#7 Bea']);
});

test('of two cars with one number a single key says whose line it draws', () => {
  const { host } = show(
    picker(
      [
        ['7', 2, 'Ana'],
        ['7', 1, 'Ivo'],
      ],
      ['7'],
    ),
  );
  // Ana is in second place but comes first in the standings' array, and the key and the status
  // both name her.
  expect([...host.querySelectorAll('.ui-chip')].map((key) => key.textContent)).toEqual(['#7 Ana']);
  expect(host.querySelector('[role="status"]')?.textContent).toContain('Ana');
});

test('a car of another event can be taken out, so that another one can be picked', () => {
  const { host } = show(picker([['31', 1, 'Ivo']], ['7']));
  const chips = [...host.querySelectorAll<HTMLButtonElement>('.ui-chip')];
  // No car 7 is in the standings, so its key has no driver's name, but it must stay enabled to be
  // taken out.
  expect(chips.map((chip) => [chip.textContent, chip.disabled])).toContainEqual(['#7', false]);
});
