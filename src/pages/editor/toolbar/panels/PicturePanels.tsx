/*
 * Panels for how a picture is coloured and how it fills its frame. Both take the last selected
 * element and two ways to patch from `usePicture`: `change` makes the edit, `tryOut` shows it
 * until it gets null. A panel draws nothing when that element has no such setting.
 */
import type { ColourValue } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { type ElementPatch, patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { FitBoxKey } from '../../inspector/FitBoxKey.tsx';
import { ColourPanel } from '../../style/ColourPanel.tsx';
import { ChoiceChips } from './ChoiceChips.tsx';

/** A picture in its own colours, or in one. */
export function TintPanel() {
  const t = useTranslate();
  // Hooks stand before the early return, so that they run in the same order whatever is selected.
  const { element, change, tryOut } = usePicture();
  if (element?.type !== 'image') return null;
  // The colour to begin with when a picture has had no tint yet: the first press on 'tinted'
  // stores the accent colour with it.
  const { tint = { token: 'accent' } } = element;
  const isTinted = element.tintMode === 'tinted';
  // Turning the tint off clears `tintMode` and leaves `tint` out of the patch. The chosen colour
  // is thus not cleared, and 'tinted' can take it up again.
  const patchOf = (colour: ColourValue | null): ElementPatch =>
    colour ? { tintMode: 'tinted', tint: colour } : { tintMode: undefined };
  // In the chips false means the original colours and null the end of a try-out, hence the test
  // for null; `value && …` would mix them up. The colour panel appears once the mode is 'tinted',
  // and not while it is merely tried out, as long as `element` stays as it was.
  return (
    <div className="tb-panel">
      <ChoiceChips
        label={t('control.studio.toolbar.tint')}
        choices={[
          { id: 'original', value: false, label: t('control.studio.toolbar.tintOriginal') },
          { id: 'tinted', value: true, label: t('control.studio.toolbar.tintTinted') },
        ]}
        isCurrent={(value) => value === isTinted}
        onApply={(value) => change(patchOf(value ? tint : null))}
        onTry={(value) => tryOut(value === null ? null : patchOf(value ? tint : null))}
      />
      {isTinted && (
        <ColourPanel
          label={t('control.studio.toolbar.tint')}
          value={tint}
          onChange={(colour) => change(patchOf(colour), 'tint')}
          onTry={(colour) => tryOut(colour && patchOf(colour))}
        />
      )}
    </div>
  );
}

/** All of the picture, or as much as fills the frame. */
export function FitPanel() {
  const t = useTranslate();
  const { element, change, tryOut } = usePicture();
  // Two types have a `fit`; the check also lets TypeScript read it below. With nothing selected
  // `element` is undefined and the panel stays empty.
  if (element?.type !== 'image' && element?.type !== 'carRender') return null;
  // A picture without a setting counts as 'contain', so that chip is pressed from the start.
  const { fit = 'contain' } = element;
  // Here both values are non-empty strings, so `value && …` is enough to pass null on. The key for
  // fitting the box is for images and is left out for a car.
  return (
    <div className="tb-panel">
      <ChoiceChips
        label={t('control.studio.toolbar.fit')}
        choices={[
          { id: 'contain', value: 'contain' as const, label: t('control.builder.inspector.fitContain') },
          { id: 'cover', value: 'cover' as const, label: t('control.builder.inspector.fitCover') },
        ]}
        isCurrent={(value) => value === fit}
        onApply={(value) => change({ fit: value })}
        onTry={(value) => tryOut(value && { fit: value })}
      />
      {element.type === 'image' && <FitBoxKey element={element} />}
    </div>
  );
}

/**
 * The element is read from the end of the selection, but the patches name no element: they go to
 * the builder as edits, which get the selection there.
 */
function usePicture() {
  const builder = useBuilder();
  return {
    element: useSelected().elements.at(-1),
    change: (patch: ElementPatch, mark?: string) => void builder.change(patchElements(patch), mark),
    // Null has to reach the builder as null; wrapped in `patchElements` it would no longer end the
    // preview.
    tryOut: (patch: ElementPatch | null) => builder.tryOut(patch && patchElements(patch)),
  };
}
