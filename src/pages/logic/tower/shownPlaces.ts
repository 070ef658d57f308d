// The one number that tells a car's place on air: the tower, the driver's card and the battle say the same.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { towerClassView, towerClassViewPatch } from '#common/domain/scene/towerClassView.ts';
import { hasClassView, towerFamily } from '#common/domain/themes/lookup.ts';
import type { TowerFamily } from '#common/domain/themes/registry.ts';
import { useHideClass } from '../../core/frame/useHideClass.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';

export type Places = Pick<StandingsCar, 'position' | 'classPosition'>;

/** These towers always list the whole field in one order. */
const wholeFieldFamilies: readonly TowerFamily[] = ['openWheel', 'norvane'];

/** Whether places are counted within the class. A list of the whole field in running order needs those of the field. */
export function placesAreInClass(tower: Leaderboard, themeId: string, hidesClass: boolean): boolean {
  const family = towerFamily(themeId);
  if (!tower.showClassPos || wholeFieldFamilies.includes(family)) return false;
  // The touring cars' tower has no headings, and shows everybody once it turns pages.
  if (family === 'supercars') return !tower.cycleBottom && towerClassView(tower).kind !== 'all';
  const groups = family === 'pylon' ? hasClassView(themeId) : tower.groupByClass && !hidesClass;
  return groups || towerClassView(tower).kind !== 'all';
}

export function usePlacesInClass(): boolean {
  const themeId = useOverlayThemeId('leaderboard');
  const hidesClass = useHideClass();
  const chosen = useSceneValue(({ leaderboard }) => leaderboard.classOnly);
  const isOf = ({ classId }: StandingsCar) => classId === chosen;
  // One of another event: then the tower shows the whole field.
  const isGone = useTopic('standings', ({ cars }) => !cars.some(isOf), Object.is, chosen !== null) ?? false;
  return useSceneValue(({ leaderboard: tower }) =>
    placesAreInClass(
      isGone ? { ...tower, ...towerClassViewPatch({ kind: 'all' }) } : tower,
      themeId,
      hidesClass,
    ),
  );
}

/** The number of a car's place, as the tower has it; 0 for one that has none. */
export function useShownPlace(): (car: Places) => number {
  const inClass = usePlacesInClass();
  return (car) => (inClass ? car.classPosition : car.position);
}
