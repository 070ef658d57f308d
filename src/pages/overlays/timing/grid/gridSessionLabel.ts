import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { isHeatRaceName } from '#common/race/heats.ts';

type NamedSession = Pick<SessionPayload, 'roundLabel'> & { sessionNum?: number | null };

/**
 * What the grid is that of: the picked session, else the round, and for a heat the qualifying that set it. Null when
 * none of them has a name. `qualifyingText` stands for names that only say that it was a qualifying.
 */
export function gridSessionLabel(
  session: NamedSession | null | undefined,
  sessionResults: readonly Pick<SessionResult, 'sessionNum' | 'kind' | 'label'>[],
  qualifyingText: string,
  pickedLabel: string | null,
): string | null {
  const picked = pickedLabel?.trim();
  if (picked) return isPlainQualifying(picked) ? qualifyingText : picked;
  const round = session?.roundLabel?.trim();
  if (!round) return null;
  if (!isHeatRaceName(round)) return round;

  const before = session?.sessionNum ?? Number.POSITIVE_INFINITY;
  const [latest] = sessionResults
    .filter(({ kind, sessionNum }) => kind === 'qualifying' && sessionNum < before)
    .sort((a, b) => b.sessionNum - a.sessionNum);
  const label = latest?.label.trim();
  return label && !isPlainQualifying(label) ? label : qualifyingText;
}

function isPlainQualifying(label: string): boolean {
  return /^qualify(ing)?( \d+)?$/i.test(label);
}
