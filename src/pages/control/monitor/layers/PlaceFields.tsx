/*
 * Shows and edits the placement of one layer: offset, width and height, opacity and background
 * opacity. The values are read from `config.layout` on each render and a commit goes straight back
 * through the scene setters, so no copy of them is kept here. Sizes and opacities are stored as
 * factors, where 1 is full, and shown as whole percents. Whether width and height change together
 * is decided by the shared edit state, not by the scene config.
 */
import { scaleLimits } from '#common/domain/scene/layout.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import type { MonitorEdit } from '../monitorEdit.ts';

interface Props {
  edit: MonitorEdit;
  /**
   * Index into `config.layout`. React keeps a prop named `key` for itself, so it is passed under
   * this name and renamed inside.
   */
  layerKey: string;
  /** Always fills the picture: only its opacity can change. */
  pinned: boolean;
}

export function PlaceFields({ edit, layerKey: key, pinned }: Props) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const box = config.layout[key] ?? {};
  // Each axis falls back to the common `scale`: a box of { scale: 0.5, scaleX: 0.8 } reads as 80 %
  // wide and 50 % high. A layer without a box reads as unmoved, full size and opaque.
  const { x = 0, y = 0, scale = 1, scaleX = scale, scaleY = scale, opacity = 1, bgOpacity = 1 } = box;
  const isLocked = edit.aspectLocked;

  /** The place on the stage goes along with the offset that moves it. */
  function moveTo(axis: 'x' | 'y', to: number) {
    const anchor = axis === 'x' ? ('ax' as const) : ('ay' as const);
    const before = box[anchor];
    // The anchor shifts by the same distance as the offset: with x 10 and ax 100, moving to 25
    // gives ax 115. A box without an anchor gets none, while an anchor of 0 still counts as one.
    const moved = before === undefined ? {} : { [anchor]: before + to - (box[axis] ?? 0) };
    setters.setLayout(key, { [axis]: to, ...moved });
  }
  function resize(axis: 'scaleX' | 'scaleY', percent: number) {
    const factor = percent / 100;
    // Locked, one factor goes to `scale` and both axes are cleared, because a leftover `scaleX`
    // would win over it. A layer of 80 × 50 percent whose height is set to 60 becomes 60 × 60.
    // Unlocked, both axes are written, so the untouched one keeps its shown value even if it came
    // from `scale`.
    setters.setLayout(
      key,
      isLocked ? { scale: factor, scaleX: undefined, scaleY: undefined } : { scaleX, scaleY, [axis]: factor },
    );
  }
  // A function that returns the element, not a component: a component declared in here would be a
  // new type on each render, and React would mount the field again and lose what is being typed.
  const sizeField = (axis: 'scaleX' | 'scaleY', value: number, mark: string, label: string) => (
    <NumberField
      plain
      size="s"
      mark={mark}
      unit="%"
      label={label}
      value={Math.round(value * 100)}
      min={scaleLimits.min * 100}
      max={scaleLimits.max * 100}
      onCommit={(percent) => resize(axis, percent)}
    />
  );

  return (
    <fieldset disabled={config.layoutLocked} className="pli-place">
      {pinned ? (
        <p className="pli-note">{t('control.preview.inspect.pinned')}</p>
      ) : (
        <div className="pli-grid">
          <NumberField
            plain
            size="s"
            mark="X"
            label={t('control.preview.inspect.x')}
            value={Math.round(x)}
            onCommit={(to) => moveTo('x', to)}
          />
          <NumberField
            plain
            size="s"
            mark="Y"
            label={t('control.preview.inspect.y')}
            value={Math.round(y)}
            onCommit={(to) => moveTo('y', to)}
          />
          <Button
            size="s"
            icon="arrow-back-up"
            label={t('control.preview.inspect.reset')}
            onClick={() => setters.resetLayoutBox(key)}
          />
          {sizeField('scaleX', scaleX, 'W', t('control.preview.inspect.width'))}
          {sizeField('scaleY', scaleY, 'H', t('control.preview.inspect.height'))}
          <Button
            size="s"
            icon={isLocked ? 'lock' : 'lock-open'}
            on={isLocked}
            label={t('control.preview.inspect.keepShape')}
            onClick={() => edit.setAspectLocked(!isLocked)}
          />
        </div>
      )}
      <div className="pli-row">
        <span>{t('control.preview.inspect.opacity')}</span>
        <Slider
          label={t('control.preview.inspect.opacity')}
          value={Math.round(opacity * 100)}
          min={0}
          max={100}
          format={percentText}
          onCommit={(percent) => setters.setLayout(key, { opacity: percent / 100 })}
        />
      </div>
      <div className="pli-row">
        <span>{t('control.preview.inspect.background')}</span>
        <Slider
          label={t('control.preview.inspect.background')}
          value={Math.round(bgOpacity * 100)}
          min={0}
          max={100}
          format={percentText}
          onCommit={(percent) => setters.setLayout(key, { bgOpacity: percent / 100 })}
        />
      </div>
    </fieldset>
  );
}

function percentText(value: number): string {
  // The escape is a narrow no-break space, which keeps the number and its sign on one line.
  return `${value}\u202f%`;
}
