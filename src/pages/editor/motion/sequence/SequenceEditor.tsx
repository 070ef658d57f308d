/*
 * Draws the panel for the sequence of a graphic and turns its controls into edits of the document.
 * Without a sequence there is one button that starts it; with one, Sequence shows the play button,
 * the strip, a StepEditor for every step and the settings for start and loop. The sequence isn't
 * copied into local state: it is read from the graphic, a control builds a new one from it, and
 * builder.change writes that back. Adding layers goes through showLayers instead, because this may
 * have to create a group in the document as well.
 */
import type { GraphicSequence } from '#common/document/format/document.ts';
import { sequenceLimits as limits } from '#common/document/format/limits.ts';
import { elementTimes, planSequenceSteps } from '#common/document/sequence.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { triggerName } from '../../../overlays/custom/triggers/triggerName.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { useElementName } from '../../values/useElementName.ts';
import { StepEditor } from './StepEditor.tsx';
import { StepStrip } from './StepStrip.tsx';
import { addStep, newSequence, patchStep, setSequence, showLayers } from './sequenceEdits.ts';
import { useSequencePlay } from './useSequencePlay.ts';
import '../motionTexts.ts';
import '../motion.css';

/** Layers that show one after another, each for a while. */
export function SequenceEditor() {
  const t = useTranslate();
  const builder = useBuilder();
  const { sequence, elements } = useGraphic(({ sequence, elements }) => ({ sequence, elements }));
  // Has to stay above the early return below: React needs the same hooks in the same order at
  // every render, also when a sequence appears or goes.
  const selected = useSelectedLayers();
  // The hooks that need a sequence live in a component of their own, so they run just while there
  // is one.
  if (sequence) return <Sequence sequence={sequence} selected={selected} />;
  // With nothing selected the lowest layer starts the sequence, as a step needs a target. A
  // graphic without layers has no first one, and the button is disabled.
  const [first] = elements;
  return (
    <PanelSection title={t('control.studio.sequence.head')} hint={t('control.studio.sequence.intro')}>
      <Button
        icon="plus"
        className="mo-wide"
        disabled={!first}
        onClick={() =>
          first && builder.change(showLayers(selected.length > 0 ? selected : [first.id], newSequence))
        }
      >
        {t('control.studio.sequence.add')}
      </Button>
      <p className="ui-section-hint">{t('control.studio.sequence.addHint')}</p>
    </PanelSection>
  );
}

/** Without those in the rows of lists: these come with their list. */
function useSelectedLayers(): readonly string[] {
  // Inside a list the answer is empty. Elsewhere, ids that aren't among the elements of the
  // graphic itself are dropped, so that no step gets a target that doesn't exist.
  return useGraphic(({ elements }, { selection: { ids, listId } }) =>
    listId === undefined ? ids.filter((id) => elements.some((element) => element.id === id)) : [],
  );
}

/**
 * `selected` holds ids of layers, while the targets of a step can also be ids of groups. That is
 * why the two are compared by way of the plan and not directly.
 */
function Sequence({ sequence, selected }: { sequence: GraphicSequence; selected: readonly string[] }) {
  const t = useTranslate();
  const builder = useBuilder();
  const seconds = useSeconds(1);
  const wholeSeconds = useSeconds(0);
  const elementName = useElementName();
  // Groups and triggers may be missing in the document; empty lists spare the code below from
  // asking.
  const { elements, groups, triggers } = useGraphic(({ elements, groups = [], triggers = [] }) => ({
    elements,
    groups,
    triggers,
  }));
  // The plan is worked out anew at each render, from the steps, the times of the layers, the ids
  // that exist and the groups. The total, the strip, the playing and the `missing` layers of a
  // step all rest on this one plan, so they can't disagree.
  const plan = planSequenceSteps(
    sequence,
    elementTimes(elements),
    new Set(elements.map(({ id }) => id)),
    groups,
  );
  const { isPlaying, toggle } = useSequencePlay(plan);
  // A target is looked up among the layers first, then among the groups. If neither has it, the
  // bare id is shown, so that the entry can still be seen and taken out.
  const nameOf = (target: string) => {
    const element = elements.find(({ id }) => id === target);
    return element ? elementName(element) : (groups.find(({ id }) => id === target)?.name ?? target);
  };
  // Takes the whole next sequence, or undefined to remove it. A mark gets a prefix that sets it
  // apart from marks of other fields: "b hold" from a step becomes "sequence b hold". Without a
  // mark none is passed on.
  const set = (next: GraphicSequence | undefined, mark?: string) =>
    builder.change(setSequence(next), mark && `sequence ${mark}`);
  // Fields that are left out mean: no loop, no gap, start when the graphic shows. The controls
  // write them back the same way: a gap of 0 is stored as undefined, and switching the loop off
  // drops its gap too.
  const { steps, loop = false, loopGapMs = 0, startOn = 'show' } = sequence;
  // The longest time is a matter of a warning here: a plan beyond limits.totalMs shows the alert,
  // but the steps can still be edited, which is how it gets shorter.
  const max = wholeSeconds(limits.totalMs);
  // plan.steps is read with the index of the step, so both lists must keep the same order. The
  // start is a string for Select: a trigger "x" becomes "trigger:x", and the prefix is cut off
  // again on change. It also keeps a trigger with the id "show" apart from the plain "show". onAdd
  // passes the present targets as `has`, as patchStep replaces the targets and would otherwise
  // lose them.
  return (
    <>
      <PanelSection>
        <div className="mo-play">
          <Button icon={isPlaying ? 'player-stop' : 'player-play'} on={isPlaying} onClick={toggle}>
            {t(isPlaying ? 'control.studio.sequence.stop' : 'control.studio.animate.play')}
          </Button>
          <span>{t('control.studio.sequence.total', { s: seconds(plan.totalMs), max })}</span>
        </div>
        {plan.totalMs > limits.totalMs && (
          <p className="ui-section-hint mo-warn" role="alert">
            {t('control.studio.sequence.tooLong', { max })}
          </p>
        )}
        <StepStrip plan={plan} names={steps.map(({ targets }) => targets.map(nameOf).join(', '))} />
      </PanelSection>
      {steps.map((step, index) => (
        <StepEditor
          key={step.id}
          sequence={sequence}
          step={step}
          index={index}
          missing={selected.filter((id) => !plan.steps[index]?.elementIds.includes(id))}
          nameOf={nameOf}
          onChange={set}
          onAdd={(ids) =>
            builder.change(
              showLayers(ids, (targets) => patchStep(sequence, step.id, { targets }), step.targets),
            )
          }
        />
      ))}
      <PanelSection>
        <Button
          icon="plus"
          className="mo-wide"
          disabled={steps.length >= limits.steps || selected.length === 0}
          onClick={() => builder.change(showLayers(selected, (targets) => addStep(sequence, targets)))}
        >
          {t('control.studio.sequence.addStep')}
        </Button>
        {selected.length === 0 && (
          <p className="ui-section-hint">{t('control.studio.sequence.selectFirst')}</p>
        )}
      </PanelSection>
      <PanelSection>
        <Line label={t('control.studio.sequence.startOn')} size="s">
          <Select
            value={startOn === 'show' ? 'show' : `trigger:${startOn.trigger}`}
            options={[
              { value: 'show', label: t('control.studio.sequence.startOn.show') },
              ...triggers
                .filter(({ scope }) => scope !== 'car')
                .map(({ id }) => ({
                  value: `trigger:${id}`,
                  label: t('control.studio.sequence.startOn.trigger', { name: triggerName(id) }),
                })),
            ]}
            onChange={(value) =>
              set({
                ...sequence,
                startOn: value === 'show' ? 'show' : { trigger: value.slice('trigger:'.length) },
              })
            }
          />
        </Line>
        <Check
          checked={loop}
          onChange={(isOn) =>
            set(patched(sequence, { loop: isOn || undefined, ...(!isOn && { loopGapMs: undefined }) }))
          }
        >
          {t('control.studio.sequence.loop')}
        </Check>
        {loop && (
          <DurationField
            label={t('control.studio.sequence.loopGap')}
            value={loopGapMs}
            max={limits.loopGapMs[1]}
            onChange={(ms) => set(patched(sequence, { loopGapMs: ms || undefined }), 'loopGap')}
          />
        )}
        <p className="ui-section-hint">{t('control.studio.sequence.motionNote')}</p>
        <Button kind="quiet" size="s" icon="trash" onClick={() => set(undefined)}>
          {t('control.studio.sequence.clear')}
        </Button>
      </PanelSection>
    </>
  );
}
