/*
 * Turns the rows of all checks into one status for each section before the show.
 * `useReadinessRows` gives the rows once, a section takes its share by group or by id, and
 * `verdictOf` makes the worst of them its status. Look, preview and the presence of drivers have
 * no rows: they are yes or no, and a no asks for a check, not for a fix.
 */
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { usePreviewSeen } from '../previewSeen.ts';
import { isStudioLook } from '../recommendedLook.ts';
import type { studioGroups } from '../studioSections.ts';
import { type ReadinessRow, verdictOf } from './readinessRows.ts';
import { useReadinessRows } from './useReadiness.ts';

export type SectionStatus = 'ready' | 'check' | 'fix';
type Statuses = Readonly<Record<(typeof studioGroups)['pre'][number], SectionStatus>>;

const statusOf = { ready: 'ready', warning: 'check', problem: 'fix' } as const;

/** How far each step before the show is. It looks at no camera by itself. */
export function useSectionReadiness(setups: LeagueSetups): Statuses {
  const rows = useReadinessRows(setups);
  const { theme } = useTheme();
  const hasDrivers = useTopic('standings', ({ cars }) => cars.length > 0) ?? false;
  const hasRoster = useTopic('session', ({ rosterLoaded }) => rosterLoaded) ?? false;
  const isPreviewSeen = usePreviewSeen();

  const of = (belongs: (row: ReadinessRow) => boolean) => statusOf[verdictOf(rows.filter(belongs)).status];
  const check = (isReady: boolean): SectionStatus => (isReady ? 'ready' : 'check');
  // Without drivers' cameras this is ready, so known cars or a roster still have to decide.
  // Trouble with a camera goes first.
  const drivers = of(({ id }) => id.startsWith('cam:driver:'));
  return {
    league: of(({ group }) => group === 'league'),
    brand: check(isStudioLook(theme)),
    drivers: drivers === 'ready' ? check(hasDrivers || hasRoster) : drivers,
    format: of(({ group }) => group === 'format'),
    cameras: of(({ id }) => id.startsWith('cam:crew:')),
    sponsors: of(({ group }) => group === 'sponsors'),
    preshow: of(() => true),
    preview: check(isPreviewSeen),
  };
}
