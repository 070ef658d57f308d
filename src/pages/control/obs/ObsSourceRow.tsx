/*
 * Draws one list entry for a browser source: the size to set in OBS, a state label, the address
 * with its copy button, and a status or warning line underneath. It keeps no state of its own, so
 * a click on the fit checkbox goes out through onFit and comes back as a new `fits`. The program
 * row takes another path than the overlay rows: it carries the tour anchor and shows the status of
 * the program sources instead of an overlay warning.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { type Size, STAGE } from '../monitor/monitorLayout.ts';
import { outputScale, type ObsSourceRow as Row } from './obsSourceRows.ts';
import { OverlaySourceWarning, ProgramSourceStatus } from './SourceStatus.tsx';
import { SourceUrlRow } from './SourceUrlRow.tsx';
import './obsTexts.ts';

interface Props {
  row: Row;
  outRes: Size;
  /**
   * Without effect while row.canFit is false, since the source then takes the stage size whatever
   * this says.
   */
  fits: boolean;
  onFit: (fits: boolean) => void;
}

/** One browser source: its size, whether viewers see it, and its address. */
export function ObsSourceRow({ row, outRes, fits, onFit }: Props) {
  const t = useTranslate();
  const scale = outputScale(outRes);
  // In pixels of the unscaled stage; the badge below quotes these, while the head of the row shows
  // the scaled ones.
  const base = row.canFit && fits ? { width: row.w, height: row.h } : STAGE;
  // An overlay of 760×120 with an output 2560 wide on the 1920 wide stage has the scale 4/3 and
  // reads 1013×160. Both sides use the ratio of the widths, so the height of the output plays no
  // part.
  const shown = { w: Math.round(base.width * scale), h: Math.round(base.height * scale) };
  return (
    <li
      className={`obs-row ${row.isProgram ? 'program' : ''}`}
      data-tour={row.isProgram ? 'obs-program' : undefined}
    >
      <div className="obs-row-head">
        <b className="ui-cut">{row.label}</b>
        <span className="obs-size">{`${shown.w}×${shown.h} · 60fps`}</span>
        {scale > 1 && (
          <span title={t('control.obs.altSize.title')}>
            <Badge>
              {t('control.obs.altSize', { w: base.width, h: base.height, pct: Math.round(scale * 100) })}
            </Badge>
          </span>
        )}
        <SourceState row={row} />
      </div>
      <div className="obs-row-source">
        <SourceUrlRow url={row.url} />
        {row.canFit && (
          <span title={t('control.obs.fit.title')}>
            <Check checked={fits} onChange={onFit}>
              {t('control.obs.fit')}
            </Check>
          </span>
        )}
      </div>
      {row.isProgram ? (
        <ProgramSourceStatus outRes={outRes} />
      ) : (
        <OverlaySourceWarning row={row} outRes={outRes} />
      )}
    </li>
  );
}

function SourceState({ row: { isProgram, enabled } }: { row: Row }) {
  const t = useTranslate();
  if (isProgram) {
    return (
      <span className="obs-state" title={t('control.obs.state.composite.title')}>
        <Icon name="stack-2" size={14} />
        {t('control.obs.state.composite')}
      </span>
    );
  }
  // On air means that the overlay is switched on in the scene, not that OBS has a source for it.
  return (
    <span className="obs-state" title={t('control.obs.state.title')}>
      {t(enabled ? 'control.obs.state.onAir' : 'control.obs.state.off')}
    </span>
  );
}
