/*
 * Lays out the panel for the look of the active element: quick styles and materials, fill, edges,
 * text effects and box effects. The sections share one edit from `useStyleEdit`, reading its style
 * and writing through its patches. Importing a picture is the exception: it changes the document
 * through the builder, because the picture and the fill that uses it must both be written. Without
 * an active element nothing is shown.
 */
import { useState } from 'react';
import { styleLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../forms/kit/rows.ts';
import { activeElement, patchStyle } from '../doc/elements.ts';
import { imageBudgetLeft, withPicture } from '../doc/pictures.ts';
import { walkElements } from '../doc/walk.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { checkImageFile } from '../media/checkImageFile.ts';
import { notify } from '../state/notice.ts';
import { BoxEffects } from './BoxEffects.tsx';
import { ClipShapeControl } from './ClipShapeControl.tsx';
import { fillPatch } from './colourValue.ts';
import { FillControl } from './FillControl.tsx';
import { MaterialsRow, QuickStyles, useMaterialName } from './MaterialsRow.tsx';
import { BorderSides, CornerRadii } from './SidesControl.tsx';
import { StyleColour } from './StyleColour.tsx';
import { type StyleEdit, useStyleEdit } from './styleEdit.ts';
import { TextEffects } from './TextEffects.tsx';
import './styleTexts.ts';

/**
 * Builds a stepper row for a length that a style may leave out. The key is both the field that is
 * written and the mark of the change.
 */
const length = (
  key: 'radius' | 'borderWidth',
  labelKey: string,
  max: number,
): RecordRow<StyleSpec, StyleEdit['patch']> => ({
  kind: 'stepper',
  labelKey,
  min: 0,
  max,
  unit: 'px',
  // A missing length shows as 0, which matches how `set` writes it.
  get: (style) => style[key] ?? 0,
  // Zero is written as undefined, so "none" has one form in the style: 12 gives { radius: 12 }, 0
  // gives { radius: undefined }.
  set: (value, patch) => patch({ [key]: value || undefined }, key),
});
export const radiusRows = [length('radius', 'control.builder.style.radius', styleLimits.cornerRadius[1])];
export const borderRows = [
  length('borderWidth', 'control.builder.style.borderWidth', styleLimits.borderSide[1]),
];

/** How what is selected looks: its ground, its edges and its shadows. */
export function StyleSections() {
  const t = useTranslate();
  const edit = useStyleEdit();
  const builder = useBuilder();
  const element = useGraphic((draft, { selection }) => activeElement(draft, selection));
  const assets = useGraphic((draft) => draft.assets) ?? [];
  // Counts over the whole draft, not just the selection, every element whose style has a backdrop
  // blur, even one of 0.
  const backdropCount = useGraphic(
    (draft) => walkElements(draft).filter((visit) => visit.element.style?.backdropBlur !== undefined).length,
  );
  const materialName = useMaterialName();
  const [areMaterialsOpen, openMaterials] = useState(false);
  // Has to stay below the hooks, since React needs the same hooks to run in every render.
  if (!element) return null;
  const isText = element.type === 'text' || element.type === 'dataText';

  // Checks the file first and touches the document afterwards, so a refused one leaves it as it
  // was.
  const importTexture = async (file: File) => {
    // The room left is read from the builder when a file is picked, so pictures added since the
    // last render count too.
    const answer = await checkImageFile(file, imageBudgetLeft(builder.draft));
    if (!answer.ok) return notify(answer.refused);
    // Picture and fill go into one change. `withPicture` returns the document with the picture and
    // its id, and the fill is then patched into that document, not into `doc`, which would lose
    // the picture.
    builder.change((doc, selection) => {
      const { doc: withIt, assetId } = withPicture(doc, answer.image.dataUrl);
      return patchStyle(fillPatch({ kind: 'image', assetId, mode: 'cover' }))(withIt, selection);
    });
  };
  return (
    <>
      <PanelSection title={t('control.builder.quickStyle.title')}>
        <QuickStyles edit={edit} />
        <FoldRow
          label={t('control.builder.style.moreFinishes')}
          face={materialName(edit.style.materialId) ?? t('control.builder.style.slotNone')}
          open={areMaterialsOpen}
          onToggle={openMaterials}
        >
          <MaterialsRow edit={edit} />
        </FoldRow>
      </PanelSection>
      <PanelSection title={t('control.builder.style.fillMode')}>
        <FillControl edit={edit} assets={assets} onImport={(file) => void importTexture(file)} />
      </PanelSection>
      <PanelSection title={t('control.builder.style.edges')}>
        <RecordRows rows={radiusRows} record={edit.style} to={edit.patch} />
        <CornerRadii key={`corners-${element.id}`} edit={edit} />
        <RecordRows rows={borderRows} record={edit.style} to={edit.patch} />
        <BorderSides key={`sides-${element.id}`} edit={edit} />
        <StyleColour edit={edit} kind="border" />
        <ClipShapeControl edit={edit} />
      </PanelSection>
      {isText && (
        <PanelSection title={t('control.builder.style.textFx')}>
          <TextEffects edit={edit} />
        </PanelSection>
      )}
      <PanelSection title={t('control.builder.style.effects')}>
        <BoxEffects edit={edit} backdropCount={backdropCount} />
      </PanelSection>
    </>
  );
}
