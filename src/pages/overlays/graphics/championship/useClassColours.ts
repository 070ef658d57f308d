import equal from 'fast-deep-equal';
import { type CSSProperties, useCallback } from 'react';
import { championshipColours, driverColour, type Entrant } from '#common/race/driverColours.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useClassStyle } from '../../kit/classStyle.ts';

/** Gives the style of a driver's class; undefined for classes that don't race today. */
export function useClassColours(): (driver: Entrant | undefined) => CSSProperties | undefined {
  const styleOf = useClassStyle();
  const entrants = useTopic(
    'championship',
    ({ standings }) => standings?.drivers.map(({ custId, carClass }) => ({ custId, carClass })),
    equal,
  );
  // The graphic draws again only when a colour changes, not with every frame.
  const colours = useTopic('standings', ({ cars }) => championshipColours(cars, entrants), equal);
  return useCallback(
    (driver) => {
      const colour = driver && driverColour(colours, driver);
      return colour ? styleOf(colour) : undefined;
    },
    [colours, styleOf],
  );
}
