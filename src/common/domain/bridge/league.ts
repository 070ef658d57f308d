// The hosted league: its people, its official results and its live pages.
import type { ProfilesSettings } from '../settings.ts';
import type { OwnDriverProfile } from './account.ts';
import type { Subscribe } from './bridgeTypes.ts';

export interface LeagueBridge {
  getProfilesSettings(): Promise<ProfilesSettings>;
  /** Answers what was stored, which can differ. */
  setProfilesSettings(settings: ProfilesSettings): Promise<ProfilesSettings>;
  /**
   * The answer's type isn't tied to the action: after 'rosterList' the compiler still takes
   * `roster` for possibly absent, so a caller checks for the list that it asked for.
   */
  leagueAction(action: LeagueAction): Promise<LeagueActionAnswer>;
  /** Asks again what the drivers of the field say of themselves. */
  refreshDriverProfiles(): Promise<void>;
  /** Customer id → note. */
  getLeagueNotes(leagueId: string): Promise<{ notes: Record<string, string>; canEdit: boolean }>;
  /**
   * Takes the id as a number, while getLeagueNotes answers a record with text keys: the note set
   * for 1234 is found there under "1234".
   */
  setLeagueNote(leagueId: string, custId: number, text: string): Promise<LeagueActionAnswer>;
  listLeagueSeasons(): Promise<{ ok: true; leagueId: string; series: LeagueSeries[] } | Failure>;
  leagueImportCheck(championshipId: string): Promise<LeagueImportCheck>;
  /**
   * The answer's `staged.importId` is what leagueImportStatus needs, together with the same
   * `leagueId`. StagedImport doesn't repeat the league, so the caller has to keep it.
   */
  leagueImportStage(request: {
    championshipId: string;
    leagueId: string;
    /**
     * Either a season by its id, or a series with the name of a season; the second form has no
     * season id to give.
     */
    target: { seasonId: string } | { seriesId: string; seasonName: string };
  }): Promise<{ ok: true; staged: StagedImport } | (Failure & { problems?: string[] })>;
  leagueImportStatus(request: {
    leagueId: string;
    importId: string;
  }): Promise<{ ok: true; status: ImportStatus } | Failure>;
  leagueResultConfirmCheck(championshipId: string): Promise<ConfirmCheck>;
  /**
   * Both values come from leagueResultConfirmCheck: `scoringSeq` directly, `resultSetId` out of
   * its `submission`. Either can be null or absent there, so a page has to rule that out before it
   * can call this.
   */
  leagueResultConfirm(
    championshipId: string,
    scoringSeq: number,
    resultSetId: string,
  ): Promise<ConfirmAnswer>;
  leagueResultHubUrl(championshipId: string): Promise<string | null>;
  leagueAutoConfirmGet(championshipId: string): Promise<AutoConfirmAnswer>;
  leagueAutoConfirmSet(request: {
    championshipId: string;
    postToDiscord: boolean;
    moveFromEnabledAt?: string;
  }): Promise<AutoConfirmAnswer>;
  /**
   * `expectEnabledAt` pairs with `holder.enabledAt` in AutoConfirmInfo, so the request names the
   * holder that the page has seen, not just the championship.
   */
  leagueAutoConfirmOff(request: {
    championshipId: string;
    expectEnabledAt: string;
  }): Promise<AutoConfirmAnswer>;
  getLeagueStandingsStatus(): Promise<StandingsPublishStatus>;
  publishLeagueStandingsNow(): Promise<StandingsPublishStatus>;
  leagueLiveGetStatus(): Promise<LeagueLiveStatus>;
  /**
   * Carries the same type that leagueLiveGetStatus answers, so one handler can take both the first
   * reading and the later changes.
   */
  onLeagueLiveStatus: Subscribe<LeagueLiveStatus>;
  liveRoomGetStatus(): Promise<LiveRoomStatus>;
  onLiveRoomStatus: Subscribe<LiveRoomStatus>;
  liveRoomGoLive(): Promise<LiveRoomStatus>;
  liveRoomStop(): Promise<LiveRoomStatus>;
  getLiveSettings(): Promise<LiveSettings>;
  /**
   * Partial reaches one level down: `{ liveRoom: { autoOpen: true } }` is enough by itself, but a
   * change to `leagueLive` must name all three of its fields, also those that stay.
   */
  setLiveSettings(change: Partial<LiveSettings>): Promise<LiveSettings>;
}

export interface Failure {
  ok: false;
  error: string;
}

/**
 * 'list' and 'create' stand apart because they have no league to name yet; the intersection adds
 * `leagueId` to all the others. Testing `type` narrows to the right fields: 'rename' needs `{
 * type: 'rename', leagueId, name }`. Types that share one line share their fields too, so a new
 * action with a field of its own needs its own line.
 */
export type LeagueAction =
  | { type: 'list' }
  | { type: 'create'; name: string }
  | ({ leagueId: string } & (
      | { type: 'rename'; name: string }
      | { type: 'delete' | 'memberList' | 'rosterList' }
      | { type: 'memberInvite'; email: string; role: string }
      | { type: 'memberRemove'; memberId: string }
      | { type: 'rosterAdd'; entries: RosterStub[] }
      | { type: 'rosterRemove' | 'markReviewed' | 'photoRevoke'; custId: number }
      | { type: 'stubSet'; custId: number; stub: Omit<RosterStub, 'custId'> }
      | { type: 'noteSet'; custId: number; notes: string }
      | { type: 'photoApprove'; custId: number; photoHash: string }
      | { type: 'inviteCreate'; custId: number; email?: string }
      | { type: 'inviteRevoke'; inviteId: string }
      | { type: 'importRoster'; source: string; iracingLeagueId?: number }
    ));

/**
 * One shape for all actions: which list is filled depends on the action, and the type leaves each
 * of them optional. `imported` is in both branches, so a failed import can still have changed the
 * roster.
 */
export type LeagueActionAnswer =
  | {
      ok: true;
      leagues?: LeagueSummary[];
      members?: LeagueMember[];
      roster?: LeagueRosterEntry[];
      leagueId?: string;
      imported?: { added: number; skipped: number; duplicates: number };
      inviteLink?: string;
    }
  | {
      ok: false;
      code: string;
      message?: string;
      /** What an import had added before it was broken off. */
      imported?: { added: number; skipped: number; duplicates: number };
    };

export interface LeagueSummary {
  leagueId: string;
  name: string;
  owner: boolean;
  role?: string;
  /** The league that granted its broadcast. */
  grantedBy?: string;
  broadcastGrant: boolean;
  rosterCount: number;
}
export interface LeagueMember {
  memberId: string;
  email?: string;
  name?: string;
  role: string;
}
/**
 * Just the id is required, so an entry for 'rosterAdd' may be a bare `{ custId: 1234 }`. 'stubSet'
 * and LeagueRosterEntry leave the id out of the stub because they carry it beside it.
 */
export interface RosterStub {
  custId: number;
  stubDisplayName?: string;
  stubTeam?: string;
  stubCarNumber?: string;
  stubCountry?: string;
  stubHometown?: string;
}
/**
 * Keeps the driver's words and the league's apart, so neither overwrites the other; whoever shows
 * a name has to choose between them. `photoHash` is added here because OwnDriverProfile omits it,
 * and 'photoApprove' wants it along with `custId`: an approval names one picture, not just the
 * driver.
 */
export interface LeagueRosterEntry {
  custId: number;
  /** What the driver has claimed. */
  profile: (OwnDriverProfile & { photoHash?: string }) | null;
  /** What the league has noted. */
  context: Omit<RosterStub, 'custId'> & {
    photoApproved?: boolean;
    changedSinceReview?: boolean;
    notes?: string;
  };
  photoUrl: string | null;
}

export interface LeagueSeries {
  id: string;
  name: string;
  seasons: { id: string; name: string }[];
}
/**
 * `ok` alone doesn't lead to `problems`: a caller must also test `error`, since 'NOT_FOUND' comes
 * without them.
 */
export type LeagueImportCheck =
  | {
      ok: true;
      source: string;
      championshipName: string;
      rounds: number;
      entries: number;
      expected: number;
    }
  | { ok: false; error: 'NOT_FOUND' }
  | { ok: false; error: 'CANNOT_IMPORT'; problems: string[] };
export interface StagedImport {
  importId: string;
  reviewUrl: string;
  /**
   * The differences are unknown to the compiler: their number can be shown as it is, but their
   * content must be narrowed before use.
   */
  check: { identical: boolean; differences: unknown[]; teamDifferences: unknown[] };
}
export interface ImportStatus {
  importId: string;
  status: 'staged' | 'applied' | 'cancelled' | 'replaced';
  seasonId: string | null;
  result: { created: number; replaced: number; skipped: number; warnings: unknown[] } | null;
}

/**
 * Not a union: the type doesn't tie `canConfirm` or `reason` to the other fields. Even with
 * 'ready' a page has to check `submission` and `scoringSeq` for itself.
 */
export interface ConfirmCheck {
  canConfirm: boolean;
  reason:
    | 'ready'
    | 'blocked'
    | 'noSubmission'
    | 'signedOut'
    | 'failed'
    | 'unsupported'
    | 'rateLimited'
    | 'notFound'
    | 'forbidden';
  role?: string | null;
  blockers?: { code: string; message: string }[];
  pending?: { code: string }[];
  summary?: {
    seasonName: string;
    roundLabel: string;
    sessionLabel: string;
    drivers: number;
    winner: string | null;
  } | null;
  scoringSeq?: number | null;
  submission?: {
    resultSetId: string;
    leagueId: string;
    seasonId: string;
    eventId: string | null;
    sessionId: string | null;
    warnings: { code: string }[];
    at: string;
  } | null;
  message?: string | null;
}
export type ConfirmAnswer =
  | { ok: true; standingsVersion: number | null; synced: boolean }
  | {
      ok: false;
      reason: 'stale' | 'notAllowed' | 'refused' | 'iracingUnavailable' | 'busy' | 'uncertain' | 'failed';
      check?: ConfirmCheck;
      code?: string;
      message?: string;
    };

/** Which machine of the league confirms results by itself. */
export interface AutoConfirmInfo {
  status: 'on' | 'moved' | 'held' | 'off' | 'none';
  holder: {
    machineLabel: string;
    enabledBy: string;
    enabledAt: string;
    postToDiscord: boolean;
    thisMachine: boolean;
  } | null;
  movedAway: { to: string; at: string; by: string } | null;
  canManage: boolean;
}
export type AutoConfirmAnswer =
  | { ok: true; info: AutoConfirmInfo }
  | {
      ok: false;
      reason: 'signedOut' | 'unsupported' | 'notOfficial' | 'forbidden' | 'error';
      message?: string;
    };

/**
 * The last success may be told in any state, so an 'error' can still show when the standings last
 * went out. In 'published' the intersection makes `publishedAt` and `drivers` required, and they
 * need no check there.
 */
export type StandingsPublishStatus = {
  /** Name of the bound championship. */
  championship?: string;
  /** Of the last success. */
  publishedAt?: string;
  drivers?: number;
} & (
  | { state: 'off' | 'noLeague' }
  | { state: 'unavailable'; reason: string }
  | { state: 'waiting'; reason?: 'otherChampionship' }
  | { state: 'published'; publishedAt: string; drivers: number }
  | { state: 'error'; reason: string; stopped: boolean }
);

/**
 * The names and the pill exist in 'publishing' alone, so a display must test `state` before it
 * reads them.
 */
export type LeagueLiveStatus =
  | { state: 'off' }
  | { state: 'idle'; manualRoom?: boolean }
  | { state: 'error'; error: string }
  | {
      state: 'publishing';
      pill: string;
      leagueName: string;
      eventLabel: string;
      sessionKind: string;
    };

export interface LiveRoomStatus {
  button: 'hidden' | 'live' | 'opening' | 'error' | 'flash' | 'off';
  autoOpen: boolean;
  /** Only while open. */
  link?: string;
  viewerLink?: string;
  /** Only while attached to a league. */
  leagueName?: string;
  autoOpened: boolean;
  error: string | null;
}

export interface LiveSettings {
  leagueLive: { enabled: boolean; adoptOpenRoom: boolean; publicName: string };
  liveRoom: { autoOpen: boolean };
}
