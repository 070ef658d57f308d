import equal from 'fast-deep-equal';
import { type CSSProperties, useCallback } from 'react';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { driverColour, driverColours } from '#common/race/driverColours.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useClassStyle } from '../../kit/classStyle.ts';

type Driver = Pick<DriverStandingsRow, 'custId' | 'carClass'>;

/** Gives the style of a driver's class; undefined for classes that don't race today. */
export function useClassColours(): (driver: Driver | undefined) => CSSProperties | undefined {
  const styleOf = useClassStyle();
  // The graphic draws again only when a colour changes, not with every frame.
  const colours = useTopic('standings', ({ cars }) => driverColours(cars), equal);
  return useCallback(
    (driver) => {
      const colour = driver && driverColour(colours, driver);
      return colour ? styleOf(colour) : undefined;
    },
    [colours, styleOf],
  );
}
