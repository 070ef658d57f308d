/*
 * Turns one layer of the list into a row of buttons. The row holds no state: it derives classes,
 * hints and the lamp from the layer, and a press hands that same layer to one of the actions.
 * Whether the layer is on air, or could at least be previewed, decides which buttons work. A deep
 * comparison of the props spares rows that haven't changed.
 */
import equal from 'fast-deep-equal';
import { memo } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { FilledIcon, Icon } from '../../../core/ui/Icon.tsx';
import { Lamp, type LampState } from '../../../core/ui/Lamp.tsx';
import { UnhideButton } from '../../availability/UnhideButton.tsx';
import type { Layer } from './layerList.ts';

/** What its four controls do; the same object as long as the list stands. */
export interface LayerActions {
  /**
   * Each action gets the layer as it was last drawn, so it can tell from its fields which way to
   * switch.
   */
  toggleAir: (layer: Layer) => void;
  toggleShown: (layer: Layer) => void;
  select: (layer: Layer) => void;
  toggleKeepUp: (layer: Layer) => void;
}

interface Props {
  layer: Layer;
  /**
   * The deep comparison takes functions as equal only if they are the same ones. New functions
   * with each render would draw all rows again.
   */
  actions: LayerActions;
}

/**
 * One overlay: on air or not, seen in the monitor or not, its name, and whether takeovers leave it up. Drawn again only
 * when something about it changes: while an overlay is dragged, the configuration changes with every move.
 */
export const LayerRow = memo(Row, equal);

function Row({ layer, actions }: Props) {
  const t = useTranslate();
  const { key, label, group, onAir, hiddenOnAir, forceable, shown, active, keptUp } = layer;
  // Off air, but the monitor can be made to show it. Never true together with `onAir`.
  const canPreview = forceable && !onAir;
  // With neither, the eye and the name are disabled. The air button still works, and so does the
  // keep-up button where there is one.
  const isUsable = onAir || canPreview;
  // False entries are filtered out below. An overlay off air that is being previewed gets `off`,
  // `can-preview` and `previewing` together.
  const marks = [
    'pll-row ui-row',
    active && 'sel active',
    !onAir && 'off',
    canPreview && 'can-preview',
    canPreview && shown && 'previewing',
    onAir && hiddenOnAir && 'lh',
  ];
  const airHint = onAir
    ? t(hiddenOnAir ? 'control.layoutHidden.title' : 'control.preview.layers.row.onAirHint', { label })
    : t('control.preview.layers.row.offAirHint', { label });
  // `shown` is asked first, because a press then hides the overlay whether it is on air or only
  // previewed.
  const eyeHint = shown
    ? t('control.preview.layers.row.hide')
    : t(canPreview ? 'control.preview.layers.row.showOffAir' : 'control.preview.layers.row.show', { label });
  const nameHint = onAir
    ? t('control.preview.layers.row.select', { label })
    : t(canPreview ? 'control.preview.layers.row.selectOffAir' : 'control.preview.layers.row.disabled', {
        label,
      });
  // Not used for the group `takeovers`, whose rows have no such button.
  const keepHint = t(keptUp ? 'control.preview.layers.row.keptUp' : 'control.preview.layers.row.keepUp', {
    label,
  });
  return (
    <li className={marks.filter(Boolean).join(' ')} data-overlay-key={key}>
      <button
        type="button"
        className="pll-air"
        data-col="air"
        aria-pressed={onAir}
        aria-label={airHint}
        title={airHint}
        onClick={() => actions.toggleAir(layer)}
      >
        <Lamp state={lampOf(layer)} />
      </button>
      <button
        type="button"
        className="pll-tool"
        data-col="eye"
        aria-pressed={shown}
        aria-label={eyeHint}
        title={eyeHint}
        disabled={!isUsable}
        onClick={() => actions.toggleShown(layer)}
      >
        <Icon name={shown && isUsable ? 'eye' : 'eye-off'} />
      </button>
      <button
        type="button"
        className="pll-name"
        data-col="name"
        aria-current={active || undefined}
        title={nameHint}
        disabled={!isUsable}
        onClick={() => actions.select(layer)}
      >
        <span className="ui-row-text">{label}</span>
        {hiddenOnAir && onAir && (
          <span title={t('control.layoutHidden.title', { label })}>
            <Badge>{t('control.preview.layers.row.hiddenOnAir')}</Badge>
          </span>
        )}
        {canPreview && (
          <span title={t('control.preview.layers.row.sampleHint')}>
            <Badge>{t('control.preview.layers.row.fx')}</Badge>
          </span>
        )}
      </button>
      {onAir && hiddenOnAir && <UnhideButton overlayKey={key} label={label} />}
      {group !== 'takeovers' && (
        <button
          type="button"
          className={`pll-tool pll-keep ${keptUp ? 'on' : ''}`}
          data-col="keep"
          aria-pressed={keptUp}
          aria-label={keepHint}
          title={keepHint}
          onClick={() => actions.toggleKeepUp(layer)}
        >
          {keptUp ? <FilledIcon name="pinned" /> : <Icon name="pinned" />}
        </button>
      )}
    </li>
  );
}

function lampOf({ onAir, seen, hiddenOnAir, forceable, shown }: Layer): LampState {
  // Off air the lamp tells only of a preview: `next` needs both flags, so a `shown` left on a
  // layer that can't be forced stays `off`.
  if (!onAir) return forceable && shown ? 'next' : 'off';
  // Being seen outranks the hidden flag. An overlay on air that is hidden but still seen gives
  // `air`; unseen it gives `hidden`, and unseen without the flag `ready`.
  if (seen) return 'air';
  return hiddenOnAir ? 'hidden' : 'ready';
}
