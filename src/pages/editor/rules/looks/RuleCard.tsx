/*
 * Shows one rule as a numbered sentence that opens into its editor. In the open card, When edits
 * the condition and Then edits the looks and the fade. Neither keeps a copy of the rule: each edit
 * builds a whole new one and passes it to onChange, with a mark where repeated edits belong
 * together. Whether the card is open or previewed is also held by the caller, which gets each
 * click through a callback.
 */
import { useId, useState } from 'react';
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import { stateLimits } from '#common/document/format/limits.ts';
import { easings } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { MoveKeys } from '../../../core/ui/MoveKeys.tsx';
import { FoldRow } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useTables } from '../../data/customData.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { useRowList } from '../../style/useRowList.ts';
import { useTriggers } from '../../values/useTriggers.ts';
import { ConditionEditor } from '../ConditionEditor.tsx';
import { ChoiceParamField } from '../showWhen/ChoiceParamField.tsx';
import { choiceOptions } from '../showWhen/choiceOptions.ts';
import type { CarMode } from '../showWhen/choices.ts';
import { classifyShowWhen } from '../showWhen/recognise.ts';
import { TryItLink } from '../showWhen/TryItLink.tsx';
import { useShowWhenChoices } from '../showWhen/useShowWhenChoices.ts';
import { newTest } from '../tests/conditionTests.ts';
import { LookLine } from './LookLine.tsx';
import { addRuleLook, looksFor, type RuleLook, removeRuleLook, ruleLookKinds } from './ruleLooks.ts';
import { ruleSentence } from './ruleSentence.ts';

interface Props {
  /**
   * The place among the cards, counted from 1. It can differ from the index of the rule in the
   * states of the element.
   */
  n: number;
  rule: ElementState;
  element: GraphicElement;
  car: CarMode;
  isOpen: boolean;
  onToggle: (isOpen: boolean) => void;
  isPreviewed: boolean;
  onPreview: () => void;
  /** Changes with the same mark are one step. */
  onChange: (rule: ElementState, mark?: string) => boolean;
  /** Shows a change without making it; null ends that. */
  onTry: (rule: ElementState | null) => void;
  /**
   * Undefined when there is no card above to change places with; onDown is the same for the last
   * card.
   */
  onUp: (() => void) | undefined;
  onDown: (() => void) | undefined;
  onRemove: () => void;
}

/** One rule, as its sentence; open it says when, then what. */
export function RuleCard(props: Props) {
  const { n, rule, car, isOpen, onToggle, isPreviewed, onPreview, onUp, onDown, onRemove } = props;
  const t = useTranslate();
  const tables = useTables();
  // Links the head button to the body it opens. Several cards stand in one list, so a fixed id
  // would clash.
  const id = useId();
  const sentence = ruleSentence(rule, car, tables, t, useTriggers());
  return (
    <li className={`rul-rule ${isOpen ? 'open' : ''}`}>
      <div className="rul-rule-head">
        <button type="button" aria-expanded={isOpen} aria-controls={id} onClick={() => onToggle(!isOpen)}>
          <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} />
          <i>{n}</i>
          <span>{sentence}</span>
        </button>
        <Button
          kind="quiet"
          size="s"
          icon="eye"
          on={isPreviewed}
          aria-pressed={isPreviewed}
          label={t('control.studio.rules.preview')}
          onClick={onPreview}
        />
      </div>
      {isOpen && (
        <div id={id} className="rul-rule-body">
          <When {...props} />
          <Then {...props} />
          <div className="rul-keys">
            <MoveKeys
              upLabel={t('control.studio.rules.moveUp')}
              downLabel={t('control.studio.rules.moveDown')}
              onUp={onUp}
              onDown={onDown}
            />
            <Button
              kind="quiet"
              size="s"
              icon="trash"
              label={t('control.studio.rules.delete')}
              onClick={onRemove}
            />
          </div>
        </div>
      )}
    </li>
  );
}

/**
 * Edits the condition, by a named moment or by single tests. A rule can't be without a condition,
 * so an undefined from ConditionEditor is dropped and the rule stays as it was.
 */
function When({ rule, element, car, onChange }: Props) {
  const t = useTranslate();
  const list = useRowList();
  // These are the same arguments as in NewRuleForm, so a moment that was chosen there is offered
  // here too.
  const choices = useShowWhenChoices(car, false);
  // Starts closed, also for a rule with custom tests, whose fold then shows just their number.
  // While it is true the fold stays on screen even if the edited tests come to match a named
  // moment; otherwise the editor would vanish in the middle of the work.
  const [isEdited, setEdited] = useState(false);
  const known = classifyShowWhen(rule.when, choices, car);
  // The menu can show just one moment. A condition that is recognised as two moments at once
  // therefore counts as custom, like one that isn't recognised at all.
  const choice =
    known.kind === 'known' && known.ids.length === 1
      ? choices.find(({ id }) => id === known.ids[0])
      : undefined;
  // The menu, the parameter field and the test editor all write through here. Their shared mark
  // makes a run of condition edits one step.
  const set = (when: ElementState['when']) => onChange({ ...rule, when }, 'when');
  return (
    <>
      <Line label={t('control.studio.rules.whenLabel')} size="s">
        <Select
          value={choice?.id ?? 'custom'}
          options={[
            ...choiceOptions(choices, rule.when, car, t),
            { value: 'custom', label: t('control.studio.rules.when.custom') },
          ]}
          onChange={(id) => {
            // No choice is expected to carry the id custom, so next is undefined for that entry,
            // and the two lines below rely on it.
            const next = choices.find((one) => one.id === id);
            // Custom opens the test editor, and a named moment closes it.
            setEdited(!next);
            // Custom starts over with a single new test; the tests that the rule had before are
            // replaced, not carried along.
            set(next?.make(car) ?? { all: [newTest(car === 'row', element)] });
          }}
        />
      </Line>
      {choice && <ChoiceParamField choice={choice} condition={rule.when} car={car} onChange={set} />}
      {(!choice || isEdited) && (
        <FoldRow
          label={t('control.studio.rules.customEdit')}
          face={t('control.studio.rules.tests', { n: rule.when.all.length })}
          open={isEdited}
          onToggle={setEdited}
        >
          <ConditionEditor
            label={t('control.studio.rules.customEdit')}
            value={rule.when}
            onChange={(when) => (when ? set(when) : undefined)}
            list={list}
            required
          />
        </FoldRow>
      )}
      <TryItLink condition={rule.when} car={car} />
    </>
  );
}

/**
 * Lists the looks that the rule has and offers those it can still take. Edits within a look carry
 * the look as their mark, so repeated changes to one look are one step while two looks stay apart.
 * Adding and removing a look go without a mark.
 */
function Then({ rule, element, onChange, onTry }: Props) {
  const t = useTranslate();
  // Read from the rule at each render, so a look gets its line as soon as the changed rule comes
  // back through props.
  const looks = ruleLookKinds(rule);
  // Both are the ground of the element.
  const hasGround = looks.includes('fill') || looks.includes('gradient');
  // Fill and gradient rule each other out. If the type allows fill, gradient, glow and dim and the
  // rule has a fill, just glow and dim are offered. To change from one ground to the other, the
  // first has to be removed.
  const others = looksFor(element.type).filter(
    (look) => !looks.includes(look) && !(hasGround && (look === 'fill' || look === 'gradient')),
  );
  // A missing duration reads as 0, and a 0 from the field is written back as undefined, so "no
  // fade" has one form. The easing menu and its notes appear only above 0. An easing that isn't a
  // plain name shows as ease but stays in the rule until the menu commits another.
  const { transitionMs = 0, transitionEasing = 'ease' } = rule;
  return (
    <>
      {looks.map((look) => (
        <LookLine
          key={look}
          look={look}
          rule={rule}
          onChange={(next) => onChange(next, look)}
          onTry={onTry}
          onRemove={() => onChange(removeRuleLook(rule, look))}
        />
      ))}
      {looks.length === 0 && <p className="rul-note">{t('control.studio.rules.noLook')}</p>}
      {others.length > 0 && (
        <Line label={t('control.studio.rules.thenLabel')} size="s">
          <Select
            value=""
            options={[
              { value: '', label: t('control.studio.rules.addLook'), disabled: true },
              ...others.map((look) => ({ value: look, label: t(`control.studio.rules.look.${look}`) })),
            ]}
            onChange={(look) => look && onChange(addRuleLook(rule, look as RuleLook, element.style))}
          />
        </Line>
      )}
      {looks.length > 0 && (
        <DurationField
          label={t('control.studio.rules.fadeIn')}
          value={transitionMs}
          max={stateLimits.transitionMs[1]}
          onChange={(ms) => onChange(patched(rule, { transitionMs: ms > 0 ? ms : undefined }))}
        />
      )}
      {transitionMs > 0 && (
        <>
          <Line label={t('control.studio.rules.fadeEasing')} size="s">
            <Select
              value={typeof transitionEasing === 'string' ? transitionEasing : 'ease'}
              options={easings.map((easing) => ({
                value: easing,
                label: t(`control.studio.animate.easing.${easing}`),
              }))}
              onChange={(easing) => onChange({ ...rule, transitionEasing: easing })}
            />
          </Line>
          {looks.includes('gradient') && <p className="rul-note">{t('control.studio.rules.fadeGradient')}</p>}
          {looks.includes('blend') && <p className="rul-note">{t('control.studio.rules.fadeBlend')}</p>}
        </>
      )}
    </>
  );
}
