/*
 * Shows the built-in icons as a grid of buttons that can be tried out before one is applied. The
 * preview hook supplies the handlers for each button and calls back into the builder: tryOut for a
 * trial, change for the final pick. The pressed state comes from the selected element, not from
 * the trial.
 */
import { useRef } from 'react';
import { iconNames } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { IconDrawing } from '../media/IconDrawing.tsx';
import './inspectorTexts.ts';

/** The drawings that come with the program. */
export function IconChoice() {
  const t = useTranslate();
  const builder = useBuilder();
  const group = useRef<HTMLFieldSetElement>(null);
  // With several layers selected the last one decides which button looks pressed. If it is no
  // icon, or nothing is selected, current is null and none does.
  const element = useSelected().elements.at(-1);
  const current = element?.type === 'icon' ? element.icon : null;
  // Applying and trying use the same patch, so a trial looks like the result. An empty icon is
  // handed to tryOut as it is, without a patch being built from it.
  const { bind } = useChoicePreview<(typeof iconNames)[number]>({
    onApply: (icon) => void builder.change(patchElements({ icon })),
    onTry: (icon) => builder.tryOut(icon && patchElements({ icon })),
    isCurrent: (icon) => icon === current,
  });
  return (
    <fieldset
      ref={group}
      className="ins-icons"
      aria-label={t('control.studio.toolbar.iconPick')}
      {...useArrowKeys(group, 'grid')}
    >
      {iconNames.map((icon) => {
        // The same words serve as the accessible label and the tooltip, and are passed to the
        // preview hook too; the button itself holds just a drawing.
        const name = t(`control.builder.icon.${icon}`);
        return (
          <button
            key={icon}
            type="button"
            className={`ui-btn quiet i ${icon === current ? 'on' : ''}`}
            aria-label={name}
            title={name}
            aria-pressed={icon === current}
            {...bind(icon, name, icon)}
          >
            <IconDrawing name={icon} />
          </button>
        );
      })}
    </fieldset>
  );
}
