// What guests may be given, and the words for it.
import type { RelayControlRole, StewardGrants } from '#common/domain/bridge/relay.ts';
import { type CapabilityBucket, usualStewardGrants } from '#common/domain/remote.ts';

/**
 * The steward's seat is no box to tick among the capabilities: it is asked for by the steward flag
 * of an invitation.
 */
export type GuestCapability = Exclude<CapabilityBucket, 'steward'>;

/**
 * The order here is the order of allCapabilities. An entry added here also changes what counts as
 * everything in hasAllCapabilities.
 */
export const cloudTimingCapabilities: readonly {
  readonly id: GuestCapability;
  readonly labelKey: string;
}[] = [
  { id: 'cameras', labelKey: 'control.cloudTiming.cap.cameras' },
  { id: 'flags', labelKey: 'control.cloudTiming.cap.flags' },
  { id: 'replay', labelKey: 'control.cloudTiming.cap.replay' },
  { id: 'overlays', labelKey: 'control.cloudTiming.cap.overlays' },
  { id: 'raceAdmin', labelKey: 'control.cloudTiming.cap.raceAdmin' },
];
export const allCapabilities = cloudTimingCapabilities.map(({ id }) => id);

/**
 * Unlike the list above, this has a word for 'steward'. The satisfies clause makes a missing
 * bucket a type error, while the declared type lets any string be looked up and give undefined.
 */
export const capabilityChips: Readonly<Record<string, string | undefined>> = {
  cameras: 'control.cloudTiming.chip.cameras',
  flags: 'control.cloudTiming.chip.flags',
  replay: 'control.cloudTiming.chip.replay',
  overlays: 'control.cloudTiming.chip.overlays',
  raceAdmin: 'control.cloudTiming.chip.raceAdmin',
  steward: 'control.cloudTiming.chip.steward',
} satisfies Record<CapabilityBucket, string>;

export interface RolePreset {
  readonly role: RelayControlRole;
  readonly labelKey: string;
  readonly descriptionKey: string;
  readonly inviteKindKey: string;
  readonly capabilities: readonly GuestCapability[];
}

/**
 * No two presets may hold the same set, or matchRolePreset would only ever find the first of them.
 */
export const cloudTimingPresets: readonly RolePreset[] = [
  {
    role: 'director',
    labelKey: 'control.cloudTiming.preset.director',
    descriptionKey: 'control.cloudTiming.preset.directorDesc',
    inviteKindKey: 'control.cloudTiming.create.kind.director',
    capabilities: ['cameras', 'flags', 'raceAdmin'],
  },
  {
    role: 'timing',
    labelKey: 'control.cloudTiming.preset.timing',
    descriptionKey: 'control.cloudTiming.preset.timingDesc',
    inviteKindKey: 'control.cloudTiming.create.kind.timing',
    capabilities: ['overlays', 'raceAdmin'],
  },
  {
    role: 'replay',
    labelKey: 'control.cloudTiming.preset.replay',
    descriptionKey: 'control.cloudTiming.preset.replayDesc',
    inviteKindKey: 'control.cloudTiming.create.kind.replay',
    capabilities: ['replay', 'raceAdmin'],
  },
];

/** Null for a choice of the operator's own. */
export function matchRolePreset(capabilities: readonly string[]): RolePreset | null {
  // Order doesn't count: ['raceAdmin', 'replay'] is the replay preset. 'replay' alone matches none
  // and gives null.
  return cloudTimingPresets.find((preset) => isSameSet(preset.capabilities, capabilities)) ?? null;
}

export function hasAllCapabilities(capabilities: readonly string[]): boolean {
  return isSameSet(allCapabilities, capabilities);
}

/**
 * Equal length plus every own id present means equal sets, as long as own has no duplicates. A
 * repeated id in given makes it longer, so all five plus one repeat is not a match.
 */
function isSameSet(own: readonly string[], given: readonly string[]): boolean {
  return own.length === given.length && own.every((id) => given.includes(id));
}

/**
 * The usual grants with race administration switched on. chiefStewardGrants spreads this one, so
 * it has to be defined first.
 */
export const raceStewardGrants: StewardGrants = { ...usualStewardGrants, raceAdmin: true };
export const chiefStewardGrants: StewardGrants = { ...raceStewardGrants, directAir: true };

/** As many as sit on a large league's panel; a room has five places for those who take part anyway. */
export const MOST_STEWARDS = 5;

/** Why a steward's word doesn't reach the simulator. */
export function stewardSeatWarning(adminStatus: string, isAllowed: boolean): 'notAdmin' | 'roomOff' | null {
  // Being no admin comes first: with 'no' the answer is 'notAdmin' even when the room's switch is
  // off as well. Any other status leaves it to isAllowed.
  if (adminStatus === 'no') return 'notAdmin';
  return isAllowed ? null : 'roomOff';
}
