/*
 * Draws the entrances that a motion setting offers as a grid of buttons and marks the one the
 * graphic has now. Trying and choosing both come from useChoicePreview and build the same edit
 * with setPreset. They go through usePlayedChanges instead of straight to the builder.
 */
import { useRef } from 'react';
import type { MotionPresetId } from '#common/document/format/motion.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useLabel } from '../../../core/ui/lineContext.ts';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { entranceName, entranceTiles } from '../../style/motion/entrances.ts';
import { presetWords } from '../../style/motion/presetWords.ts';
import { usePlayedChanges } from '../../style/motion/usePlayedChanges.ts';
import { presetNow, type Setting, setPreset } from './settingEdits.ts';
import '../../style/motion/motion.css';

/** Entrances to choose from; the canvas plays the one under the pointer. */
export function MotionSetting({ control }: { control: Setting<'motion'> }) {
  const t = useTranslate();
  const label = useLabel(undefined);
  const played = usePlayedChanges();
  const group = useRef<HTMLFieldSetElement>(null);
  // Read from the draft and not from the control, so the mark follows changes made to the graphic
  // elsewhere.
  const now = useGraphic((draft) => presetNow(draft, control));
  const { bind, tried } = useChoicePreview<MotionPresetId>({
    onApply: (preset) => played.change(setPreset(control, preset)),
    // Null means that nothing is tried any more. It is passed on as it is, because setPreset needs
    // a preset to work with.
    onTry: (preset) => played.tryOut(preset && setPreset(control, preset)),
    isCurrent: (preset) => preset === now,
  });
  return (
    <span className="opt-choice">
      <fieldset ref={group} aria-label={label} className="sty-entrances" {...useArrowKeys(group, 'grid')}>
        {control.presets.map((preset) => {
          // Not every preset need have a tile. One without gets its name from presetWords and the
          // plain play icon, so it can still be chosen.
          const tile = entranceTiles.find((one) => one.preset === preset);
          const name = tile ? entranceName(tile.id, t) : presetWords(preset, t).name;
          return (
            <button
              key={preset}
              type="button"
              className={preset === now ? 'on' : ''}
              aria-pressed={preset === now}
              {...bind(preset, name, preset)}
            >
              <Icon name={tile?.icon ?? 'player-play'} size={20} />
              <span>{name}</span>
            </button>
          );
        })}
      </fieldset>
      <PreviewPill name={tried} />
    </span>
  );
}
