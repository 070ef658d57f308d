/*
 * Edits the list of box shadows, each in a row that folds, and the frosted glass behind a box. The
 * style is the only source of both: each change builds a new list or value and goes out through
 * `patch`, or through `tryOut` while a colour or blur is only being tried. The component itself
 * remembers just which shadow is unfolded. Notes appear when the list is full and when too many
 * elements are frosted.
 */
import { useState } from 'react';
import { styleLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow } from '../../core/ui/PanelSection.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import { ColourControl } from './ColourControl.tsx';
import { boxShadowRows } from './shadowRows.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

/**
 * The list without its undefined; `Shadows[number]` is a single shadow.
 */
type Shadows = NonNullable<StyleSpec['boxShadow']>;

/**
 * Each added shadow starts as this very object, so later changes have to copy it, as `changed`
 * does. Changing it in place would alter every shadow added from it.
 */
const usualShadow: Shadows[number] = { x: 0, y: 4, blur: 12, spread: -2, color: { raw: 'rgba(0,0,0,0.5)' } };
/**
 * Turning the glass off drops the blur altogether, so turning it on again starts from 12, whatever
 * it was before.
 */
const USUAL_BLUR = 12;
/** From so many frosted elements on a graphic becomes heavy for the machine that draws it. */
const HEAVY = 2;

interface Props {
  edit: StyleEdit;
  /** How many elements of the graphic are frosted. */
  backdropCount: number;
}

/** Shadows of a box, and frosted glass. */
export function BoxEffects({ edit: { style, patch, tryOut }, backdropCount }: Props) {
  const t = useTranslate();
  // A missing list reads as an empty one. The blur gets no default, because undefined means off,
  // while even 0 counts as on.
  const { boxShadow: shadows = [], backdropBlur } = style;
  // The index of the one unfolded shadow, or null. It is a position and not an identity, so
  // removing a shadow has to reset it.
  const [open, setOpen] = useState<number | null>(null);
  // An empty list is stored as undefined, so removing the last shadow clears the field.
  const withShadows = (next: Shadows) => ({ boxShadow: next.length > 0 ? next : undefined });
  // Gives the patch for one changed shadow and leaves the others as they are: `changed(1, { blur:
  // 20 })` copies the second with blur 20. It stores nothing, so trying and choosing can share it.
  const changed = (index: number, change: Partial<Shadows[number]>) =>
    withShadows(shadows.map((shadow, at) => (at === index ? { ...shadow, ...change } : shadow)));
  const most = styleLimits.shadows;
  return (
    <>
      {shadows.map((shadow, index) => (
        <FoldRow
          key={index}
          label={`${t('control.builder.style.boxShadow')} ${index + 1}`}
          face={`${shadow.x} · ${shadow.y} · ${shadow.blur}`}
          open={open === index}
          onToggle={(isOpen) => setOpen(isOpen ? index : null)}
        >
          <RecordRows
            rows={boxShadowRows}
            record={shadow}
            to={(change, mark) => patch(changed(index, change), `shadow${index}${mark}`)}
          />
          <Line label={t('control.builder.style.shadowColour')} size="s">
            <ColourControl
              value={shadow.color}
              onChange={(color) => patch(changed(index, { color }), `shadow${index}`)}
              onTry={tryOut && ((color) => tryOut(color && changed(index, { color })))}
            />
          </Line>
          <div className="sty-bar">
            <Check
              checked={shadow.inset === true}
              onChange={(on) => {
                // `changed` can only add or overwrite fields. Taking `inset` out first means an
                // outer shadow has no such field at all, rather than one that is false.
                const { inset: _, ...outside } = shadow;
                const next = on ? { ...outside, inset: true } : outside;
                patch(withShadows(shadows.map((one, at) => (at === index ? next : one))));
              }}
            >
              {t('control.builder.style.inset')}
            </Check>
            <Button
              kind="quiet"
              size="s"
              icon="trash"
              onClick={() => {
                // Without this the next shadow would move into the freed index and stand open:
                // after removing 0 of two, the second becomes 0.
                setOpen(null);
                patch(withShadows(shadows.filter((_, at) => at !== index)));
              }}
            >
              {t('control.builder.style.removeShadow')}
            </Button>
          </div>
        </FoldRow>
      ))}
      <div className="sty-bar">
        <Button
          size="s"
          icon="plus"
          disabled={shadows.length >= most}
          onClick={() => {
            patch(withShadows([...shadows, usualShadow]));
            // The old length is the index of the new shadow: with two there already, it opens
            // index 2, labelled 3.
            setOpen(shadows.length);
          }}
        >
          {t('control.builder.style.addShadow')}
        </Button>
      </div>
      {shadows.length >= most && (
        <p className="sty-note">{t('control.builder.style.shadowCap', { max: most })}</p>
      )}
      <Line label={t('control.builder.style.frostedGlass')} size="s">
        <Toggle
          tries
          on={backdropBlur !== undefined}
          onChange={(on) => patch({ backdropBlur: on ? USUAL_BLUR : undefined })}
        />
      </Line>
      {backdropBlur !== undefined && (
        <Line label={t('control.builder.style.blurAmount')} size="s">
          <Slider
            value={backdropBlur}
            min={styleLimits.backdropBlur[0]}
            max={styleLimits.backdropBlur[1]}
            onTry={tryOut && ((blur) => tryOut(blur === null ? null : { backdropBlur: blur }))}
            onCommit={(blur) => patch({ backdropBlur: blur }, 'backdropBlur')}
          />
        </Line>
      )}
      {backdropBlur !== undefined && backdropCount >= HEAVY && (
        <p className="sty-note warn">{t('control.builder.style.backdropBlurWarn')}</p>
      )}
    </>
  );
}
