/*
 * Sets the mask of the selected elements, either one of the shapes or a picture whose content
 * decides what is seen. `ShapeChoice` offers both ways; a picture then adds `PictureChoice` and
 * the rows for mode and fit. Changes go through `patchElements` to the builder, and what is shown
 * is read back from the `mask` of the element passed in. Only the wish for a picture that has not
 * been picked yet is local state.
 */
import { useState } from 'react';
import { type GraphicElement, type ImageMask, imageMaskFits } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { RecordRows } from '../../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../../forms/kit/rows.ts';
import { patchElements } from '../../doc/elements.ts';
import { typeInfo } from '../../doc/typeInfo.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { PictureChoice } from '../effects/PictureChoice.tsx';
import { ShapeChoice } from './ShapeChoice.tsx';
import '../appearanceTexts.ts';

/** Lists and built-in graphics draw themselves. */
export const canBeMasked = ({ type }: GraphicElement): boolean =>
  type !== 'repeater' && type !== 'ticker' && !typeInfo(type).fitsItself;

/**
 * Each row reads its value from the mask, with a default for what is absent, and reports a partial
 * change. `MaskControl` merges that into the whole mask.
 */
const rows: readonly RecordRow<ImageMask, (mask: Partial<ImageMask>) => void>[] = [
  {
    kind: 'select',
    labelKey: 'control.builder.visual.maskBy',
    options: ['alpha', 'luminance'].map((value) => ({
      value,
      labelKey: `control.builder.visual.maskBy.${value}`,
    })),
    get: ({ mode = 'alpha' }) => mode,
    // `alpha` is the default and is stored by leaving `mode` out; only `luminance` is written.
    set: (mode, change) => change({ mode: mode === 'luminance' ? mode : undefined }),
  },
  {
    kind: 'select',
    labelKey: 'control.builder.visual.fit',
    options: imageMaskFits.map((value) => ({ value, labelKey: `control.builder.visual.fit.${value}` })),
    get: ({ fit = 'cover' }) => fit,
    // Narrows the plain string of the select to one of the known fits.
    set: (fit, change) => change({ fit: imageMaskFits.find((one) => one === fit) }),
  },
];

/** Shows only a part of the element: within a shape, or where a picture has something. */
export function MaskControl({ element: { mask } }: { element: GraphicElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  // A picture mask can't be stored before an asset is known. This remembers the choice in the
  // meantime, so the pictures are offered although the element has no mask yet.
  const [wantsPicture, setWantsPicture] = useState(false);
  const set = (next: GraphicElement['mask'], mark?: string) =>
    void builder.change(patchElements({ mask: next }), mark);
  const picture = mask?.kind === 'image' ? mask : undefined;
  // The local wish counts only while there is no mask, so a shape that arrives by another way,
  // such as undo, wins over it.
  const isPicture = picture !== undefined || (wantsPicture && !mask);
  const label = t('control.builder.style.mask');
  return (
    <>
      <ShapeChoice
        label={label}
        shape={mask?.kind === 'image' ? undefined : mask}
        onChange={(shape, mark) => {
          setWantsPicture(false);
          set(shape, mark);
        }}
        picture={{
          isChosen: isPicture,
          choose: () => {
            setWantsPicture(true);
            // An existing shape has to go, since `isPicture` would stay false beside it. Picking a
            // picture afterwards starts with the fit `cover`, while replacing one keeps its fit
            // and mode.
            set(undefined);
          },
        }}
      />
      {isPicture && (
        <PictureChoice
          label={label}
          value={picture?.assetId}
          place="mask"
          onPick={(assetId) => set({ fit: 'cover', ...picture, kind: 'image', assetId })}
        />
      )}
      {picture && (
        <RecordRows
          rows={rows}
          record={picture}
          to={(change) => {
            // Spreading a change with `mode: undefined` would leave that key in the record. Taking
            // `mode` out and adding it back only when it has a value keeps it out of the stored
            // mask.
            const { mode, ...next } = { ...picture, ...change };
            set({ ...next, ...(mode && { mode }) });
          }}
        />
      )}
    </>
  );
}
