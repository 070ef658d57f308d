/*
 * Edits the full motion settings of the selection: ready-made presets, the details of entrance and
 * exit, and for a single layer its emphasis and the way it shows new values. MotionSection shows
 * the last selected element and sends each edit through the builder, which applies it to the
 * selection. Presets take another path, through usePlayedChanges, so they can be tried before they
 * are chosen. ReplayKey is shared with the settings of the whole graphic.
 */
import { useState } from 'react';
import { type GraphicElement, valueAnimations } from '#common/document/format/elements.ts';
import { type MotionSpec, motionPresets } from '#common/document/format/motion.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isNumericValueType } from '#common/domain/data/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { changedAlike } from '../doc/changedAlike.ts';
import type { Edit } from '../doc/edit.ts';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { playOnCanvas } from '../graphic/canvasShows.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { MotionFields } from '../style/motion/MotionFields.tsx';
import { presetWords } from '../style/motion/presetWords.ts';
import { usePlayedChanges } from '../style/motion/usePlayedChanges.ts';
import { EmphasisFields } from './EmphasisFields.tsx';
import './motionTexts.ts';
import './motion.css';

/** How the selected elements come and go; of one alone, how it draws the eye and shows that its value changes, too. */
export function MotionSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements } = useSelected();
  // The fields can show one motion only, so with several layers selected the last one stands for
  // the others.
  const element = elements.at(-1);
  if (!element) return null;
  // The patch is worked out for each layer from its own motion, the motion that was shown and the
  // new one, so layers with different motions need not end up with the same. The way doubles as
  // the mark, which keeps edits of the entrance apart from those of the exit.
  const set = (way: 'enter' | 'exit', next: MotionSpec | undefined) =>
    builder.change(
      patchElements((one) => ({ [way]: changedAlike(one[way], element[way], next) })),
      way,
    );
  return (
    <PanelSection title={t('control.builder.motion.title')}>
      <Presets />
      <MotionFields
        label={t('control.builder.motion.enter')}
        motion={element.enter}
        usualEasing="ease-out"
        onChange={(enter) => set('enter', enter)}
      />
      <MotionFields
        label={t('control.builder.motion.exit')}
        motion={element.exit}
        usualEasing="ease-in"
        onChange={(exit) => set('exit', exit)}
      />
      <ReplayKey />
      {elements.length === 1 && (
        <>
          <EmphasisFields element={element} />
          <ValueChanges element={element} />
        </>
      )}
    </PanelSection>
  );
}

/**
 * Plays the entrance on the canvas without an edit, so the document stays as it is.
 */
export function ReplayKey() {
  const t = useTranslate();
  return (
    <Button size="s" icon="player-play" className="mo-replay" onClick={() => playOnCanvas('entrance')}>
      {t('control.studio.animate.play')}
    </Button>
  );
}

/** Ready-made motions: each sets the way in, the way out and the emphasis together. */
function Presets() {
  const t = useTranslate();
  // Unlike the builder used for the fields above, this one plays what it changes.
  const { change, tryOut } = usePlayedChanges();
  // Folded at first; the state is local and lost when the section goes away.
  const [isOpen, setOpen] = useState(false);
  // All preset buttons share this one preview, and each is told apart by the id given to bind.
  const { bind } = useChoicePreview<Edit>({ onApply: change, onTry: tryOut });
  return (
    <FoldRow
      label={t('control.builder.motion.presets')}
      face={t('control.builder.motion.presets.choose')}
      open={isOpen}
      onToggle={setOpen}
    >
      <div className="mo-presets">
        {motionPresets.map((preset) => {
          const { name, hint } = presetWords(preset.id, t);
          // Gives a value to what a preset leaves out. The patch below then names all three keys,
          // so choosing a preset without an emphasis also takes away the one the layer had,
          // instead of mixing the two.
          const { enter, exit, emphasis } = {
            enter: undefined,
            exit: undefined,
            emphasis: undefined,
            ...preset,
          };
          return (
            <button
              key={preset.id}
              type="button"
              title={hint}
              {...bind(patchElements({ enter, exit, emphasis }), name, preset.id)}
            >
              <b>{name}</b>
              <span>{hint}</span>
            </button>
          );
        })}
      </div>
    </FoldRow>
  );
}

/** What changes with the race: figures, and the order of a list. */
function ValueChanges({ element }: { element: GraphicElement }) {
  // Falls into three cases: a list gets the motion of its rows, a numeric data text gets counting
  // and flashing, and the rest gets nothing.
  const t = useTranslate();
  const builder = useBuilder();
  // Comes first, as a repeater has no need of the look-up of a data point below. None is stored as
  // undefined, and a missing value is shown as none again.
  if (element.type === 'repeater')
    return (
      <Line label={t('control.builder.motion.rowMotion')} size="s">
        <Select
          value={element.rowMotion ?? 'none'}
          options={(['reflow', 'none'] as const).map((value) => ({
            value,
            label: t(`control.builder.motion.row.${value}`),
          }))}
          onChange={(next) =>
            builder.change(patchElements({ rowMotion: next === 'none' ? undefined : next }))
          }
        />
      </Line>
    );
  // From here on the type is known to be dataText, which is what gives access to the binding.
  if (element.type !== 'dataText') return null;
  // The field is looked up within its scope, since the binding names both.
  const point = findDataPoint(element.binding.scope, element.binding.field);
  // A binding that leads to no known data point is treated like a text value: there is no figure
  // that could be animated, so no controls appear. Settings already stored on the element stay
  // untouched.
  if (!point || !isNumericValueType(point.valueType)) return null;
  return (
    <>
      <Line label={t('control.builder.motion.valueAnim')} size="s">
        <Select
          value={element.animateValue ?? 'none'}
          options={valueAnimations.map((value) => ({
            value,
            label: t(`control.builder.motion.value.${value}`),
          }))}
          onChange={(next) =>
            builder.change(patchElements({ animateValue: next === 'none' ? undefined : next }))
          }
        />
      </Line>
      <Check
        checked={element.flashOnChange === true}
        onChange={(isOn) => builder.change(patchElements({ flashOnChange: isOn || undefined }))}
      >
        {t('control.builder.motion.flashOnChange')}
      </Check>
      <p className="ui-section-hint">{t('control.builder.motion.valueNote')}</p>
    </>
  );
}
