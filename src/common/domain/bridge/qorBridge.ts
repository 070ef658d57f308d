// The objects through which a window reaches the service, and their channels.
import type { AccountBridge } from './account.ts';
import type { AppBridge } from './app.ts';
import type { Events, EventValue } from './bridgeTypes.ts';
import type { ChampionshipBridge } from './championships.ts';
import type { CommunityBridge } from './community.ts';
import type { DataLinkBridge } from './dataLink.ts';
import type { LeagueBridge } from './league.ts';
import type { LiveryBridge } from './liveries.ts';
import type { BackupBridge, GraphicsBridge, HotkeyBridge, UpdateBridge } from './maintenance.ts';
import type { QorRally } from './rally.ts';
import type { RelayBridge } from './relay.ts';
import type { ReportBridge } from './reports.ts';
import type { RosterBridge } from './roster.ts';
import type { ScoringBridge } from './scoring.ts';
import type { SetupBridge } from './setups.ts';
import type { SimulatorBridge } from './simulator.ts';
import type { QorLocalCam, VideoBridge } from './video.ts';
import type { QorStudioAccess, WindowBridge } from './windows.ts';

/**
 * All slices share one set of names, and on this bridge a member's name is its channel too. Two
 * slices that declare the same name with different types don't compile together. A new slice has
 * to be listed here before its events appear in EventChannels.
 */
export interface QorBridge
  extends AppBridge,
    WindowBridge,
    SimulatorBridge,
    GraphicsBridge,
    UpdateBridge,
    BackupBridge,
    HotkeyBridge,
    AccountBridge,
    SetupBridge,
    RosterBridge,
    ChampionshipBridge,
    LeagueBridge,
    ReportBridge,
    RelayBridge,
    DataLinkBridge,
    VideoBridge,
    LiveryBridge,
    ScoringBridge,
    CommunityBridge {}

/** By the name of the object that the page gets. */
export interface Bridges {
  /**
   * These keys are also the prefixes of the channels. EventChannels spells them out as literals,
   * so a renamed key must be changed there as well.
   */
  qor: QorBridge;
  qorStudioAccess: QorStudioAccess;
  qorRally: QorRally;
  qorLocalCam: QorLocalCam;
}
export type BridgeName = keyof Bridges;

/** Each event's channel with what it carries. */
export type EventChannels = {
  /**
   * Without a prefix: 'onLiveRoomStatus' carries a LiveRoomStatus. Calls are left out, because
   * Events keeps just the names with "on" and a capital.
   */
  [M in keyof Events<QorBridge>]: EventValue<QorBridge[M]>;
} & {
  [M in keyof Events<QorStudioAccess> as `qorStudioAccess.${M}`]: EventValue<QorStudioAccess[M]>;
} & {
  [M in keyof Events<QorRally> as `qorRally.${M}`]: EventValue<QorRally[M]>;
} & {
  [M in keyof Events<QorLocalCam> as `qorLocalCam.${M}`]: EventValue<QorLocalCam[M]>;
};

/** "getAppVersion" on the main bridge, "qorRally.start" on the others. */
export function channelOf(bridge: BridgeName, member: string): string {
  // EventChannels builds the same names as types, so both must change together. No member may
  // contain a dot, or bridgeOfChannel would take its beginning for a bridge.
  return bridge === 'qor' ? member : `${bridge}.${member}`;
}

/**
 * The way back from channelOf: "qorRally.start" gives "qorRally", and "getAppVersion", having no
 * dot, gives "qor". The cast checks nothing, so the channel must be one that channelOf has made.
 */
export function bridgeOfChannel(channel: string): BridgeName {
  return channel.includes('.') ? (channel.split('.')[0] as BridgeName) : 'qor';
}
