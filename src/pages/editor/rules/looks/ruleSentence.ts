/*
 * Puts a rule into one translated sentence, by joining a phrase for its condition with the phrases
 * of its looks, in the order of `ruleLooks`.
 */
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { ElementState } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { CarMode } from '../showWhen/choices.ts';
import { showWhenPhrase } from '../showWhenPhrase.ts';
import { hasOther, lookDefaults, type RuleLook, ruleLookKinds } from './ruleLooks.ts';

/** "In the pits: other ground, 40 % strong". */
export function ruleSentence(
  rule: ElementState,
  car: CarMode,
  tables: readonly CustomDataCollection[],
  t: Translate,
  triggers: readonly GraphicTrigger[],
): string {
  const { opacity = lookDefaults.dim, rotate = 0 } = rule.style ?? {};
  // Only these two looks tell a number: an opacity of 0.4 is told as 40. The others pass 0 for
  // `n`.
  const numbers: { readonly [L in RuleLook]?: number } = {
    dim: Math.round(opacity * 100),
    angle: Math.round(rotate),
  };
  const phrases = [
    ...ruleLookKinds(rule).map((look) => t(`control.studio.rules.phrase.${look}`, { n: numbers[look] ?? 0 })),
    ...(hasOther(rule) ? [t('control.studio.rules.phrase.other')] : []),
  ];
  // Three phrases become "a, b and c", one stands alone, and a rule that changes nothing gets a
  // phrase of its own.
  const last = phrases.at(-1) ?? t('control.studio.rules.phrase.nothing');
  const before = phrases.slice(0, -1).join(', ');
  const then = before ? `${before} ${t('control.studio.rules.and')} ${last}` : last;
  return t('control.studio.rules.sentence', {
    when: showWhenPhrase(rule.when, tables, t, car, triggers),
    then,
  });
}
