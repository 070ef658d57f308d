/*
 * Brings settings, camera groups, replay state and standings together into one `refusal`, with
 * null meaning that the walk may start. The returned `start` checks that same value before it
 * acts.
 */
import equal from 'fast-deep-equal';
import { preRaceSession } from '#common/race/sceneMoment.ts';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { lastTopicPayload, useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import {
  type GridWalkRefusal,
  gridWalkCars,
  gridWalkRefusal,
  startGridWalk,
} from '../automation/gridWalk.ts';

/** Starts the walk along the grid, or says why it can't. */
export function useGridWalkStart(): { refusal: GridWalkRefusal | 'cars' | null; start: () => void } {
  const settings = useSceneValue((config) => config.gridWalk);
  const { actions } = useSceneControls();
  const groups = useCameraGroups();
  const replay = useTopic('director', (director) => director.replay.state);
  const preRace = (useTopic('session', preRaceSession) ?? null) !== null;
  // Standings that haven't come yet count as 0 cars, which leads to the refusal `cars`.
  const count = useTopic('standings', ({ cars }) => gridWalkCars(cars, preRace).length, equal) ?? 0;
  // A lack of cars is told before any other reason.
  const refusal = count === 0 ? 'cars' : gridWalkRefusal(settings, groups, replay);
  const start = () => {
    if (refusal) return;
    // The optional sequence is fired before the walk starts; with no id set, the walk starts
    // alone.
    if (settings.startSequenceId) actions.fireSequence(settings.startSequenceId);
    // The cars are read at the press, since rendering kept just their number.
    startGridWalk(settings, groups, lastTopicPayload('standings')?.cars ?? [], { preRace });
  };
  return { refusal, start };
}
