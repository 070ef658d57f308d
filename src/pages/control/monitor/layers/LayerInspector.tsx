/*
 * Shows the settings of one overlay: its place, whether it is visible, and its transition. The key
 * leads to the label, the place fields and the stored values. Changes to visibility and transition
 * go straight to the scene configuration through its setters, and the fields show the new value
 * when the configuration returns. A transition is either the overlay's own or the common default,
 * and the duration and direction rows appear only for its own.
 */
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayTransition } from '#common/domain/scene/scalars.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { useOverlayLookup } from '../../../overlays/useOverlayCatalogue.ts';
import type { MonitorEdit } from '../monitorEdit.ts';
import { PlaceFields } from './PlaceFields.tsx';
import './layers.css';
import '../monitorTexts.ts';

interface Props {
  edit: MonitorEdit;
  layerKey: string;
}

/** Where the chosen overlay stands, and how it comes and goes. */
export function LayerInspector({ edit, layerKey: key }: Props) {
  const t = useTranslate();
  const findEntry = useOverlayLookup();
  const label = overlayDisplayName(key, findEntry(key)?.label, t) ?? key;
  return (
    <section className="pli" aria-label={label}>
      <h4>{label}</h4>
      <PlaceFields edit={edit} layerKey={key} pinned={isPinned(key)} />
      <AirFields key={key} layerKey={key} />
    </section>
  );
}

function isPinned(key: string): boolean {
  // A key that isn't found gives undefined, so it counts as not pinned.
  return findOverlay(key)?.suite === 'takeover';
}

/**
 * The record type demands a label for each mode, and the menu is built from these keys: a new mode
 * has to be added here, and the order here is the order in the menu.
 */
const transitionLabels: Readonly<Record<OverlayTransition['mode'], string>> = {
  cut: 'Cut',
  fade: 'Fade',
  slide: 'Slide',
  wipe: 'Wipe',
  scale: 'Scale',
  blur: 'Blur',
  flip: 'Flip',
};
const transitionModes = Object.keys(transitionLabels) as OverlayTransition['mode'][];

/**
 * Mounted under the overlay's key, so half-typed input isn't carried over to the next overlay that
 * is chosen.
 */
function AirFields({ layerKey: key }: { layerKey: string }) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const own = config.overlayTransitions[key];
  // What a first change starts from while the overlay has no transition of its own.
  const shown = own ?? config.defaultTransition;
  // Stores a whole transition, not just the patch. With a default of fade over 300 ms, choosing
  // "Slide" stores slide with 300 ms and the default's edge; later changes to the default no
  // longer reach this overlay.
  const set = (patch: Partial<OverlayTransition>) =>
    setters.setOverlayTransition(key, { ...shown, ...patch });
  const edges = {
    left: t('control.preview.inspect.left'),
    right: t('control.preview.inspect.right'),
    top: t('control.preview.inspect.top'),
    bottom: t('control.preview.inspect.bottom'),
  };
  // Visible is stored as an undefined `hidden`, not as false. "default" exists in the menu alone:
  // choosing it removes the overlay's own transition with null. The duration row is left out for a
  // cut, and the edge row appears for slide and wipe only.
  return (
    <div className="pli-rows">
      <div className="pli-row">
        <span>{t('control.preview.inspect.visible')}</span>
        <Toggle
          label={t('control.preview.inspect.visible')}
          on={!config.layout[key]?.hidden}
          onChange={(visible) => setters.setLayout(key, { hidden: visible ? undefined : true })}
        />
      </div>
      <div className="pli-row">
        <span>{t('control.preview.inspect.transition')}</span>
        <Select
          size="s"
          label={t('control.preview.inspect.transition')}
          value={own?.mode ?? 'default'}
          options={[
            {
              value: 'default',
              label: t('control.preview.inspect.asAll', {
                mode: transitionLabels[config.defaultTransition.mode],
              }),
            },
            ...transitionModes.map((mode) => ({ value: mode, label: transitionLabels[mode] })),
          ]}
          onChange={(mode) =>
            mode === 'default'
              ? setters.setOverlayTransition(key, null)
              : set({ mode: mode as OverlayTransition['mode'] })
          }
        />
      </div>
      {own && own.mode !== 'cut' && (
        <div className="pli-row">
          <span>{t('control.preview.inspect.duration')}</span>
          <NumberField
            plain
            size="s"
            label={t('control.preview.inspect.duration')}
            value={own.ms}
            min={50}
            max={5000}
            step={50}
            unit="ms"
            onCommit={(ms) => set({ ms })}
          />
        </div>
      )}
      {own && (own.mode === 'slide' || own.mode === 'wipe') && (
        <div className="pli-row">
          <span>{t('control.preview.inspect.from')}</span>
          <Select
            size="s"
            label={t('control.preview.inspect.from')}
            value={own.from}
            options={(['left', 'right', 'top', 'bottom'] as const).map((value) => ({
              value,
              label: edges[value],
            }))}
            onChange={(from) => set({ from })}
          />
        </div>
      )}
    </div>
  );
}
