import '../../core/texts/enums/enumTexts.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';

/** "Drive-through"; empty where nobody knows more than that it is a penalty. */
export function penaltyWord({ penalty }: Pick<IncidentRow, 'penalty'>, t: Translate): string {
  const isKnown = penalty !== undefined && penalty !== 'other' && penalty !== 'blackFlag';
  return isKnown ? t(`overlay.enum.penaltyType.${penalty}`) : '';
}
