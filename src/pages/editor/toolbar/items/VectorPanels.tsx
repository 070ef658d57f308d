/*
 * Panels for a selected drawing: its colours, and the dashes and ends of its lines. What they show
 * is worked out from the drawing by vectorColours and vectorLine, and each change hands the
 * element to a helper that returns the changed one. Without a selected drawing both draw nothing.
 */
import { lineCaps } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { vectorDashes, vectorLine, withVectorCap, withVectorDash } from '../../doc/vectorLine.ts';
import { recolourVector, vectorColours } from '../../doc/vectors.ts';
import { ColourControl } from '../../style/ColourControl.tsx';
import { useEdit } from './useEdit.ts';
import './itemTexts.ts';

/** Each colour once; another one takes its place wherever the drawing has it. */
export function VectorColoursPanel() {
  const t = useTranslate();
  const vector = useEdit('vector');
  if (!vector) return null;
  // A colour is replaced by its value, not by its place: the edit looks for the colour this render
  // has seen. While trying out, an empty value goes on to tryOut unwrapped instead of becoming an
  // edit.
  return vectorColours(vector.element).map((colour, index) => (
    // By its place: the panel of a colour stays open while that changes.
    <Line key={`colour ${index}`} label={t('control.studio.vector.colourN', { n: index + 1 })} size="s">
      <ColourControl
        live={false}
        value={colour}
        onChange={(next) => vector.change((element) => recolourVector(element, colour, next))}
        onTry={(next) => vector.tryOut(next && ((element) => recolourVector(element, colour, next)))}
      />
    </Line>
  ));
}

export function VectorLinePanel() {
  const t = useTranslate();
  const vector = useEdit('vector');
  if (!vector) return null;
  // "custom" tells of dashes that fit none of the presets, as when the paths differ. It joins the
  // options just while it is the current value, so that the select can show it. Picking it changes
  // nothing, since there is no pattern to apply.
  const { dash, cap, hasLines } = vectorLine(vector.element);
  return (
    <>
      <Line label={t('control.studio.vector.dash')} size="s">
        <Select
          value={dash}
          options={[...vectorDashes, ...(dash === 'custom' ? (['custom'] as const) : [])].map((value) => ({
            value,
            label: t(`control.studio.vector.dash.${value}`),
          }))}
          onChange={(next) => next !== 'custom' && vector.change((element) => withVectorDash(element, next))}
        />
      </Line>
      <Line label={t('control.studio.vector.cap')} size="s">
        <Select
          value={cap}
          options={lineCaps.map((value) => ({ value, label: t(`control.studio.vector.cap.${value}`) }))}
          onChange={(next) => vector.change((element) => withVectorCap(element, next))}
        />
      </Line>
      {!hasLines && <p className="ui-section-hint">{t('control.studio.vector.noLines')}</p>}
    </>
  );
}
