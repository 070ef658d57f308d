// Rules that many graphics have, by one press.
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { type CarMode, showWhenChoices } from '../showWhen/choices.ts';
import { sameCondition } from '../showWhen/recognise.ts';
import { looksFor, type RuleLook, ruleLookKinds } from './ruleLooks.ts';

/**
 * The `when`, `look` and `colour` fields match what addRule takes for a new rule. Where `colour`
 * is absent, addRule picks one itself for a fill or for letters.
 */
export interface RulePreset {
  readonly id: string;
  readonly when: VisibilityCondition;
  readonly look: RuleLook;
  readonly colour?: ColourValue;
}

/** "colour": of the letters where there are some, else of the ground. */
const presets: readonly (readonly [
  id: string,
  choice: string,
  look: RuleLook | 'colour',
  colour?: ColourValue,
])[] = [
  ['inPicture', 'focused', 'colour'],
  ['pitDim', 'pit', 'dim'],
  ['leader', 'leader', 'colour', { token: 'accent' }],
  // As all of the sport marks it.
  ['fastestLap', 'fastestLap', 'colour', { raw: '#b44dff' }],
  ['caution', 'yellow', 'colour', { raw: '#ffd000' }],
  ['lapDown', 'lapDown', 'dim'],
];

/**
 * The result keeps the table's order but can be shorter than it. A preset drops out when this car
 * mode has no choice with its id, or when the element type can't take the look.
 */
export function rulePresets(type: GraphicElement['type'], car: CarMode): readonly RulePreset[] {
  const looks = looksFor(type);
  const choices = showWhenChoices(car);
  return presets.flatMap(([id, choiceId, wanted, colour]) => {
    const choice = choices.find((one) => one.id === choiceId);
    // For a text element "colour" becomes `textColour`. For a type without ink it becomes `fill`,
    // and the check below drops the preset if that type has no ground either.
    const ink = looks.includes('textColour') ? 'textColour' : 'fill';
    const look = wanted === 'colour' ? ink : wanted;
    if (!choice || !looks.includes(look)) return [];
    // Without a colour the key is left out altogether, as for `inPicture`, rather than being
    // present as undefined.
    return [{ id, when: choice.make(car), look, ...(colour && { colour }) }];
  });
}

/** Whatever its colour has become since. */
export const hasPreset = (rules: readonly ElementState[], { when, look }: RulePreset): boolean =>
  rules.some((rule) => sameCondition(rule.when, when) && ruleLookKinds(rule).includes(look));
