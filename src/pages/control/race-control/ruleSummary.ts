/*
 * Puts a rule's trigger and action into words for the operator. The type picks the translated
 * text; a trigger's numbers go into that text, while an action's detail is added behind its name.
 */
import type { RaceControlAction, RaceControlTrigger } from '#common/domain/scene/autoRaceControl.ts';
import type { Translate } from '#common/lib/translateType.ts';

/** "2 cars within 6 s". */
export function triggerText({ type, ...values }: RaceControlTrigger, t: Translate): string {
  // Values that aren't numbers are left out, since the text takes only numbers.
  const numbers = Object.entries(values).filter(([, value]) => typeof value === 'number');
  return t(`control.arc.rules.when.${type}`, Object.fromEntries(numbers) as Record<string, number>);
}

/** "Stop-and-go: 10 s". */
export function ruleActionText(action: RaceControlAction, t: Translate): string {
  const name = t(`control.arc.rules.act.${action.type}`);
  const detail = detailOf(action);
  // An empty detail counts as none, so no colon is left dangling.
  return detail ? `${name}: ${detail}` : name;
}

function detailOf(action: RaceControlAction): string | undefined {
  switch (action.type) {
    case 'fcy':
      return action.message;
    case 'rcMessage':
    case 'warning':
      return action.text;
    case 'stopGo':
      // A hold of 0 shows no detail. The narrow no-break space keeps number and unit on one line.
      return action.holdSec ? `${action.holdSec}\u202fs` : undefined;
    case 'timePenalty':
      return `${action.sec}\u202fs`;
    case 'incDrop':
      return String(action.points);
    default:
      return undefined;
  }
}
