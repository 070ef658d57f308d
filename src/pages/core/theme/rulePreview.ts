// The one slot state that the theme editor shows as if its condition held.
import type { SlotStates } from '#common/domain/themes/slotStates.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { CssRule } from './cssRules.ts';
import type { RuleOptions } from './sceneRules.ts';
import { slotStateRules } from './slotStateRules.ts';

export interface PreviewedRule {
  readonly scene: string;
  readonly slot: string;
  readonly index: number;
}

let previewed: PreviewedRule | null = null;
const changes = listeners<void>();

export const onRulePreview = changes.subscribe;

export function rulePreview(): PreviewedRule | null {
  return previewed;
}

export function setRulePreview(rule: PreviewedRule | null): void {
  previewed = rule;
  changes.emit();
}

/** The look of that one state; nothing when the theme hasn't got it. */
export function previewedRuleStyles(
  states: SlotStates | undefined,
  { scene, slot, index }: PreviewedRule,
  options: RuleOptions,
): CssRule[] {
  const rule = states?.[scene]?.[slot]?.[index];
  return rule ? slotStateRules({ [scene]: { [slot]: [rule] } }, () => true, options) : [];
}
