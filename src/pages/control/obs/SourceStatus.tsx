// What OBS says of the sources that it shows now.
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import type { Size } from '../monitor/monitorLayout.ts';
import { useObsOverlaySizes, useObsProgramCount, useObsProgramSizes } from '../monitor/obsSources.ts';
import {
  obsSourceWarning,
  overlayWarningText,
  programWarningText,
  sizeText,
  worstProgramSourceWarning,
} from '../monitor/sourceWarnings.ts';
import type { ObsSourceRow } from './obsSourceRows.ts';
import './obsTexts.ts';

/** Whether OBS shows the program, and in the right size. */
export function ProgramSourceStatus({ outRes }: { outRes: Size }) {
  const t = useTranslate();
  const language = useLanguage();
  const sizes = useObsProgramSizes();
  const isConnected = useObsProgramCount() > 0;
  if (sizes.length === 0) {
    return isConnected ? null : (
      <p className="obs-status" data-testid="obs-program-none">
        {t('control.obs.program.none')}
      </p>
    );
  }
  const warning = worstProgramSourceWarning(sizes, outRes);
  if (warning) {
    return (
      <p role="status" className="obs-status warn">
        {programWarningText(t, warning)}
      </p>
    );
  }
  const list = new Intl.ListFormat(language, { type: 'unit', style: 'short' }).format(sizes.map(sizeText));
  return (
    <p className="obs-status" title={t('control.obs.program.okTitle')}>
      {t('control.obs.program.ok', { sizes: list })}
    </p>
  );
}

/** What is wrong with the sources of one overlay; nothing when they fit, or when there are none. */
export function OverlaySourceWarning({ row, outRes }: { row: ObsSourceRow; outRes: Size }) {
  const t = useTranslate();
  const sizes = useObsOverlaySizes().filter(({ overlay }) => overlay === row.key);
  const warning = obsSourceWarning([], sizes, () => row, outRes);
  if (!warning) return null;
  return (
    <p role="status" className="obs-status warn" data-testid={`obs-src-warn-${row.key}`}>
      {overlayWarningText(t, warning, row.label)}
    </p>
  );
}
