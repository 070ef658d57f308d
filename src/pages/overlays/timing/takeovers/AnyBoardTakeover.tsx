import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

/** Most shows never have any. */
export const loadTakeover = () => import('./OnBoardTakeover.tsx').then((m) => m.OnBoardTakeover);

/** Lets partners' takeovers play over the board that it stands in, if the operator wants them on any board. */
export function AnyBoardTakeover({ host = 'board' }: { host?: string }) {
  const isOn = useSceneValue((config) => config.boardTakeover.anyBoard);
  const OnBoard = lazyPage(loadTakeover);
  return isOn && <OnBoard host={host} />;
}
