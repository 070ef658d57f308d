// Cameras, instant replay and the display of Competizione.
import type { SimCar } from '#common/domain/live/simState.ts';
import { carInPlace } from '../derive/carInPlace.ts';
import { carWithNumber } from '../derive/carWithNumber.ts';
import { idleDirector } from '../idleDirector.ts';
import type { SimDirector } from '../types.ts';
import { HIDDEN_PAGE } from './race.ts';
import { type CameraName, changeFocus, changeHudPage, playReplay } from './requests.ts';
import type { CompetizioneTelemetry } from './telemetry.ts';

/** The simulator ends its replays by itself. */
const REPLAY_MS = 20_000;
const USUAL_PAGE = 'Broadcasting';

export function createCompetizioneDirector(telemetry: CompetizioneTelemetry): SimDirector {
  const { race, link } = telemetry;
  let pageBefore: string | null = null;

  // Groups and cameras count from 1. Group 2 with camera 0 finds no camera at index -1 and falls
  // back to the first of the second set; group 0 finds no set and gives null.
  function cameraOf(group: number, camera: number): CameraName | null {
    const set = race.track?.cameraSets[group - 1];
    const name = set?.cameras[camera - 1] ?? set?.cameras[0];
    return set && name !== undefined ? [set.name, name] : null;
  }

  // Car and camera are each optional: a command goes out when at least one of them was found.
  function cutTo(car: SimCar | null | undefined, group: number, camera: number): void {
    const number = car ? race.simulatorsNumber(car.carIdx) : null;
    const name = cameraOf(group, camera);
    if (number !== null || name) link.command((connection) => changeFocus(connection, number, name));
  }

  const replay = (fromMs: number, lengthMs: number) =>
    link.command((connection) => playReplay(connection, fromMs, lengthMs));

  return {
    ...idleDirector,
    camToPosition: (position, group = 0, camera = 0) =>
      cutTo(carInPlace(telemetry.getSnapshot(), position, race.lastAccident), group, camera),
    // An unknown number leaves the camera alone, whereas camToPosition can still change the camera
    // when no car is found.
    camToCarNumber(carNumber, group = 0, camera = 0, carIdx = undefined) {
      const car = carWithNumber(telemetry.getSnapshot(), carNumber, carIdx);
      if (car) cutTo(car, group, camera);
    },
    replayJumpToSessionTime(sessionNum, seconds) {
      const { event } = race;
      // Only the session under way can be replayed. With the clock 2 seconds ahead, second 100
      // starts the replay at 98,000 ms.
      if (event?.sessionNum === sessionNum) replay((seconds - event.clock.aheadSec) * 1000, REPLAY_MS);
    },
    replayGoLive() {
      const { update } = race;
      // The shortest replay at the live edge takes the place of the one that plays.
      if (update && update.replayMs !== null) replay(update.sessionMs, 1);
    },
    setSimUiHidden(hidden) {
      const shown = race.update?.hudPage;
      // Hiding twice must not store the hidden page as the one to return to. If no page was known,
      // showing falls back to USUAL_PAGE.
      if (hidden && shown !== HIDDEN_PAGE) pageBefore = shown ?? null;
      link.command((connection) =>
        changeHudPage(connection, hidden ? HIDDEN_PAGE : (pageBefore ?? USUAL_PAGE)),
      );
    },
  };
}
