import type { Leaderboard } from './leaderboard.ts';

/** What the tower shows of a field with several classes. */
export type TowerClassView =
  { kind: 'class'; classId: number } | { kind: 'top3' } | { kind: 'followed' } | { kind: 'all' };

type ClassSwitches = Pick<Leaderboard, 'classOnly' | 'top3PerClass' | 'focusedClassOnly'>;

export function towerClassView(tower: ClassSwitches): TowerClassView {
  if (tower.classOnly !== null) return { kind: 'class', classId: tower.classOnly };
  if (tower.top3PerClass) return { kind: 'top3' };
  return { kind: tower.focusedClassOnly ? 'followed' : 'all' };
}

/** The change that brings the view up. Every view but the whole field needs all rows, so paging stops. */
export function towerClassViewPatch(view: TowerClassView): Partial<Leaderboard> {
  return {
    classOnly: view.kind === 'class' ? view.classId : null,
    top3PerClass: view.kind === 'top3',
    focusedClassOnly: view.kind === 'followed',
    ...(view.kind !== 'all' && { cycleBottom: false }),
  };
}
