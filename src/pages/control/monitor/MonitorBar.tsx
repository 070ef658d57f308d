/*
 * Draws the row above the picture from the scene configuration and from the values its parent
 * hands in. It keeps no state of its own: a press on the demo data or edit button reports the
 * opposite of the value last passed in, and the button changes only once the parent passes the new
 * value back. The size warning is worked out separately, from the sizes that OBS reports, the
 * design size of an overlay and the output resolution, and leaves no element behind when there is
 * nothing to warn of.
 */
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FilledIcon } from '../../core/ui/Icon.tsx';
import { overlayDesignSize } from '../../overlays/overlayDesignSize.ts';
import { useOverlayLookup } from '../../overlays/useOverlayCatalogue.ts';
import { useObsOverlaySizes, useObsProgramSizes } from './obsSources.ts';
import { obsSourceWarning, overlayWarningText, programWarningText, sizeText } from './sourceWarnings.ts';

interface Props {
  demoData: boolean;
  onDemoDataChange: (on: boolean) => void;
  /** Absent where the layout can't be edited. */
  edit?: { editing: boolean; disabled: boolean; onChange: (on: boolean) => void };
}

/** One line over the picture: what it is, what OBS gets, and what can be done with it. */
export function MonitorBar({ demoData, onDemoDataChange, edit }: Props) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  return (
    <div className="pgm-bar">
      <i className="pgm-dot" title={t('control.pgm.dotTitle')} />
      <b title={t('control.pgm.titleHint')}>{t('control.pgm.title')}</b>
      <span className="pgm-res" title={t('control.pgm.resTitle')}>
        {sizeText(config.outputResolution)}
      </span>
      <SourceWarning />
      <span className="pgm-space" />
      <Button
        size="s"
        kind="quiet"
        icon="database"
        className="pgm-demo"
        on={demoData}
        aria-label={t('control.pgm.demoData')}
        title={t(demoData ? 'control.pgm.demoTitleOn' : 'control.pgm.demoTitleOff')}
        onClick={() => onDemoDataChange(!demoData)}
      >
        <span>{t('control.pgm.demoData')}</span>
      </Button>
      {edit && (
        <Button
          size="s"
          kind="quiet"
          icon={edit.editing ? 'check' : 'edit'}
          className="pgm-edit"
          on={edit.editing}
          disabled={edit.disabled}
          aria-label={t(edit.editing ? 'control.pgm.editDone' : 'control.pgm.editLayout')}
          title={t(edit.editing ? 'control.pgm.editTitleOn' : 'control.pgm.editTitleOff')}
          onClick={() => edit.onChange(!edit.editing)}
        >
          {/* It keeps its width, or a double press would reach the key beside it. The list of layers says "Done". */}
          <span>{t('control.pgm.editLayout')}</span>
        </Button>
      )}
    </div>
  );
}

/**
 * The hooks, also those called in the argument list, run before the early return, so their order
 * stays the same whether or not there is a warning.
 */
function SourceWarning() {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const findEntry = useOverlayLookup();
  // A custom graphic brings its own box. For other keys null is passed, and the size has to follow
  // from the key and the configuration.
  const designSizeOf = (key: string) => overlayDesignSize(key, findEntry(key)?.custom?.box ?? null, config);
  const warning = obsSourceWarning(
    useObsProgramSizes(),
    useObsOverlaySizes(),
    designSizeOf,
    config.outputResolution,
  );
  if (!warning) return null;
  const { overlay, size } = warning;
  // Without an overlay in the warning this stays empty and the text about the whole program is
  // taken. With one, the bare key stands in for a missing display name, so the overlay text is
  // still chosen.
  const name = overlay && (overlayDisplayName(overlay, findEntry(overlay)?.label, t) ?? overlay);
  const details = name ? overlayWarningText(t, warning, name) : programWarningText(t, warning);
  return (
    <span className="pgm-warn" title={details} role="status">
      <FilledIcon name="alert-triangle" size={12} />
      <span>{t('control.pgm.srcWarn', { w: size.width, h: size.height })}</span>
    </span>
  );
}
