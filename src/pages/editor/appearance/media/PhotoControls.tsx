// What can be set about photos of drivers, and about cameras too: each control is about the selected element.
import { elementDefaults } from '#common/document/format/defaults.ts';
import { type DriverPhotoElement, photoFallbacks } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { EffectSlider } from '../../style/EffectSlider.tsx';
import { ShapeChoice } from '../cut/ShapeChoice.tsx';
import { EffectColour } from '../effects/EffectColour.tsx';
import { useMedia } from './useMedia.ts';
import '../appearanceTexts.ts';

/** The shape of a photo or a camera. */
export function MediaShape() {
  const t = useTranslate();
  const media = useMedia('driverPhoto', 'cameraFrame');
  return (
    media && (
      <ShapeChoice
        label={t('control.studio.media.shape')}
        shape={media.element.shape}
        onChange={(shape, mark) => media.change({ shape }, mark)}
      />
    )
  );
}

/**
 * The usual end of the slider and not a limit on what is saved: a ring that is already 32 wide
 * stretches the slider to 32, so its handle still fits.
 */
const widestRing = 20;

/** A ring along the edge of that shape. */
export function MediaRing() {
  const t = useTranslate();
  const media = useMedia('driverPhoto', 'cameraFrame');
  if (!media) return null;
  const { ring } = media.element;
  // Without a ring the slider stands at 0 and the accent colour is ready for the first one.
  const { width = 0, color = { token: 'accent' } } = ring ?? {};
  // A width of 0 takes away the whole ring, colour included; once that is saved, a ring drawn up
  // again starts with the accent colour. Trying out has to tell null from 0: null ends the
  // preview, whereas 0 previews the element without a ring.
  const withRing = (next: number) => ({ ring: next > 0 ? { width: next, color } : undefined });
  return (
    <>
      <EffectSlider
        label={t('control.studio.media.ringWidth')}
        value={width}
        min={0}
        max={Math.max(widestRing, width)}
        step={1}
        unit="px"
        onCommit={(next) => media.change(withRing(next), 'ringWidth')}
        onTry={(next) => media.tryOut(next === null ? null : withRing(next))}
      />
      {ring && (
        <EffectColour
          live={false}
          label={t('control.studio.media.ringColour')}
          value={color}
          onChange={(next) => media.change({ ring: { width, color: next } }, 'ringColour')}
          onTry={(next) => media.tryOut(next && { ring: { width, color: next } })}
        />
      )}
    </>
  );
}

type Treatment = NonNullable<DriverPhotoElement['treatment']>;
/**
 * 'none' is a choice of the list and not a kind that is saved: it stands for a missing treatment.
 */
const treatments = ['none', 'duotone', 'tint'] as const;

/** Whoever changes the kind keeps the colour that stands for the photo. */
function treatmentOf(kind: (typeof treatments)[number], now: Treatment | undefined): Treatment | undefined {
  // Choosing the present kind again returns the same treatment, so its colours and amount are not
  // reset. 'none' gives undefined, which clears it.
  if (kind === 'none' || kind === now?.kind) return kind === 'none' ? undefined : now;
  // A duotone hands on its light colour and a tint its one colour; without either it is the
  // accent.
  const color: ColourValue = (now?.kind === 'duotone' ? now.light : now?.color) ?? { token: 'accent' };
  // A duotone with a red light becomes a red tint at 0.5, and turning that back gives red as the
  // light again. The dark colour and the amount are not carried over: they start at the panel
  // colour and at one half each time the kind changes.
  return kind === 'tint' ? { kind, color, amount: 0.5 } : { kind, dark: { token: 'panel' }, light: color };
}

/** A photo in two colours of the broadcast, or with a breath of one. */
export function PhotoColours() {
  const t = useTranslate();
  const media = useMedia('driverPhoto');
  if (!media) return null;
  const { treatment } = media.element;
  // Draws one colour of the treatment. A change replaces the treatment as a whole, so withColour
  // has to return all of it with just that colour exchanged. The label's key is also the mark,
  // which keeps changes to the dark and the light colour apart as separate steps.
  const colour = (labelKey: string, value: ColourValue, withColour: (colour: ColourValue) => Treatment) => (
    <EffectColour
      live={false}
      label={t(labelKey)}
      value={value}
      onChange={(next) => media.change({ treatment: withColour(next) }, labelKey)}
      onTry={(next) => media.tryOut(next && { treatment: withColour(next) })}
    />
  );
  // The amount of a tint is saved as a fraction and shown in percent: 0.5 stands at 50, and 35 is
  // saved as 0.35. Rounding is needed for display because a product such as 0.29 * 100 comes out
  // slightly below 29.
  return (
    <>
      <Line label={t('control.studio.media.photoColour')} size="s">
        <Select
          value={treatment?.kind ?? 'none'}
          options={treatments.map((value) => ({
            value,
            label: t(`control.studio.media.treatment.${value}`),
          }))}
          onChange={(kind) => media.change({ treatment: treatmentOf(kind, treatment) })}
        />
      </Line>
      {treatment?.kind === 'duotone' && (
        <>
          {colour('control.studio.media.duotoneDark', treatment.dark, (dark) => ({ ...treatment, dark }))}
          {colour('control.studio.media.duotoneLight', treatment.light, (light) => ({ ...treatment, light }))}
        </>
      )}
      {treatment?.kind === 'tint' && (
        <>
          {colour('control.studio.media.tintColour', treatment.color, (color) => ({ ...treatment, color }))}
          <EffectSlider
            label={t('control.studio.media.tintAmount')}
            value={Math.round(treatment.amount * 100)}
            min={0}
            max={100}
            step={5}
            unit="%"
            onCommit={(percent) =>
              media.change({ treatment: { ...treatment, amount: percent / 100 } }, 'tintAmount')
            }
            onTry={(percent) =>
              media.tryOut(percent === null ? null : { treatment: { ...treatment, amount: percent / 100 } })
            }
          />
        </>
      )}
    </>
  );
}

/**
 * Full keys for the two sides, looked up by the same 'x' and 'y' that name the fields of the
 * focus.
 */
const focusKeys = { x: 'control.studio.media.focusX', y: 'control.studio.media.focusY' } as const;

/** Which point of the photo stays in sight when its shape cuts it. */
export function PhotoFocus() {
  const t = useTranslate();
  const media = useMedia('driverPhoto');
  if (!media) return null;
  const { focus } = media.element;
  // Both sides are always written together, even though each slider moves one: with x 30 and y 50,
  // moving x to 40 saves x 40 and y 50. The saved focus is kept apart from this value because the
  // button below depends on it: it is disabled while none is saved, and otherwise sets the focus
  // to undefined so that the default applies again.
  const now = focus ?? elementDefaults.driverPhoto.focus;
  return (
    <>
      {(['x', 'y'] as const).map((side) => (
        <EffectSlider
          key={side}
          label={t(focusKeys[side])}
          tip={t('control.studio.media.focusHint')}
          value={now[side]}
          min={0}
          max={100}
          step={1}
          unit="%"
          onCommit={(percent) => media.change({ focus: { ...now, [side]: percent } }, `focus.${side}`)}
          onTry={(percent) => media.tryOut(percent === null ? null : { focus: { ...now, [side]: percent } })}
        />
      ))}
      <Button size="s" disabled={!focus} onClick={() => media.change({ focus: undefined })}>
        {t('control.studio.media.focusCentre')}
      </Button>
    </>
  );
}

/** What stands in for a photo that is missing. */
export function PhotoFallback() {
  const t = useTranslate();
  const media = useMedia('driverPhoto');
  if (!media) return null;
  // A photo without a fallback of its own shows the default one, which is not written until
  // somebody chooses.
  return (
    <Line label={t('control.studio.media.photoFallback')} size="s">
      <Select
        value={media.element.fallback ?? elementDefaults.driverPhoto.fallback}
        options={photoFallbacks.map((value) => ({
          value,
          label: t(`control.studio.media.photoFallback.${value}`),
        }))}
        onChange={(fallback) => media.change({ fallback })}
      />
    </Line>
  );
}
