/*
 * Edits the list of rules that change how one part looks while something is so in the race. The
 * list lives in the look and is written back whole: through editor.edit for a change that stays,
 * through editor.tryOut for one that only shows. Each Rule hands up functions that make a new list
 * from the old one and an index, so both ways share the same code. The previewed rule is kept
 * apart from the look, as an index in a store outside React, and has to follow when rules move or
 * go.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { fullSlotStates, type SlotStateRule, slotStateLimits } from '#common/domain/themes/slotStates.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { onRulePreview, rulePreview, setRulePreview } from '../../../core/theme/rulePreview.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { MoveKeys } from '../../../core/ui/MoveKeys.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { KitColourField } from '../../style/KitColourField.tsx';
import {
  lookOfRule,
  momentOf,
  newRule,
  raceGlow,
  ruleLooks,
  ruleMomentIds,
  ruleMoments,
  rulesOf,
  setRule,
  setRuleLook,
  setRules,
  swapRules,
} from './partRules.ts';
import './sceneTexts.ts';
import './scenes.css';

type Rules = readonly SlotStateRule[];
/** What a rule without a size has. */
const USUAL_GLOW_PX = 14;

interface Props {
  overlayKey: string;
  slot: string;
}

/** How the part looks while something is so in the race. */
export function PartRules({ overlayKey, slot }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const rules = useLook((look) => rulesOf(look, overlayKey, slot));
  // Null while a rule can still be added, otherwise the name of the limit that is reached, which
  // also picks the number and the sentence below. At "rules" the race glow stays available, since
  // it replaces the rules of this part and doesn't add to them.
  const full = useLook(({ slotStates = {} }) => fullSlotStates(slotStates, overlayKey, slot));
  const [isAsking, ask] = useState(false);
  const [previewed, preview] = useRulePreview(overlayKey, slot);

  // The mark names what is being changed: the glow size of the first rule arrives as "0:size" and
  // becomes "partRules:", overlay, slot and "0:size", joined by colons. Changes without a mark,
  // such as adding, moving or removing, pass undefined.
  const commit = (next: Rules, mark?: string) =>
    editor.edit(setRules(overlayKey, slot, next), mark && `partRules:${overlayKey}:${slot}:${mark}`);
  // Null ends the try-out. Otherwise the draft's look goes through the same setRules as a commit.
  const tryRules = (next: Rules | null) =>
    editor.tryOut(next && ((draft) => ({ ...draft, look: setRules(overlayKey, slot, next)(draft.look) })));
  // The preview is an index, so it must move with its rule. If rule 0 is previewed and goes to 1,
  // the preview becomes 1; if rule 1 was previewed, it has been swapped up and becomes 0. Other
  // rules keep their places.
  const move = (index: number, to: number) => {
    commit(swapRules(rules, index, to));
    if (previewed === index) preview(to);
    else if (previewed === to) preview(index);
  };
  // Rules behind the removed one move up: with rule 3 previewed and rule 1 removed, the preview
  // becomes 2. If the previewed rule itself goes, the preview ends, or it would pass to the next
  // rule.
  const remove = (index: number) => {
    commit(rules.toSpliced(index, 1));
    if (previewed === index) preview(null);
    else if (previewed !== null && previewed > index) preview(previewed - 1);
  };
  // Where the part has rules, pointing at the button shows nothing and a press only opens the
  // question; replace does the writing later. Where it has none, the glow is tried and applied
  // directly. When a try ends, made is null, which clears the preview too.
  const glow = useChoicePreview<Rules>({
    onApply: (made) => (rules.length > 0 ? ask(true) : commit(made)),
    onTry: (made) => {
      if (rules.length > 0) return;
      tryRules(made);
      // As if the first of its moments had come.
      preview(made && 0);
    },
  });
  const keep = () => ask(false);
  // The preview is cleared because its index belongs to the old list and would mark a rule of the
  // new one.
  const replace = () => {
    keep();
    preview(null);
    commit(raceGlow);
  };
  return (
    <>
      <p className="ui-section-hint">{t('control.studio.partRules.intro')}</p>
      {rules.map((rule, index) => (
        <Rule
          key={index}
          rule={rule}
          isPreviewed={previewed === index}
          onPreview={() => preview(previewed === index ? null : index)}
          onUp={index > 0 ? () => move(index, index - 1) : undefined}
          onDown={index < rules.length - 1 ? () => move(index, index + 1) : undefined}
          onRemove={() => remove(index)}
          change={(next, mark) => commit(next(rules, index), mark && `${index}:${mark}`)}
          tryOut={(next) => tryRules(next?.(rules, index) ?? null)}
        />
      ))}
      <div className="sc-keys">
        <Button size="s" icon="plus" disabled={full !== null} onClick={() => commit([...rules, newRule])}>
          {t('control.studio.partRules.add')}
        </Button>
        <Button
          kind="quiet"
          size="s"
          icon="wand"
          disabled={full !== null && full !== 'rules'}
          {...glow.bind(raceGlow, 'raceGlow')}
        >
          {t('control.studio.partRules.raceGlow')}
        </Button>
      </div>
      {full && (
        <p className="ui-section-hint">
          {t(`control.studio.partRules.limit.${full}`, { n: slotStateLimits[full] })}
        </p>
      )}
      {isAsking && <ReplaceQuestion count={rules.length} onReplace={replace} onKeep={keep} />}
    </>
  );
}

/** In its place: a press in a window of its own would close what the rules stand in. */
function ReplaceQuestion(props: { count: number; onReplace: () => void; onKeep: () => void }) {
  const t = useTranslate();
  const keep = useRef<HTMLButtonElement>(null);
  // Focus starts on the button that keeps the rules, so pressing Enter at once replaces nothing.
  useEffect(() => keep.current?.focus(), []);
  return (
    <div role="alertdialog" aria-label={t('control.studio.partRules.raceGlow')} className="sc-rule">
      <p>{t('control.studio.partRules.raceGlowConfirm', { n: props.count })}</p>
      <div className="sc-keys">
        <Button ref={keep} size="s" onClick={props.onKeep}>
          {t('control.studio.partRules.raceGlowKeep')}
        </Button>
        <Button size="s" kind="primary" onClick={props.onReplace}>
          {t('control.studio.partRules.raceGlowReplace')}
        </Button>
      </div>
    </div>
  );
}

/** The rule of this part that shows as if its moment had come. It ends with whoever shows it. */
function useRulePreview(overlayKey: string, slot: string): [number | null, (index: number | null) => void] {
  const now = useSyncExternalStore(onRulePreview, rulePreview);
  // The effect does nothing but clean up. It depends on overlay and slot as well, since an index
  // means nothing among the rules of another part.
  useEffect(() => () => setRulePreview(null), [overlayKey, slot]);
  // The store holds one preview for all parts. Without this test, a preview of rule 0 elsewhere
  // would mark rule 0 here too.
  const isOurs = now?.scene === overlayKey && now.slot === slot;
  return [
    isOurs ? now.index : null,
    (index) => setRulePreview(index === null ? null : { scene: overlayKey, slot, index }),
  ];
}

/**
 * Describes a change without holding the list: Rule needs neither the other rules nor its own
 * index, as PartRules passes both in.
 */
type Next = (rules: Rules, index: number) => Rules;

interface RuleProps {
  rule: SlotStateRule;
  isPreviewed: boolean;
  onPreview: () => void;
  /**
   * Undefined for the first rule, as onDown is for the last, so no move leads off the list.
   */
  onUp: (() => void) | undefined;
  onDown: (() => void) | undefined;
  onRemove: () => void;
  /**
   * Keeps the result, whereas tryOut only shows it and takes null to stop.
   */
  change: (next: Next, mark?: string) => void;
  tryOut: (next: Next | null) => void;
}

function Rule({ rule, isPreviewed, onPreview, onUp, onDown, onRemove, change, tryOut }: RuleProps) {
  const t = useTranslate();
  // Empty when the condition matches none of the known moments. The rule then reads as "custom",
  // and the list gets an extra entry with an empty value to stand on.
  const moment = momentOf(rule);
  const sentence = useSentence(rule);
  // Gives the slider a place when the glow has no size of its own; nothing is written to the rule
  // until the slider is used.
  const size = rule.glow?.size ?? USUAL_GLOW_PX;
  // Copies the glow so that its other fields survive a new size. A rule without a glow gives back
  // the list as it is.
  const resize = (px: number): Next => {
    const { glow } = rule;
    return (rules, index) => (glow ? setRule(rules, index, { glow: { ...glow, size: px } }) : rules);
  };
  return (
    <section className="sc-rule" aria-label={sentence}>
      <b>{sentence}</b>
      <Line label={t('control.studio.partRules.when')} size="s">
        <Select
          value={moment ?? ''}
          options={[
            ...(moment ? [] : [{ value: '', label: t('control.studio.partRules.when.custom') }]),
            ...ruleMomentIds.map((id) => ({ value: id, label: t(`control.studio.partRules.when.${id}`) })),
          ]}
          onChange={(id) => {
            // The empty value of the custom entry matches no id, so choosing it leaves the rule's
            // own condition alone. The search also narrows the plain string to an id that
            // ruleMoments knows.
            const chosen = ruleMomentIds.find((one) => one === id);
            if (chosen) change((rules, index) => setRule(rules, index, { when: ruleMoments[chosen] }));
          }}
        />
      </Line>
      {ruleLooks.map((look) => {
        // An emptied field commits undefined, as the x button does, so the look is taken out of
        // the rule and not kept as an empty text.
        const colour = lookOfRule(rule, look);
        const label = t(`control.studio.partRules.look.${look}`);
        return (
          <Line key={look} label={label} size="s" className="pt-line">
            <KitColourField
              value={colour ?? ''}
              placeholder={t('control.studio.partRules.look.none')}
              onCommit={(next) =>
                change((rules, index) => setRuleLook(rules, index, look, next || undefined), look)
              }
              onTry={(next) =>
                tryOut(next === null ? null : (rules, index) => setRuleLook(rules, index, look, next))
              }
            />
            {colour ? (
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={`${label}: ${t('control.studio.partRules.look.none')}`}
                onClick={() => change((rules, index) => setRuleLook(rules, index, look, undefined))}
              />
            ) : (
              <i className="pt-room" />
            )}
          </Line>
        );
      })}
      {rule.glow && (
        <Line label={t('control.studio.partRules.glowSize')} size="s">
          <Slider
            value={size}
            min={slotStateLimits.glow[0]}
            max={slotStateLimits.glow[1]}
            format={(px) => `${px}\u202fpx`}
            onCommit={(px) => change(resize(px), 'size')}
            onTry={(px) => tryOut(px === null ? null : resize(px))}
          />
        </Line>
      )}
      <div className="sc-rule-keys">
        <Button kind="quiet" size="s" icon="eye" on={isPreviewed} onClick={onPreview}>
          {t('control.studio.partRules.preview')}
        </Button>
        <span className="sc-grow" />
        <MoveKeys
          upLabel={t('control.studio.partRules.up')}
          downLabel={t('control.studio.partRules.down')}
          onUp={onUp}
          onDown={onDown}
        />
        <Button
          kind="quiet"
          size="s"
          icon="trash"
          label={t('control.studio.partRules.remove')}
          onClick={onRemove}
        />
      </div>
    </section>
  );
}

function useSentence(rule: SlotStateRule): string {
  const t = useTranslate();
  const when = t(`control.studio.partRules.when.${momentOf(rule) ?? 'custom'}`);
  // Looks without a colour add nothing. Two with one are joined as "a, b"; if none is left, the
  // rule gets the sentence for an empty one.
  const looks = ruleLooks.flatMap((look) => {
    const colour = lookOfRule(rule, look);
    return colour ? [t(`control.studio.partRules.sentence.${look}`, { colour })] : [];
  });
  if (looks.length === 0) return t('control.studio.partRules.sentence.empty', { when });
  return t('control.studio.partRules.sentence', { when, looks: looks.join(', ') });
}
