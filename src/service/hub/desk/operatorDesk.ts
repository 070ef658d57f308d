// All that can be done with the show, for pages that ask by message and services that call.
import equal from 'fast-deep-equal';
import type { StateMessage } from '#common/domain/live/hubMessages.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { isTakenBack } from '#common/race/raceControlFeed.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import { createAnnouncement } from './announcement.ts';
import { createBumpers } from './bumpers.ts';
import { createDeskBoard, type DeskBoard } from './deskBoard.ts';
import { autoDirectorPatch, autoDirectorState } from './directorSettings.ts';
import type { HubState } from './hubState.ts';
import { keepOnAir } from './keepOnAir.ts';
import { boardsOfBefore, nextResultsLatch, type ResultsMemo } from './latches.ts';
import { createNoteDesk } from './noteDesk.ts';
import { createOperatorState } from './operatorState.ts';
import { createPitLane } from './pitLane.ts';
import { createStateMessages } from './stateMessages.ts';
import { createStewardCues } from './stewardCues.ts';
import { createStingFires } from './stingFires.ts';
import { createTestSignals } from './testSignals.ts';

/**
 * The object returned as `operations` is checked against this list, so a name added here does not
 * compile until the desk supplies it.
 */
type Operations = Pick<
  OverlayHub,
  | 'setTheme'
  | 'setSceneConfig'
  | 'setChampionship'
  | 'applyAnnouncement'
  | 'onOperatorWords'
  | 'toggleGrid'
  | 'setPitLane'
  | 'replayMoved'
  | 'setTestReplayState'
  | 'pushStewardCue'
  | 'fireStewardCue'
  | 'holdStewardCues'
  | 'forgetDesignStings'
  | 'listStings'
  | 'fireSting'
  | 'listBumpers'
  | 'triggerBumper'
  | 'triggerAdBreak'
  | 'clearBumper'
  | 'getAutoDirectorState'
  | 'setAutoDirectorConfig'
>;

/**
 * `operations` serves direct calls and `applyStateMessage` serves messages. Both reach the same
 * parts, so a change made one way is seen by the other.
 */
export interface OperatorDesk {
  operations: Operations;
  board: DeskBoard;
  /** Puts on air what an earlier run has left there. */
  start(): void;
  applyStateMessage(message: StateMessage, source?: string): void;
  /** Takes every state of the race before it is published. */
  followRace(state: SimState): void;
  /** A page that plays adverts on air has gone. */
  onPlayerLeft(): void;
  stop(): void;
}

/** `hasPlayers`: some page plays the adverts with that number on air. */
export function createOperatorDesk(
  state: HubState,
  publisher: RaceModel,
  options: HubOptions,
  hasPlayers: (nonce: number) => boolean,
): OperatorDesk {
  const { forwardClientMessage, log } = options;
  const operator = createOperatorState(state, publisher, options);
  const { setTheme, setSceneConfig, setChampionship } = operator;
  // `showCrawl` and `changeScene` can be handed over before they are written because function
  // declarations are hoisted. `showCrawl` reads `sceneConfig`, a constant set further down, so a
  // part may call it only once the desk is built.
  const announcement = createAnnouncement(state, showCrawl, (offers) =>
    isTakenBack(publisher.raceControlBlock(), offers),
  );
  const { applyAnnouncement, onOperatorWords } = announcement;
  const pitLane = createPitLane(state, options);
  const cues = createStewardCues(state, announcement, log);
  const tests = createTestSignals(state, applyAnnouncement);
  const notes = createNoteDesk(state, options);
  const board = createDeskBoard(state);
  // Needs `notes` to exist already, since its `adBreakBegan` is what a starting break calls.
  const bumpers = createBumpers(state, options, { hasPlayers, onBreak: notes.adBreakBegan });
  const stings = createStingFires(state, changeScene, log);
  // Looks the configuration up on each call, so code that has just changed it reads the new
  // values.
  const sceneConfig = () => state.meta.sceneConfig;
  // Carried from one race state to the next by `followResults`; null until the first state is
  // followed.
  let resultsMemo: ResultsMemo | null = null;

  /** Who puts words on air must not find out later that nobody could read them. */
  function showCrawl() {
    // With stewards already on, no configuration change is made. A desk that forwards its messages
    // leaves the switch alone.
    if (!forwardClientMessage && !sceneConfig().features.stewards) {
      setSceneConfig({ features: { stewards: true } });
    }
  }

  /** The configuration of a receiver is that of the sending machine. */
  function changeScene(config: ScenePatch, source?: string) {
    // When forwarding, nothing changes locally and `source` is dropped, as the message carries
    // only the patch.
    if (forwardClientMessage) forwardClientMessage({ kind: 'setSceneConfig', config });
    else setSceneConfig(config, { source });
  }

  function followResults(race: SimState) {
    const { memo, latch } = nextResultsLatch(resultsMemo, race, sceneConfig());
    resultsMemo = memo;
    // Compared by content, so a freshly built latch with the same values causes no configuration
    // change on each race state.
    if (!equal(latch, sceneConfig().results.sessionLatch)) changeScene({ results: { sessionLatch: latch } });
    // Reads the configuration again, so it works with the latch stored just above. Swapping the
    // two steps would judge the boards by the old latch.
    const ended = boardsOfBefore(race, sceneConfig());
    if (ended) changeScene(ended);
  }

  // Null without a memory to write to or when forwarding; `start` and `keep` then do nothing.
  const onAir =
    options.onAirMemory && !forwardClientMessage
      ? keepOnAir(state, { announcement, bumpers, pitLane }, options.onAirMemory)
      : null;

  return {
    start: () => onAir?.start(),
    board,
    applyStateMessage: createStateMessages(
      { operator, notes, board, bumpers, cues, pitLane, tests },
      state,
      publisher,
    ),
    followRace(race) {
      if (forwardClientMessage) return;
      followResults(race);
      pitLane.follow(race);
      announcement.followRace(race);
      // Comes last so that the results, pit lane and announcement have already taken this state
      // when it is kept.
      onAir?.keep();
    },
    onPlayerLeft: bumpers.onPlayerLeft,
    stop() {
      // A new part with something to shut down has to join this list, as nothing else here stops
      // it.
      for (const part of [operator, announcement, board, cues, tests, bumpers]) part.stop();
    },
    operations: {
      setTheme,
      setSceneConfig,
      setChampionship,
      applyAnnouncement,
      onOperatorWords,
      toggleGrid(source = 'controller') {
        // Switches the grid and its feature together: with `active` false, the patch sets both
        // `grid.active` and `features.grid` to true.
        const active = !sceneConfig().grid.active;
        changeScene({ grid: { active }, features: { grid: active } }, source);
        // A forwarded change has not touched the local configuration, so the requested value is
        // returned; otherwise the answer is what the configuration now holds.
        return forwardClientMessage ? active : sceneConfig().grid.active;
      },
      setPitLane: pitLane.setPitLane,
      replayMoved: board.replayMoved,
      setTestReplayState: tests.setTestReplayState,
      pushStewardCue: cues.pushStewardCue,
      fireStewardCue: cues.fireStewardCue,
      holdStewardCues: cues.holdStewardCues,
      ...stings,
      // Has to stay below the `...stings` spread, which would otherwise put the unguarded version
      // back.
      forgetDesignStings(ids) {
        // A receiver's designs are its own, the configuration isn't.
        if (!forwardClientMessage) stings.forgetDesignStings(ids);
      },
      listBumpers: bumpers.listBumpers,
      triggerBumper: bumpers.triggerBumper,
      triggerAdBreak: bumpers.triggerAdBreak,
      clearBumper: bumpers.clearBumper,
      getAutoDirectorState: () => autoDirectorState(sceneConfig().autoDirector),
      // The patch is worked out against the current settings, then takes the same route as other
      // scene changes, so a receiver passes it on.
      setAutoDirectorConfig: (patch) => changeScene(autoDirectorPatch(sceneConfig().autoDirector, patch)),
    },
  };
}
