// Cameras, replay and race administration of the simulated race.

import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { KEPT_CHAT_LINES, TOGGLE_UI_KEY } from '../constants.ts';
import { carInPlace } from '../derive/carInPlace.ts';
import { carWithNumber } from '../derive/carWithNumber.ts';
import type { KeyPoster, SimDirector } from '../types.ts';
import { obeyChatLine } from './raceAdmin.ts';
import { FRAMES_PER_SEC } from './replayTape.ts';
import type { MockSimulator } from './simulator.ts';

/** A replay of an incident begins this long before it. */
const LEAD_IN_FRAMES = 5 * FRAMES_PER_SEC;

export interface MockDirectorOptions {
  /**
   * Gets the whole kept list after each sent line, oldest first, not just the new line.
   */
  onChatLines?: (lines: ChatLine[]) => void;
  /** Takes a picture of the car. */
  shoot(car: SimCar | null): void;
}

export function createMockDirector(mock: MockSimulator, options: MockDirectorOptions): SimDirector {
  const { cameras, deck } = mock;
  // Chat lives in this closure, so each director has its own list and its own count.
  let chatLines: ChatLine[] = [];
  let chatCount = 0;

  // Looks for replay starts, not the incidents themselves, and relies on the incidents being in
  // frame order. Backwards, a start must lie more than one frame before the picture shown, or a
  // repeated search would stay on the same incident. With starts at 100 and 400, a search back
  // from 401 gives 100, and from 402 gives 400. Undefined when there is none that way.
  function searchIncident(direction: 1 | -1): number | undefined {
    const shown = deck.frame(mock.tape);
    const starts = mock.incidents.map(({ frame }) => frame - LEAD_IN_FRAMES);
    return direction === 1
      ? starts.find((frame) => frame > shown)
      : starts.findLast((frame) => frame < shown - 1);
  }

  return {
    camToPosition(position, group = 0) {
      const car = carInPlace(mock.getSnapshot(), position, mock.incidents.at(-1)?.carIdx);
      // Cuts even when no car was found, then without a car index; camToCarNumber leaves the
      // camera alone in that case.
      cameras.cut(car?.carIdx, group);
    },
    camToCarNumber(carNumber, group = 0, _camera = 0, carIdx = undefined) {
      const car = carWithNumber(mock.getSnapshot(), carNumber, carIdx);
      if (car) cameras.cut(car.carIdx, group);
    },
    replaySetState: (state) => deck.setSpeed(mock.tape, state === 'play' ? 1 : 0),
    replaySetSpeed: (speed, slow) => deck.setSpeed(mock.tape, speed, slow),
    replaySearch(target) {
      const direction = target.startsWith('next') ? 1 : -1;
      // Laps are those of the car in focus, or of car 0 when none is.
      const frame = target.endsWith('Lap')
        ? mock.tape.lapStart(deck.frame(mock.tape), cameras.carIdx ?? 0, direction)
        : searchIncident(direction);
      // Without a match the replay stays where it is; frame 0 still counts as one.
      if (frame != null) deck.seek(mock.tape, frame);
    },
    replaySeekToFrame: (frame) => deck.seek(mock.tape, frame),
    replayJumpToSessionTime(sessionNum, seconds) {
      const frame = mock.tape.frameOf(sessionNum, seconds);
      if (frame !== null) deck.seek(mock.tape, frame);
    },
    replayGoLive: () => deck.goLive(),
    sendChatLine(line) {
      // Counted apart from the list, so that ids stay unique once old lines have been dropped.
      chatCount += 1;
      // A new array each time: lists already handed to onChatLines stay as they were.
      chatLines = [...chatLines, { id: chatCount, line, status: obeyChatLine(mock.weekend, line) }];
      chatLines = chatLines.slice(-KEPT_CHAT_LINES);
      options.onChatLines?.(chatLines);
    },
    captureShot() {
      const focused = mock.getSnapshot()?.cars.find((car) => car.carIdx === cameras.carIdx);
      options.shoot(focused ?? null);
    },
    // The pictures of the cars never change.
    reloadTextures() {},
    setSimUiHidden: (hidden, state) => {
      // A null state leaves the display as it is.
      if (state !== null) cameras.hideUi(hidden);
    },
  };
}

/** Stands in for the simulator's window: the space bar shows and hides the display, other keys do nothing here. */
export function createMockKeys(mock: MockSimulator, log: (key: string) => void): KeyPoster {
  return {
    status: () => ({ blocked: false, handleResolved: true }),
    post(vk, modifier) {
      // With a modifier, even the toggle key is just logged.
      if (!modifier && vk === TOGGLE_UI_KEY) mock.cameras.toggleUi();
      else log(modifier ? `${modifier}+${vk}` : String(vk));
    },
  };
}
