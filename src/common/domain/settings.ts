// Everything the operator's installation remembers in "settings.json". Design records lie in files of their own.
import type { ChampionshipStore } from '../league/points/types.ts';
import type { ShowNotes } from './live/showNotes.ts';
import type { SceneConfig } from './scene/sceneConfig.ts';
import type { LinkedSim, SimId } from './simulators.ts';
import type { ThemeState } from './themes/state.ts';
import type { TrackCorner } from './tracks.ts';

export interface Settings {
  readonly schemaVersion: 1;
  readonly theme: ThemeState;
  readonly sceneConfig: SceneConfig;
  /** By series id. */
  readonly seriesNames: Readonly<Record<number, string>>;
  /** By class id. */
  readonly classNames: Readonly<Record<number, string>>;
  /** By class id, "#rrggbb". */
  readonly classColors: Readonly<Record<number, string>>;
  /** By track id. */
  readonly trackCorners: Readonly<Record<number, TrackCorner[]>>;
  readonly showNotes: ShowNotes;
  /** The simulator's league whose standings and roster are shown; 0 for none. */
  readonly leagueId: number;
  readonly cleanNames: boolean;
  readonly simulator: SimId;
  /** False until the operator picks a simulator: the mock race runs. */
  readonly simulatorChosen: boolean;
  /** Passwords encrypted; read them with `getSimulatorLink`. */
  readonly simulatorLinks: Readonly<Record<LinkedSim, SimulatorLink>>;
  readonly championships: Readonly<Record<string, StoredChampionship>>;
  readonly activeChampionshipId: string;
  /** Encrypted; read them with `getChampionshipSheetToken`. */
  readonly championshipSheetTokens: Readonly<Record<string, string>>;
  /** Absent while the default scope is active. */
  readonly activeDataScope?: string;
  /** By name. */
  readonly seriesProfiles: Readonly<Record<string, SeriesProfile>>;
  /** Series id → profile name. */
  readonly seriesBindings: Readonly<Record<string, string>>;
  /** Simulator league id → profile name. */
  readonly leagueBindings: Readonly<Record<string, string>>;
  readonly loadedSetup: LoadedSetup | null;
  readonly profiles: ProfilesSettings;
  readonly yazrek: {
    readonly enabled: boolean;
    /** Where the scoring service answers. */
    readonly address?: string;
  };
  readonly liverySyncEnabled: boolean;
  readonly carCompositeEnabled: boolean;
  readonly ndiOutput: NdiSettings;
  /** `sender`: others may show this machine's race, also after a restart. */
  readonly dataLink: { readonly receiver: DataLinkTarget | null; readonly sender: DataLinkSending | null };
  /** Null until the operator decided. */
  readonly telemetryConsent: boolean | null;
  readonly policyAcceptedVersion: string | null;
  readonly firstRunLoginSeen: boolean;
  readonly studioAccess: { readonly operatorMode: boolean; readonly brandControls: boolean };
  readonly previewsOnTop: boolean;
  readonly previewOverlay: boolean;
  readonly startMaximized: boolean;
  readonly gpuMode: string;
  /** League ids whose notice was dismissed, oldest first. */
  readonly onAirNoticeDone: readonly string[];
  readonly allowRemoteRaceAdmin: boolean;
  /** Who writes in the stewards' chat; without a name "Broadcaster". */
  readonly stewardOperator: { readonly name: string; readonly color: string };
  readonly relayOptions: RelayOptions;
  readonly liveRoom: { readonly autoOpen: boolean };
  readonly leagueLive: {
    readonly enabled: boolean;
    readonly adoptOpenRoom: boolean;
    readonly publicName: string;
  };
  /** Encrypted. */
  readonly defaultSheetToken: string;
  /** Set by the operator; "" takes the deployment's. */
  readonly backend: { readonly url: string; readonly publishableKey: string };
  readonly windows: WindowMemory;
  /** The version of the last run, "" before the first. */
  readonly lastRunVersion: string;
  readonly machineId: string;
  /** What a page on another machine must show to be let in. */
  readonly lanAccessKey: string;
}

/** Where a simulator is found that speaks over the network. */
export interface SimulatorLink {
  readonly host: string;
  readonly port: number;
  readonly password: string;
  /** For cameras and replays. */
  readonly commandPassword: string;
}

export interface StoredChampionship extends ChampionshipStore {
  /** Counts the saves. */
  readonly revision: number;
  /** Only to be looked at until somebody chooses it. */
  readonly waits?: boolean;
}

/** A league's whole look and data under one name, to switch between broadcasts. */
export interface SeriesProfile {
  readonly name: string;
  readonly savedAt: string;
  readonly theme: ThemeState;
  readonly sceneConfig: SceneConfig;
  readonly localStorage: Readonly<Record<string, string>>;
  readonly roster?: { readonly csv: string };
  readonly standingsLeagueId?: number;
  readonly activeChampionshipId?: string;
  readonly classes?: ClassLook;
  readonly league?: SetupLeague;
}

/** What a league calls its classes and how it colours them, where it isn't as in the simulator; by class id. */
export interface ClassLook {
  readonly names: Settings['classNames'];
  readonly colors: Settings['classColors'];
}

export interface SetupLeague {
  readonly id: string;
  readonly name: string;
  readonly dataScope: string;
  readonly cloudLeagueId?: string | null;
}

/** The set-up loaded last, with the fingerprint of the look right after loading. */
export interface LoadedSetup {
  readonly name: string;
  readonly baseline: string;
  readonly loadedAt: string;
}

export interface ProfilesSettings {
  readonly applyToBroadcast: boolean;
  readonly leagueId: string | null;
  readonly publishStandings: boolean;
  readonly standingsChampionshipId: string | null;
  readonly offlineTestMode: boolean;
}

export interface NdiSettings {
  readonly enabled: boolean;
  readonly sourceName: string;
  readonly width: number;
  readonly height: number;
  readonly fps: number;
  readonly alpha: boolean;
}

export interface DataLinkTarget {
  readonly host: string;
  readonly port: number;
  readonly code: string;
  readonly name: string;
  /** Since it has greeted: by this it is known again at another address. */
  readonly senderId?: string;
}

export interface DataLinkSending {
  readonly name: string;
  readonly role: 'live' | 'replay' | 'spare';
  readonly code: string;
}

export interface RelayOptions {
  readonly accessMode: string;
  readonly maxViewers: number;
  readonly maxControllers: number;
  readonly publicColumns: boolean;
}

export interface WindowBounds {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly maximized: boolean;
}

export interface WindowMemory {
  /** By window key. */
  readonly bounds: Readonly<Record<string, WindowBounds>>;
  /** What was open at the last exit. */
  readonly open: readonly { readonly key: string; readonly title: string }[];
}

/** What became of a settings file that could not be read at start. */
export interface SettingsRecovery {
  /** Where the damaged file lies now; null when it could not be moved. */
  readonly quarantined: string | null;
  /** The backup that was used; null when the defaults were. */
  readonly backup: string | null;
  readonly reason: string;
}
