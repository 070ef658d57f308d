/*
 * Lets the editor pick a picture for the letters, choose how it fits and take it away again. The
 * row's face tells the present fit, or that there is none, even while folded. The fit and the
 * remove button appear once a picture is there. Picking and fitting both go through set, which
 * writes the whole textImage, while removing patches it to undefined.
 */
import { useState } from 'react';
import { type StyleSpec, textImageFits } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { FoldRow } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import type { StyleEdit } from '../../style/styleEdit.ts';
import { PictureChoice } from './PictureChoice.tsx';
import '../appearanceTexts.ts';

/** A picture that shows through the letters. */
export function TextImageControl({ edit: { style, patch } }: { edit: StyleEdit }) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const { textImage } = style;
  // The order of the spreads decides: the change wins over what is set, and that wins over
  // 'cover'. A first picture therefore gets 'cover', and another picture picked later keeps the
  // fit chosen before. The assetId is required so that a textImage can't be written without its
  // picture.
  const set = (change: Partial<NonNullable<StyleSpec['textImage']>> & { readonly assetId: string }) =>
    patch({ textImage: { fit: 'cover', ...textImage, ...change } });
  const label = t('control.builder.visual.textImage');
  return (
    <FoldRow
      label={label}
      face={t(textImage ? `control.builder.visual.fit.${textImage.fit}` : 'control.builder.style.slotNone')}
      open={isOpen}
      onToggle={setOpen}
    >
      <p className="sty-note">{t('control.builder.visual.textImage.help')}</p>
      <PictureChoice
        label={label}
        value={textImage?.assetId}
        place="textImage"
        onPick={(assetId) => set({ assetId })}
      />
      {textImage && (
        <>
          <Line label={t('control.builder.visual.fit')} size="s">
            <Select
              value={textImage.fit}
              options={textImageFits.map((value) => ({
                value,
                label: t(`control.builder.visual.fit.${value}`),
              }))}
              onChange={(fit) => set({ ...textImage, fit })}
            />
          </Line>
          <Button size="s" icon="trash" onClick={() => patch({ textImage: undefined })}>
            {t('control.builder.visual.removeImage')}
          </Button>
        </>
      )}
    </FoldRow>
  );
}
