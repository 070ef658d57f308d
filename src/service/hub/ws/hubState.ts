// The operator state that every page sees, and the road from a change to the pages.
import type { Topic } from '../../../common/domain/live/payloads.ts';
import { defaultSceneConfig } from '../../../common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '../../../common/domain/themes/state.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { HubMeta } from '../contracts.ts';
import type { FanOut } from './fanOut.ts';

export interface HubState {
  readonly meta: HubMeta;
  /** Replaces these fields. Pages see them when a topic's timer comes round, or after `republish`. */
  set(fields: Partial<HubMeta>): void;
  /** Sends the session to its readers at once. */
  republish(): void;
  /** Both: what the operator does shows at once. */
  publish(fields: Partial<HubMeta>): void;
}

export function createHubState(
  initial: Partial<HubMeta> | undefined,
  publisher: RaceModel,
  fanOut: FanOut,
  hasReaders: (topic: Topic) => boolean,
): HubState {
  let meta: HubMeta = { ...defaultMeta, ...initial };
  publisher.setMeta(meta);

  function set(fields: Partial<HubMeta>) {
    meta = { ...meta, ...fields };
    publisher.setMeta(meta);
  }
  function republish() {
    const envelope = hasReaders('session') ? publisher.snapshot('session') : null;
    if (envelope) fanOut.broadcast('session', envelope);
  }
  return {
    get meta() {
      return meta;
    },
    set,
    republish,
    publish(fields) {
      set(fields);
      republish();
    },
  };
}

const defaultMeta: HubMeta = {
  rosterLoaded: false,
  liveryCacheWarm: false,
  theme: defaultThemeState,
  sceneConfig: defaultSceneConfig,
  announcement: null,
  seriesNames: {},
  classNames: {},
  classColors: {},
  trackCorners: {},
  activeBumper: null,
  obsSources: { program: 0, programSizes: [], overlays: [], overlaySizes: [] },
  stewardCue: null,
  championship: null,
  championshipsAll: null,
  championshipEntriesClosed: false,
  championshipId: '',
  pitLane: null,
  cautionCause: null,
  activeSequences: [],
  driverProfiles: null,
  driverContext: null,
  displayNumbers: null,
  health: null,
  telemetrySource: null,
  leagueId: 0,
  split: null,
  chatLines: [],
  themeLinkedDocIds: [],
  dataLink: null,
  subsessionFinishes: [],
  championshipCloud: null,
  championshipSheetSource: null,
  yazrekActive: false,
  yazrekMeta: null,
};
