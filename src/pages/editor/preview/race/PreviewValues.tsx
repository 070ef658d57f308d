import type { ReactNode } from 'react';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { PageValues } from '../../values/PageValues.tsx';
import { useCanvasRace } from './useCanvasRace.ts';

/** The samples below it tell the race that the canvas shows, with all that was made up for it. */
export function PreviewValues({ children }: { children: ReactNode }) {
  const { race } = useCanvasRace();
  return (
    <LiveDataOverrideContext value={race}>
      <PageValues>{children}</PageValues>
    </LiveDataOverrideContext>
  );
}
