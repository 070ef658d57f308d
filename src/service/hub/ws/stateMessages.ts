/*
 * Turns a state message into one call: its kind picks a handler from a table, and its other fields
 * go to the operator state, the hub state or the race publisher. A kind without a handler ends in
 * notBuilt, which gets its name in quotes.
 */
import type { HubMessageFields, StateMessage } from '../../../common/domain/live/hubMessages.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { HubState } from './hubState.ts';
import { notBuilt } from './openParts.ts';
import type { OperatorState } from './operatorState.ts';

/**
 * Ties each handler's fields to its own kind. Entries are optional, so a kind that is missing from
 * the table is no type error and shows only when such a message comes.
 */
type Handlers = {
  [K in StateMessage['kind']]?: (fields: HubMessageFields<K>, source: string) => void;
};

/** Does what a message asks for. `source` says in the log who did it. */
export function createStateMessages(
  operator: Omit<OperatorState, 'stop'>,
  state: HubState,
  publisher: RaceModel,
): (message: StateMessage, source?: string) => void {
  const handlers: Handlers = {
    setTheme: ({ theme }) => operator.setTheme(theme),
    // The one handler that passes the source on. A message without forceGrid counts as false.
    setSceneConfig: ({ config, forceGrid = false }, source) =>
      operator.setSceneConfig(config, { source, forceGrid }),
    setAnnouncement: ({ text }) => operator.applyAnnouncement(text),
    setSeriesName: ({ seriesId, name }) => operator.setSeriesName(seriesId, name),
    setClassName: ({ classId, name }) => operator.setClassName(classId, name),
    setClassColor: ({ classId, color }) => operator.setClassColor(classId, color),
    setTrackCorners: ({ trackId, corners }) => operator.setTrackCorners(trackId, corners),
    setSequenceState: ({ id, frame }) => operator.setSequenceState(id, frame),
    setCautionCause: ({ cause }) => state.publish({ cautionCause: cause }),
    adjustCaution: ({ delta }) => publisher.adjustCaution(delta),
    // void drops what the call returns: nobody here waits for it.
    annotatePenalty: (change) => void publisher.annotatePenalty(change),
    strategyCommand: ({ cmd }) => publisher.strategyCommand(cmd),
  };
  return ({ kind, ...fields }, source = 'data-link') => {
    // TypeScript can't tie a handler looked up by a variable kind to the fields of that same kind,
    // hence the cast. The table above has already checked each pair.
    const handle = handlers[kind] as ((fields: object, source: string) => void) | undefined;
    if (handle) handle(fields, source);
    else notBuilt(`"${kind}"`);
  };
}
