import type { MessageTemplate } from '#common/document/textLists.ts';
import type { RelayAnswer, RelayStatus } from '#common/domain/bridge/relay.ts';
import type { StudioAccess } from '#common/domain/bridge/windows.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { DataScopeStores } from '../document/store/createDataScopeStores.ts';
import type { Route } from '../hub/contracts.ts';
import type { ImageCache } from '../hub/images/contracts.ts';
import type { SendFromElsewhere } from '../hub/server/files.ts';
import type { FindArt, PictureOptions } from '../hub/server/pictures.ts';
import type { ClipLibrary, DataFeeds } from '../hub/stores/contracts.ts';
import type { ChampionshipSheets } from '../league/championships/contracts.ts';
import type { RaceOwners } from '../league/contracts.ts';
import type { HostedBackend } from '../league/hosted/contracts.ts';
import type { RosterFile } from '../league/roster/rosterFile.ts';
import type { ScoredDriver } from '../league/scoring/mapRoster.ts';
import type { OfficialSeasons } from '../league/season/contracts.ts';
import type { SimDataClient } from '../league/webData/contracts.ts';
import type { Environment } from '../lib/environment.ts';
import type { Folders } from '../lib/folders.ts';
import type { Log } from '../lib/log.ts';
import type { openRaceStores } from '../race/store/openRaceStores.ts';
import type { LinkEnvSettings } from '../relay/datalink/linkEnvSettings.ts';
import type { AppRuntime, AppRuntimeOptions } from '../runtime/contracts.ts';
import type { SecretBox } from '../settings/secretBox.ts';
import type { SettingsStore } from '../settings/store.ts';
import type { Simulator } from '../sim/types.ts';
import type { HostedAccount } from './account/contracts.ts';
import type { BridgeServer } from './bridge/server.ts';
import type { DesktopHost } from './host/desktopHost.ts';
import type { StopStep } from './quit.ts';
import type { ShowUsage } from './usage/showUsage.ts';

/** What stands before the first room opens. */
export interface RoomDeps {
  appVersion: string;
  env: Environment;
  folders: Folders;
  settings: SettingsStore;
  secretBox: SecretBox;
  simulator: Simulator;
  host: DesktopHost;
  usage: ShowUsage;
  log: Log;
  account: HostedAccount;
  hosted: HostedBackend;
  /** Who may change looks, graphics and tables on this machine. */
  studioAccess(): StudioAccess;
  /** Hands a command to the window that runs it; false when none is open. */
  fireCommand(id: string): boolean;
  /** Quits, and starts again. */
  restart(): void;
  /** The program ends only to start again. */
  isRestarting(): boolean;
  linkEnv: LinkEnvSettings;
  links: RoomLinks;
}

type RoomOption =
  | 'league'
  | 'linkReceiver'
  | 'customData'
  | 'damage'
  | 'carImages'
  | 'shots'
  | 'saveIncidentCapture'
  | keyof Awaited<ReturnType<typeof openRaceStores>>;

/** What a room brings along. The broadcast runs without any of it. */
export interface Room {
  /** What the runtime takes from it. Several rooms may answer parts of `league`; all else belongs to one. */
  runtime?: Partial<Pick<AppRuntimeOptions, RoomOption>>;
  /** Where the hub finds pictures that it doesn't keep itself. */
  pictures?: RoomPictures;
  /** `pictures` are those of all rooms. Of two routes with one address the earlier room's wins. */
  routes?(runtime: AppRuntime, pictures: RoomPictures): readonly Route[];
  /** Offers calls to the windows, once the runtime stands. */
  register?(bridge: BridgeServer, runtime: AppRuntime): void;
  /** Before the runtime stops; those of all rooms run side by side. */
  stop?: StopStep | readonly StopStep[];
  /** By the file's name in the archive for whoever helps the operator; without secrets. */
  diagnostics?: Readonly<Record<string, () => unknown>>;
}

export type RoomPictures = Pick<PictureOptions, 'headshotFile' | 'leagueLogo' | 'eventArt'>;

/**
 * What rooms and their parts ask of each other. Each member is set by the one that opens with it, so read it when you
 * need it, not when you open; absent means that nobody offers it.
 */
export interface RoomLinks {
  dataScopes?: DataScopeStores;
  images?: ImageCache;
  clips?: ClipLibrary;
  /** On a machine that shows another machine's race: where that one serves the picture of a car. */
  linkRenderUrl?(paintUrl: string): string;
  /** There too: sends a file that was uploaded on that one. */
  linkMedia?: SendFromElsewhere;
  /** There too: that one's pictures of the season. */
  linkArt?: FindArt;
  /** This machine's. */
  art?: FindArt;
  feeds?: DataFeeds;
  roster?: RosterFile;
  seasons?: OfficialSeasons;
  raceOwners?: RaceOwners;
  sheets?: ChampionshipSheets;
  /** Asks for the past of the league at once. */
  refreshHistory?(): void;
  syncChampionship?(id: string): Promise<{ ok: boolean }>;
  /** Of all drivers, with their photos. Those that may still be seen are asked for again. */
  forgetProfiles?(): Promise<void>;
  /** A league has withdrawn: what is remembered of races names its drivers as the simulator does. */
  forgetLeagueNames?(isClosing: boolean): Promise<void>;
  /** The outside scoring service's. */
  scoring?: {
    championship(): ChampionshipStore | null;
    schedule(): readonly ScheduleRound[] | null;
    /** By customer id. Another map after every change. */
    roster(): ReadonlyMap<number, ScoredDriver>;
  };
  /** The messages that the league has written for its race control; null without any. */
  rcTemplatesCustom?(): readonly MessageTemplate[] | null;
  /** The simulator's web data. */
  simData?: SimDataClient;
  /** Null when the list can't be read. */
  leagues?: { list(): Promise<readonly { leagueId: string; name: string; grantedBy?: string }[] | null> };
  /** The league's banner for a car's paint. */
  banner?(car: {
    carPath: string;
    custId: number;
  }): Promise<{ file: string; hash: string; format: 'png' | 'tga' } | 'no-banner' | 'not-on-roster'>;
  /** Pictures of cars begin to show them. */
  refreshBanners?(): void;
  relay?: {
    status(): RelayStatus;
    open(openedWith: NonNullable<RelayStatus['openedWith']>): Promise<RelayStatus>;
    close(): Promise<unknown>;
    setPublicListed(on: boolean, name?: string): Promise<RelayAnswer<unknown>>;
    attachLeague(
      leagueId: string | null,
    ): Promise<RelayAnswer<{ attached: boolean; leagueName?: string; liveName?: string }>>;
  };
}
