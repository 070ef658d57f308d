/*
 * Puts together the controls that decide which part of an element is seen: the choice of a cut,
 * its corners, and a mask where the type allows one. The cut controls share one `StyleEdit`, while
 * the mask is set on the element itself and goes its own way through the builder.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { copyShape } from '../../doc/copyShape.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { ClipShapeControl } from '../../style/ClipShapeControl.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';
import { CutPoints } from './CutPoints.tsx';
import { canBeMasked, MaskControl } from './MaskControl.tsx';
import '../appearanceTexts.ts';

/** What of the element is seen: cut along straight edges, or through a mask. The latest choice counts. */
export function CutSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const edit = useStyleEdit();
  const { elements } = useSelected();
  // The last one selected stands for the selection; with nothing selected the section disappears.
  // Its id is the key of `MaskControl`, so local state there starts afresh when another element
  // takes its place.
  const element = elements.at(-1);
  if (!element) return null;
  // The button that copies the shape needs at least one other element, so it appears from two
  // selected upwards.
  const others = elements.length - 1;
  return (
    <PanelSection
      title={t('control.builder.style.shape')}
      hint={canBeMasked(element) && t('control.builder.style.cutOrMask')}
    >
      <ClipShapeControl edit={edit} />
      <CutPoints edit={edit} />
      {others > 0 && (
        <Button size="s" icon="copy" onClick={() => builder.change(copyShape)}>
          {t('control.builder.style.copyShape', { n: others })}
        </Button>
      )}
      {canBeMasked(element) && <MaskControl key={element.id} element={element} />}
    </PanelSection>
  );
}
