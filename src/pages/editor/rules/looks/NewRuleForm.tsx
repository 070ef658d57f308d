/*
 * Collects the two halves of a new rule, a moment and a look, and hands them to the caller as one
 * wish. While either half is missing there is no wish and the confirm button stays disabled. The
 * button is bound through useChoicePreview, so the same wish can be tried before it is added. The
 * document isn't touched here; what a wish turns into is up to the caller.
 */
import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { choiceOptions } from '../showWhen/choiceOptions.ts';
import type { CarMode } from '../showWhen/choices.ts';
import { useShowWhenChoices } from '../showWhen/useShowWhenChoices.ts';
import { newTest } from '../tests/conditionTests.ts';
import { looksFor, type RuleLook } from './ruleLooks.ts';

export interface RuleWish {
  readonly when: VisibilityCondition;
  /** "show": the element is there only then. */
  readonly look: RuleLook | 'show';
  /**
   * The form itself builds its wishes without a colour.
   */
  readonly colour?: ColourValue;
}

interface Props {
  element: GraphicElement;
  car: CarMode;
  /** It doesn't always show. */
  hasCondition: boolean;
  onAdd: (wish: RuleWish) => void;
  /** Shows it under the pointer; null ends that. */
  onTry: (wish: RuleWish | null) => void;
  onCancel: () => void;
}

/** When, then: two choices make a rule. */
export function NewRuleForm({ element, car, hasCondition, onAdd, onTry, onCancel }: Props) {
  const t = useTranslate();
  const choices = useShowWhenChoices(car, false);
  // Starts on the disabled first option, so a moment has to be chosen by hand; the look below
  // starts in the same way.
  const [moment, setMoment] = useState('');
  const [look, setLook] = useState<RuleLook | 'show' | ''>('');
  // The wish may be null because bind is called at each render, also while a half is missing.
  // onApply drops such a null instead of adding it.
  const { bind } = useChoicePreview<RuleWish | null>({ onApply: (wish) => wish && onAdd(wish), onTry });
  // Custom begins with one new test made for this element. A named moment builds its condition for
  // the row or the focused car. When no choice has the id, the result is undefined and the form
  // can't be confirmed.
  const when =
    moment === 'custom'
      ? { all: [newTest(car === 'row', element)] }
      : choices.find(({ id }) => id === moment)?.make(car);
  // "show" is appended by hand because it isn't a look in the style of a rule: RulesSection turns
  // it into the visibility of the element. It is therefore offered for each type of element.
  const looks = [...looksFor(element.type), 'show'] as const;
  return (
    <section className="rul-new" aria-label={t('control.studio.rules.add')}>
      <p className="rul-note">{t('control.studio.rules.newIntro')}</p>
      <Line label={t('control.studio.rules.whenLabel')} size="s">
        <Select
          value={moment}
          options={[
            { value: '', label: t('control.studio.rules.chooseWhen'), disabled: true },
            ...choiceOptions(choices, undefined, car, t),
            { value: 'custom', label: t('control.studio.rules.when.custom') },
          ]}
          onChange={setMoment}
        />
      </Line>
      <Line label={t('control.studio.rules.thenLabel')} size="s">
        <Select
          value={look}
          options={[
            { value: '', label: t('control.studio.rules.chooseThen'), disabled: true },
            ...looks.map((id) => ({ value: id, label: t(`control.studio.rules.look.${id}`) })),
          ]}
          onChange={setLook}
        />
      </Line>
      {look === 'show' && (
        <p className="rul-note">
          {t(hasCondition ? 'control.studio.rules.showReplaces' : 'control.studio.rules.showHint')}
        </p>
      )}
      <div className="rul-keys">
        <Button
          size="s"
          disabled={!when || !look}
          {...bind(when && look ? { when, look } : null, t('control.studio.rules.confirm'))}
        >
          {t('control.studio.rules.confirm')}
        </Button>
        <Button kind="quiet" size="s" onClick={onCancel}>
          {t('control.studio.rules.cancel')}
        </Button>
      </div>
    </section>
  );
}
