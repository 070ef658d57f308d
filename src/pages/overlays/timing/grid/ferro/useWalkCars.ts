/*
 * Gathers from theme and scene what is needed to draw a car, and hands it back as functions that
 * take the car. Names go through the grid's own name function before they are split, and lap times
 * get the decimals set in the scene. While styleOf keeps its identity until the team table or the
 * class style changes, splitNameOf and lapOf are new on each render.
 */
import { type CSSProperties, useCallback } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useOverlayName } from '../../../../core/drivers/useOverlayName.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { readableInk } from '../../../../core/theme/colour.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { splitFerroName } from '../../../../logic/ferro/splitFerroName.ts';
import { useClassStyle } from '../../../kit/classStyle.ts';
import { qualTimeOf } from '../gridField.ts';

/** How the walk shows a car: its plate in the colour of the team, its name in two parts, its lap. */
export function useWalkCars() {
  const { teamTable } = useTheme().theme;
  const classStyleOf = useClassStyle();
  const nameOf = useOverlayName('grid');
  const decimals = useSceneValue(lapTimeDecimals);
  const styleOf = useCallback(
    (car: StandingsCar): CSSProperties => {
      const team = lookupByCar(teamTable, car)?.color;
      // Without a team colour there is nothing to spread, and the class style stands alone. The
      // cast below is needed because CSSProperties knows no custom properties.
      const plate = team && { '--plate': team, '--plate-ink': readableInk(team) };
      return { ...classStyleOf(car.classColor), ...plate } as CSSProperties;
    },
    [teamTable, classStyleOf],
  );
  return {
    styleOf,
    nameOf,
    splitNameOf: (car: StandingsCar) => splitFerroName(nameOf(car), car),
    /** Null without a valid lap. */
    lapOf(car: StandingsCar): string | null {
      const sec = qualTimeOf(car);
      return sec === null ? null : formatLapTime(sec, decimals);
    },
  };
}
