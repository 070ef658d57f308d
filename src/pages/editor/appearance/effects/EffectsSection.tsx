/*
 * Gathers the effects of the selected element in sections: text effects for texts, then those of
 * the box, then glow, sheen, blending and filters. The last element selected decides which
 * controls appear, and without one nothing is rendered. Edits go through `useStyleEdit`, while two
 * counts are taken over the whole graphic because the controls below need to know how often a blur
 * is used in it.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { walkElements } from '../../doc/walk.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { BoxEffects } from '../../style/BoxEffects.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';
import { TextEffects } from '../../style/TextEffects.tsx';
import { BlendControl } from './BlendControl.tsx';
import { FilterStack } from './FilterStack.tsx';
import { GlowControl } from './GlowControl.tsx';
import { SheenControl } from './SheenControl.tsx';
import { TextImageControl } from './TextImageControl.tsx';
import '../appearanceTexts.ts';

/** Shadows, light and everything else that is laid over the look of an element. */
export function EffectsSection() {
  const t = useTranslate();
  const edit = useStyleEdit();
  const element = useSelected().elements.at(-1);
  // Counts any element with `backdropBlur` set, even to 0, and not just the selected ones.
  const frosted = useGraphic(
    (draft) =>
      walkElements(draft).filter(({ element: { style } }) => style?.backdropBlur !== undefined).length,
  );
  // Has to stay below the hooks, as React expects the same hooks on each render whether or not
  // something is selected.
  if (!element) return null;
  const isText = element.type === 'text' || element.type === 'dataText';
  return (
    <>
      {isText && (
        <PanelSection title={t('control.builder.style.textFx')}>
          <TextEffects edit={edit} />
        </PanelSection>
      )}
      <PanelSection title={t('control.builder.style.effects')}>
        <BoxEffects edit={edit} backdropCount={frosted} />
      </PanelSection>
      <PanelSection title={t('control.studio.effects.looks')}>
        <GlowControl edit={edit} />
        <VisualEffects />
      </PanelSection>
    </>
  );
}

/** How the picture of the element is mixed, filtered and lit. */
export function VisualEffects() {
  // Fetches its own edit and element instead of taking props, so it can also be mounted without
  // `EffectsSection` around it.
  const edit = useStyleEdit();
  const element = useSelected().elements.at(-1);
  // Unlike the backdrop count above, a blur of 0 doesn't count here. `FilterStack` compares the
  // number with its warning limit.
  const blurred = useGraphic(
    (draft) => walkElements(draft).filter((visit) => (visit.element.style?.filters?.blur ?? 0) > 0).length,
  );
  if (!element) return null;
  const { type } = element;
  return (
    <>
      <SheenControl edit={edit} type={type} />
      <BlendControl edit={edit} />
      <FilterStack edit={edit} blurCount={blurred} />
      {(type === 'text' || type === 'dataText') && <TextImageControl edit={edit} />}
    </>
  );
}
