import type { RaceState } from '#common/domain/scene/raceStates.ts';
import './towerFormTexts.ts';

/** The text that names a state of the race which can cross the tower. */
export const stateNameKey = (state: RaceState): string => `control.pylon.state.${state}`;
