import { type ReactNode, use } from 'react';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useShownRace } from '../../graphic/shownRace.ts';
import { PageValues } from '../../values/PageValues.tsx';

/** The samples below it tell the race that the canvas shows, with all that was made up for it. */
export function PreviewValues({ children }: { children: ReactNode }) {
  const around = use(LiveDataOverrideContext);
  const shown = useShownRace();
  return (
    <LiveDataOverrideContext value={around ?? shown}>
      <PageValues>{children}</PageValues>
    </LiveDataOverrideContext>
  );
}
