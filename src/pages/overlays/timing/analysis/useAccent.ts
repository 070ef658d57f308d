import type { CSSProperties } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OnesToWatch } from '#common/domain/scene/onesToWatch.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { useClassStyle } from '../../kit/classStyle.ts';

/** The colour of the title's edge. A team without one gets that of its class, and the theme's where there are no classes. */
export function useAccent({ accent, accentColor }: OnesToWatch): (car: StandingsCar) => CSSProperties {
  const { teamTable } = useTheme().theme;
  const classStyle = useClassStyle();
  const ofClass = useHideClass() ? 'var(--bc-accent)' : undefined;
  return (car) => {
    const colours = {
      class: ofClass,
      team: lookupByCar(teamTable, car)?.color ?? ofClass,
      theme: 'var(--bc-accent)',
      custom: accentColor,
    };
    return { ...classStyle(car.classColor), '--otw-accent': colours[accent] } as CSSProperties;
  };
}
