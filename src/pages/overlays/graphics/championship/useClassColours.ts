import { type CSSProperties, useCallback, useMemo } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useClassStyle } from '../../kit/classStyle.ts';

/** Gives the style of a driver's class; undefined for drivers who don't race today. */
export function useClassColours(): (custId: number) => CSSProperties | undefined {
  const styleOf = useClassStyle();
  // One text: the graphic draws again only when a colour changes, not with every frame.
  const pairs =
    useTopic('standings', ({ cars }) =>
      cars
        .filter(({ custId, classColor }) => custId > 0 && classColor)
        .map(({ custId, classColor }) => `${custId}=${classColor}`)
        .sort()
        .join('|'),
    ) ?? '';
  const colours = useMemo(
    () => new Map(pairs ? pairs.split('|').map((pair) => pair.split('=') as [string, string]) : []),
    [pairs],
  );
  return useCallback(
    (custId) => {
      const colour = colours.get(String(custId));
      return colour ? styleOf(colour) : undefined;
    },
    [colours, styleOf],
  );
}
