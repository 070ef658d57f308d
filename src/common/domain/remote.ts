// What guests of a relay room may do. The director's situations and camera types stand with its settings.
import { isWholeWithin } from '../lib/isWholeWithin.ts';
import type { StewardGrants } from './bridge/relay.ts';
import type { SimFlag } from './enums.ts';
import type { SimCar } from './live/simState.ts';

export const relayProtocolVersion = 21;
export const oldestRelayProtocol = 1;

export function isRelayProtocol(version: unknown): boolean {
  return isWholeWithin(version, oldestRelayProtocol, relayProtocolVersion);
}

export const remoteRoles = ['steward', 'director', 'timing', 'replay'] as const;
export type RemoteRole = (typeof remoteRoles)[number];

/** Groups of commands that a guest may be given, in the order of their switches. */
export const capabilityBuckets = {
  cameras: ['cam', 'autoDirector', 'sting', 'bumper'],
  flags: ['flag'],
  replay: ['replay', 'incident'],
  overlays: ['overlay', 'popout', 'hLeaderboard', 'theme', 'customGraphic', 'overlayCue'],
  raceAdmin: ['raceAdmin', 'stewardMessage'],
  steward: ['stewardChat', 'stewardMessage', 'stewardDirectAir', 'raceAdmin'],
} as const;
export type CapabilityBucket = keyof typeof capabilityBuckets;

/** Whether any of the buckets admits the kind of command. */
export function capabilityAllows(buckets: readonly string[], kind: string): boolean {
  return buckets.some((bucket) => {
    if (!Object.hasOwn(capabilityBuckets, bucket)) return false;
    const kinds: readonly string[] = capabilityBuckets[bucket as CapabilityBucket];
    return kinds.includes(kind);
  });
}

/** Guests say "fcy" for what the simulator calls a caution. */
export const remoteFlags = ['green', 'yellow', 'fcy', 'red', 'white', 'checkered'] as const;
export type RemoteFlag = (typeof remoteFlags)[number];

export function simFlagOfRemote(flag: RemoteFlag): SimFlag {
  return flag === 'fcy' ? 'caution' : flag;
}

/** Of a steward's seat that tells none. */
export const usualStewardGrants: StewardGrants = {
  chat: true,
  important: true,
  approvalMessage: true,
  directAir: false,
  raceAdmin: false,
};

export const stewardMessageClasses = ['info', 'official', 'urgent'] as const;
export type StewardMessageClass = (typeof stewardMessageClasses)[number];

/** Bounds of the board's rate. */
export const boardRateHz = { min: 0.5, max: 20 } as const;

/** Fields of a board row in the order in which they are sent. */
export const relayRowManifest = [
  'carIdx',
  'position',
  'classPosition',
  'carNumber',
  'driverName',
  'team',
  'iRating',
  'licString',
  'className',
  'classColor',
  'startPosition',
  'lap',
  'gapToLeaderSec',
  'intervalSec',
  'classIntervalSec',
  'bestLapTimeSec',
  'lastLapTimeSec',
  'sectorTimes',
  'pitStopCount',
  'pitTimeSec',
  'lastPitLap',
  'tyreCompound',
  'incidentCount',
  'gear',
  'rpm',
  'speedKph',
  'topSpeedKph',
  'trackLoc',
  'carFlag',
  'lapDistPct',
  'pitBoxTimeSec',
  'stintLap',
  'stintTimeSec',
  'stintCount',
  'paceFlags',
  'lastPitLaneSec',
  'lastPitBoxSec',
] as const satisfies readonly (keyof SimCar)[];
export type RelayRowField = (typeof relayRowManifest)[number];
