import equal from 'fast-deep-equal';
import { type CSSProperties, useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useClassStyle } from '../../kit/classStyle.ts';

type Driver = Pick<DriverStandingsRow, 'custId' | 'carClass'>;
type Colours = Readonly<Record<string, string>>;

/** Gives the style of a driver's class; undefined for classes that don't race today. */
export function useClassColours(): (driver: Driver | undefined) => CSSProperties | undefined {
  const styleOf = useClassStyle();
  // The graphic draws again only when a colour changes, not with every frame.
  const colours = useTopic('standings', ({ cars }) => coloursOf(cars), equal);
  return useCallback(
    (driver) => {
      // Who has handed over his car, or misses this race, is in none.
      const colour = driver && (colours?.[driver.custId] ?? colours?.[classKey(driver.carClass)]);
      return colour ? styleOf(colour) : undefined;
    },
    [colours, styleOf],
  );
}

function coloursOf(cars: readonly StandingsCar[]): Colours {
  const coloured = cars.filter(({ classColor }) => classColor);
  return Object.fromEntries([
    ...coloured.map(({ className, classColor }) => [classKey(className), classColor]),
    ...coloured.filter(({ custId }) => custId > 0).map(({ custId, classColor }) => [custId, classColor]),
  ]);
}

const classKey = (name = '') => `class ${name}`;
