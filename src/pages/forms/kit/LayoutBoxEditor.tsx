/*
 * Builds the form section that reads one overlay's layout box from the scene config and writes
 * each change back through `setLayout`. Size and position rows show only for graphics that don't
 * fill the stage, and the width row only where `overlayWidthRange` gives a range. `placeOf`
 * decides which of two figures a position row shows, and `movedBox` turns a typed figure back into
 * the fields to store, so the two have to agree. The reset button compares the box, without its
 * hidden flag, to the fallback place.
 */
import equal from 'fast-deep-equal';
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import { type LayoutBox, layout, scaleLimits } from '#common/domain/scene/layout.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { overlayWidthRange } from './overlayWidthRange.ts';
import './kitTexts.ts';
import './form.css';

/**
 * Stands in both for an overlay with no stored box and for one with no fallback place. Where both
 * are absent, two empty objects compare as equal and the reset button stays disabled.
 */
const noBox: LayoutBox = {};
/**
 * In px; the furthest that the position rows let a graphic go on each axis.
 */
const stage = { x: 1920, y: 1080 } as const;

/** Where a graphic stands, how large and how clear it is, and the way back. Those that fill the picture can't move. */
export function LayoutBoxEditor({ overlayKey: key }: { overlayKey: string }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const box = useSceneValue((config) => config.layout[key]) ?? noBox;
  const roadStyle = useSceneValue((config) => config.leaderboard.roadStyle);
  const themeId = useOverlayThemeId(key);
  const range = overlayWidthRange(key, themeId, roadStyle);
  const entry = findOverlay(key);
  // A key that the lookup doesn't find counts as movable.
  const canMove = !entry || !isFullStage(entry);
  // Passes on only the fields that change. The size row reads `scaleX` before `scale`, so it sends
  // `scaleX` and `scaleY` as undefined along with a new `scale`; an old `scaleX` would otherwise
  // go on being shown.
  const set = (part: LayoutBox) => setters.setLayout(key, part);
  // The way back says nothing of whether viewers see it.
  const { hidden = false, ...ownPlace } = box;
  const usualPlace = layout.fallback[key] ?? noBox;

  // Stored as a share from 0 to 1 and shown in percent; a missing field counts as 1, so as 100%.
  // Rounding hides float remainders: 0.29 * 100 gives 28.999999999999996 and shows as 29.
  const opacity = (name: 'background' | 'text' | 'header' | 'opacity', field: keyof typeof opacityFields) => (
    <Line
      label={t(`control.layout.${name}`)}
      value={Math.round((box[field] ?? 1) * 100)}
      min={0}
      max={100}
      step={5}
      unit="%"
      onCommit={(percent) => set({ [field]: percent / 100 })}
    />
  );
  // A known place runs from 0 to the stage's edge. A mere shift can go either way, so x then runs
  // from -1920 to 1920, and the label says that it is a shift.
  const place = (axis: 'x' | 'y') => {
    const { value, isOnStage } = placeOf(box, axis);
    return (
      <Line
        label={t(`control.layout.${isOnStage ? axis : movedLabels[axis]}`)}
        value={Math.round(value)}
        min={isOnStage ? 0 : -stage[axis]}
        max={stage[axis]}
        step={10}
        unit="px"
        onCommit={(to) => set(movedBox(box, axis, to))}
      />
    );
  };
  return (
    <div className="form-group">
      <h3 className="form-head">{t('control.layout.head')}</h3>
      {canMove && (
        <Line
          label={t('control.layout.size')}
          value={Math.round((box.scaleX ?? box.scale ?? 1) * 100)}
          min={scaleLimits.min * 100}
          max={scaleLimits.max * 100}
          step={5}
          unit="%"
          onCommit={(percent) => set({ scale: percent / 100, scaleX: undefined, scaleY: undefined })}
        />
      )}
      {range && (
        <Line
          label={t('control.layout.width')}
          value={clamp(box.w ?? range.usual, range.min, range.max)}
          min={range.min}
          max={range.max}
          step={10}
          unit="px"
          onCommit={(w) => set({ w })}
        />
      )}
      {opacity('opacity', 'opacity')}
      {hasGround(key, themeId) && opacity('background', 'bgOpacity')}
      {opacity('text', 'fgOpacity')}
      {opacity('header', 'headerOpacity')}
      {canMove && place('x')}
      {canMove && place('y')}
      {canMove && <p className="form-note">{t('control.layout.xyHint')}</p>}
      <div className="ui-line">
        <Check checked={hidden} onChange={(on) => set({ hidden: on || undefined })}>
          {t('control.layout.hide')}
        </Check>
        <Button
          kind="quiet"
          icon="arrow-back-up"
          title={t('control.layout.resetTitle')}
          disabled={equal(ownPlace, usualPlace)}
          onClick={() => setters.resetLayoutBox(key)}
        >
          {t('control.layout.returnToDefault')}
        </Button>
      </div>
    </div>
  );
}

/**
 * Only the keys count, as the type of the fields that `opacity` may set; the zeros are never read.
 */
const opacityFields = { opacity: 0, bgOpacity: 0, fgOpacity: 0, headerOpacity: 0 };
const movedLabels = { x: 'movedX', y: 'movedY' } as const;

/** Where a flag or a head fills the graphic, there is no ground behind the text that could fade alone. */
function hasGround(key: string, themeId: string): boolean {
  if (key === 'flag-banner') return themeId === 'ferro-signal';
  return key !== 'flag-board' && key !== 'corner-bug';
}

/** Its place on the stage is known once it was dragged there; until then only how far it was moved. */
function placeOf(box: LayoutBox, axis: 'x' | 'y'): { value: number; isOnStage: boolean } {
  // Reads `ax` or `ay`. The test is for undefined, so a graphic dragged to 0 still counts as
  // placed on the stage.
  const onStage = box[`a${axis}`];
  return onStage === undefined
    ? { value: box[axis] ?? 0, isOnStage: false }
    : { value: onStage, isOnStage: true };
}

/** `to` is what `placeOf` shows; the other figure goes along. */
export function movedBox(box: LayoutBox, axis: 'x' | 'y', to: number): LayoutBox {
  const { value, isOnStage } = placeOf(box, axis);
  // Without a known place the typed figure is the shift itself, and no place is made up for it.
  if (!isOnStage) return { [axis]: to };
  // Shifts the offset by as much as the place changes, so that both describe the same spot: from x
  // 10 and ax 110 to 200 gives x 10 + 200 - 110 = 100 and ax 200.
  return { [axis]: (box[axis] ?? 0) + to - value, [`a${axis}`]: to };
}

/**
 * Takes the label out to show it as text, and hands it to the field again as the field's own
 * label.
 */
function Line({ label, ...field }: Parameters<typeof NumberField>[0]) {
  return (
    <div className="ui-line">
      <span>{label}</span>
      <NumberField label={label} {...field} />
    </div>
  );
}
