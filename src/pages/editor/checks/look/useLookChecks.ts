/*
 * Puts the report of the open look together from three sources: the run of checkLook, the faults
 * measured on drawn parts, and the finding on the logo. The look is first laid over its ground as
 * a theme, from which both the check context and the logo check work.
 */
import { useMemo } from 'react';
import { themeList } from '#common/domain/themes/registry.ts';
import { customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { designs } from '../../graphic/designs.ts';
import { type PublishFailure, useLook } from '../../look/lookEditor.ts';
import { useLookGround } from '../../look/lookGround.ts';
import { useLinkedGraphics } from '../../preview/sheet/useLinkedGraphics.ts';
import { useSlices } from '../../state/slices.ts';
import { useStore } from '../../state/store.ts';
import type { PreflightReport } from '../findings.ts';
import { reportOf } from '../report.ts';
import { usePreflightContext } from '../usePreflightContext.ts';
import { checkLook } from './checkLook.ts';
import { usePartFaults } from './PartRuler.tsx';
import { partContrastFindings } from './partContrast.ts';
import { partCutFindings } from './partCuts.ts';
import { useLogoFindings } from './useLogoFindings.ts';

const usable = themeList.map(({ id }) => id);

/** The report of the open look; null until the first checks are through. */
export function useLookChecks(failures: readonly PublishFailure[]): PreflightReport | null {
  const t = useTranslate();
  const look = useLook((now) => now);
  const saving = useLook((_, state) => state.saving);
  const ground = useLookGround();
  const theme = useMemo(() => applyThemePatch(ground, customThemeChange(ground, look)), [ground, look]);
  const { sceneStyles, sceneVariants } = look;
  // A look without styles or variants leaves the key out, which in a spread is not the same as
  // handing over undefined.
  const context = usePreflightContext(theme, {
    ...(sceneStyles && { sceneStyles }),
    ...(sceneVariants && { sceneVariants }),
  });
  const graphics = useLinkedGraphics(look);
  const isReady = useStore(designs, ({ ready }) => ready);
  // The memo makes a new job only when one of its inputs changes; other renders hand useSlices the
  // same function.
  const run = useSlices(
    useMemo(() => {
      // Null keeps "designs not loaded yet" apart from "nothing linked".
      const linked = isReady ? graphics : null;
      return context && (() => checkLook({ look, usable, saving, linked, failures, context }));
    }, [look, saving, isReady, graphics, failures, context]),
  );
  const { faults, areMeasured } = usePartFaults(look);
  const ofLogo = useLogoFindings(theme);
  return useMemo((): PreflightReport | null => {
    // Faults of parts or of the logo that are found earlier wait here for the first result of
    // checkLook.
    if (!run) return null;
    const findings = faults.flatMap(({ overlayKey, cuts, faint }) => [
      ...partCutFindings(overlayKey, cuts, t),
      ...partContrastFindings(overlayKey, faint, t),
    ]);
    const report = reportOf([run, { findings: [...ofLogo, ...findings] }]);
    // What has been found so far is already in the report; the mark keeps a short or empty list
    // from passing for a finished check.
    return areMeasured ? report : { ...report, unfinished: 'running' };
  }, [run, faults, areMeasured, ofLogo, t]);
}
