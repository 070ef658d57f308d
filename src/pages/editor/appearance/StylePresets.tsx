/*
 * Draws groups of preset chips that fit the selected type of element. Each preset carries a style
 * patch: pressing applies it, previewing hands the same patch to `tryOut`. Whether a chip is on is
 * not stored anywhere but read from the style through `hasPreset`, so it also follows changes made
 * elsewhere.
 */
import { useRef } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import type { StyleEdit } from '../style/styleEdit.ts';
import { hasPreset, type PresetGroup, presetGroups, type StylePreset } from './stylePresets.ts';
import './appearanceTexts.ts';
import './appearance.css';

interface Props {
  edit: StyleEdit;
  type: GraphicElement['type'];
}

/** Corners, cuts and borders by one press; each shows on the canvas while the pointer rests on it. */
export function StylePresets({ edit, type }: Props) {
  // A group without `types` suits every element, since the missing list gives undefined and then
  // true. An empty list would suit none.
  return presetGroups
    .filter(({ types }) => types?.includes(type) ?? true)
    .map((group) => <Presets key={group.id} edit={edit} group={group} />);
}

function Presets({ edit: { style, patch, tryOut }, group }: { edit: StyleEdit; group: PresetGroup }) {
  const t = useTranslate();
  // Lets the arrow keys find the chips inside the fieldset.
  const chips = useRef<HTMLFieldSetElement>(null);
  const { bind } = useChoicePreview<StylePreset>({
    onApply: (preset) => patch(preset.patch),
    onTry: tryOut && ((preset) => tryOut(preset ? preset.patch : null)),
    isCurrent: (preset) => hasPreset(style, preset),
  });
  const label = t(`control.builder.preset.${group.id}`);
  return (
    <div className="ap-preset">
      <span aria-hidden="true">{label}</span>
      <fieldset ref={chips} className="sty-live" aria-label={label} {...useArrowKeys(chips, 'grid')}>
        {group.presets.map((preset) => {
          // The text key is built from both ids, so a new preset also needs a text under
          // "group.preset".
          const name = t(`control.builder.preset.${group.id}.${preset.id}`);
          const isOn = hasPreset(style, preset);
          return (
            <button
              key={preset.id}
              type="button"
              className={`ui-chip ${isOn ? 'on' : ''}`}
              aria-pressed={isOn}
              {...bind(preset, name, preset.id)}
            >
              {name}
            </button>
          );
        })}
      </fieldset>
    </div>
  );
}
