/*
 * Draws the key and sheet for the open graphic's checks, and shares the same result through the
 * `graphicChecks` store.
 */
import { useEffect } from 'react';
import { LanguageCheck } from '../languages/LanguageCheck.tsx';
import { OverlayRuler } from '../onScreen/OverlayRuler.tsx';
import { CheckKey } from '../sheet/CheckSheet.tsx';
import { StressSection } from '../stress/StressSection.tsx';
import { graphicChecks } from './graphicChecks.ts';
import { useGraphicChecks } from './useGraphicChecks.ts';

/** The checks of the open graphic. */
export function GraphicCheckKey() {
  const checks = useGraphicChecks();
  useEffect(() => graphicChecks.set(checks), [checks]);
  // Clearing has an effect of its own, so that it happens on leaving. As a cleanup of the one
  // above it would empty the store at each new result.
  useEffect(() => () => graphicChecks.set(null), []);
  return (
    <>
      <CheckKey
        report={checks.report}
        host={checks.host}
        extra={
          <>
            <StressSection test={checks.stress} />
            <LanguageCheck />
          </>
        }
      />
      <OverlayRuler keys={checks.overlays} />
    </>
  );
}
