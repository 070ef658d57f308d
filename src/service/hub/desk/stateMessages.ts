/*
 * Turns each state message into a call on the part of the desk that owns the matter, or on the
 * race model or the hub state directly. The returned function splits a message into its kind and
 * its fields, looks the kind up in one table and passes on the fields with the source. Most
 * entries just unpack fields; announcements and offers also check what is on air or already
 * settled before they act.
 */
import type { HubMessageFields, StateMessage } from '#common/domain/live/hubMessages.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { Bumpers } from './bumpers.ts';
import type { DeskBoard } from './deskBoard.ts';
import type { HubState } from './hubState.ts';
import type { NoteDesk } from './noteDesk.ts';
import type { OperatorState } from './operatorState.ts';
import type { PitLaneControl } from './pitLane.ts';
import type { StewardCues } from './stewardCues.ts';
import type { TestSignals } from './testSignals.ts';

/**
 * Mapped over every kind in StateMessage, so a new kind doesn't compile until the table below has
 * an entry for it.
 */
type Handlers = {
  [K in StateMessage['kind']]: (fields: HubMessageFields<K>, source: string) => void;
};

export interface MessageTargets {
  operator: OperatorState;
  notes: NoteDesk;
  board: DeskBoard;
  bumpers: Bumpers;
  cues: StewardCues;
  pitLane: PitLaneControl;
  tests: TestSignals;
}

/** Does what a message asks for. `source` says in the log who did it. */
export function createStateMessages(
  { operator, notes, board, bumpers, cues, pitLane, tests }: MessageTargets,
  state: HubState,
  publisher: RaceModel,
): (message: StateMessage, source?: string) => void {
  // Entries given as a bare method, such as notes.setNote, are called without their object and get
  // the source as second argument, so those methods must not rely on this.
  const handlers: Handlers = {
    setTheme: ({ theme }) => operator.setTheme(theme),
    setSceneConfig: ({ config, forceGrid = false }, source) =>
      operator.setSceneConfig(config, { source, forceGrid }),
    setAnnouncement({ text, by, offers, isReworded = false, cars, was }) {
      // Somebody else's words have taken the place of those that were to go.
      if (was !== undefined && was !== state.meta.announcement) return;
      // Two desks may answer the same offer at once: viewers read it a single time.
      const isUnanswered = !offers || publisher.settleOffers(offers);
      // Without offers the words go out at once. With offers, settleOffers must report that this
      // call settled them, unless the text is marked as reworded: then it is announced even if
      // another desk was first.
      if (isUnanswered || isReworded) cues.announce(text, by, offers, cars);
    },
    settleOffers({ offers }) {
      // Viewers get a new picture just when something was really settled.
      if (publisher.settleOffers(offers)) state.republish();
    },
    setSeriesName: ({ seriesId, name }) => operator.setSeriesName(seriesId, name),
    setClassName: ({ classId, name }) => operator.setClassName(classId, name),
    setClassColor: ({ classId, color }) => operator.setClassColor(classId, color),
    setTrackCorners: ({ trackId, corners }) => operator.setTrackCorners(trackId, corners),
    setSequenceState: ({ id, frame, holdMs }) => operator.setSequenceState(id, frame, holdMs),
    setCautionCause: ({ cause }) => state.publish({ cautionCause: cause }),
    adjustCaution: ({ delta }) => publisher.adjustCaution(delta),
    clearRaceList: ({ list }) => publisher.raceLists.clear(list),
    captureIncident: () => publisher.raceLists.capture(),
    setNote: notes.setNote,
    askDesk: board.ask,
    storeTyped: board.storeTyped,
    noteReplayUse: board.noteReplayUse,
    annotatePenalty: (change) => void publisher.annotatePenalty(change),
    strategyCommand: ({ cmd }) => publisher.strategyCommand(cmd),
    // The state here is the lane's, taken from the message, and hides the hub state of the same
    // name. The source is fixed, whoever sent the message.
    setPitLane: ({ state }) => pitLane.setPitLane(state, 'operator'),
    clearStewardCue: ({ id }) => cues.clearStewardCue(id),
    fireStewardCue: ({ id }) => cues.fireStewardCue(id),
    triggerBumper: ({ id }) => void bumpers.triggerBumper(id),
    triggerAdBreak: ({ ids }) => void bumpers.triggerAdBreak(ids),
    clearBumper: () => bumpers.clearBumper(),
    bumperEnded: ({ nonce, failed }) => bumpers.endBumper(nonce, failed),
    setTestFlag: ({ flag }) => tests.setTestFlag(flag),
    setTestPenalty: ({ carFlag }) => tests.setTestPenalty(carFlag),
    setTestPit: () => tests.setTestPit(),
    setTestFastestLap: () => tests.setTestFastestLap(),
    setTestFastestSector: () => tests.setTestFastestSector(),
    setTestMovers: () => tests.setTestMovers(),
    setTestReplayState: ({ state }) => tests.setTestReplayState(state),
    setTestHoldAll: ({ on }) => tests.setTestHoldAll(on),
  };
  return ({ kind, ...fields }, source = 'data-link') => {
    // The compiler can't tie the looked-up handler to the fields of the same message, so the cast
    // takes that link on trust from the StateMessage type.
    const handle = handlers[kind] as (fields: object, source: string) => void;
    handle(fields, source);
  };
}
