/*
 * Draws the effect panels for letters, boxes and pictures. Three wrappers each take a style edit
 * from `useStyleEdit` and hand it to one shared component, which lists the ready effects that
 * `lookGroups` holds for the target as chips. Whether a chip is current is worked out from the
 * style by `hasLook`; a press goes to `patch`, a mere try to `tryOut`. Finer controls come in as
 * children and work on the same edit, so both parts show the same style. They sit in a fold below;
 * pictures pass none and get no fold.
 */
import { type ReactNode, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FoldRow, PanelSection } from '../../../core/ui/PanelSection.tsx';
import { VisualEffects } from '../../appearance/effects/EffectsSection.tsx';
import { GlowControl } from '../../appearance/effects/GlowControl.tsx';
import { walkElements } from '../../doc/walk.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { BoxEffects } from '../../style/BoxEffects.tsx';
import { type StyleEdit, useStyleEdit } from '../../style/styleEdit.ts';
import { TextEffects } from '../../style/TextEffects.tsx';
import { ChoiceChips } from '../panels/ChoiceChips.tsx';
import { type EffectLook, hasLook, type LookTarget, lookGroups } from './looks.ts';

/** Shadow, outline and glow of letters. */
export function TextLooks() {
  const edit = useStyleEdit();
  return (
    <EffectsLooks target="text" edit={edit}>
      <TextEffects edit={edit} />
      <GlowControl edit={edit} />
    </EffectsLooks>
  );
}

/** Shadow and glow of a box. */
export function ShapeLooks() {
  const edit = useStyleEdit();
  // Counted over the whole draft, not just the selection. Only an undefined blur is left out, so
  // an element with `backdropBlur: 0` counts as well.
  const frosted = useGraphic(
    (draft) => walkElements(draft).filter(({ element }) => element.style?.backdropBlur !== undefined).length,
  );
  return (
    <EffectsLooks target="shape" edit={edit}>
      <BoxEffects edit={edit} backdropCount={frosted} />
      <GlowControl edit={edit} />
    </EffectsLooks>
  );
}

/** Shadow and glow of what a picture shows, not of its frame. */
export const PictureLooks = () => <EffectsLooks target="picture" edit={useStyleEdit()} />;

interface Props {
  target: LookTarget;
  /**
   * `tryOut` may be missing: then trying a chip does nothing. Where it exists, null is passed on
   * when no look is being tried any more.
   */
  edit: StyleEdit;
  /** The same in every detail. */
  children?: ReactNode;
}

/** Ready effects; each shows on the canvas while the pointer rests on it. */
function EffectsLooks({ target, edit: { style, patch, tryOut }, children }: Props) {
  const t = useTranslate();
  // Kept here and not in the style, so the fold is closed again after each new mount.
  const [isOpen, setOpen] = useState(false);
  return (
    <div className="tb-looks">
      {lookGroups[target].map(({ id, titleKey, looks }) => (
        <PanelSection
          key={id}
          title={t(titleKey)}
          hint={target === 'shape' && id === 'shadow' && t('control.studio.effects.shadowHelp')}
        >
          <ChoiceChips<EffectLook>
            label={t(titleKey)}
            choices={looks.map((look) => ({ id: look.id, label: t(look.labelKey), value: look }))}
            isCurrent={(look) => hasLook(style, look)}
            onApply={(look) => patch(look.patch(style))}
            onTry={(look) => tryOut?.(look === null ? null : look.patch(style))}
          />
        </PanelSection>
      ))}
      <PanelSection title={t('control.studio.effects.looks')}>
        <VisualEffects />
      </PanelSection>
      {children && (
        <PanelSection>
          <FoldRow
            label={t('control.studio.effects.more')}
            face={t('control.studio.allSettings.change')}
            open={isOpen}
            onToggle={setOpen}
          >
            {children}
          </FoldRow>
        </PanelSection>
      )}
    </div>
  );
}
