// Who may send which kind of command.
import { capabilityAllows, capabilityBuckets, type RemoteRole } from '#common/domain/remote.ts';

const { cameras, flags, overlays, replay, raceAdmin, steward } = capabilityBuckets;

const kindsOfRole: Readonly<Record<RemoteRole, readonly string[]>> = {
  steward,
  director: [...cameras, ...flags, ...raceAdmin],
  timing: [...overlays, ...raceAdmin],
  replay: [...replay, ...raceAdmin],
};

export function remoteRoleAllows(role: string, kind: string): boolean {
  return Object.hasOwn(kindsOfRole, role) && kindsOfRole[role as RemoteRole].includes(kind);
}

export interface SenderRights {
  steward: boolean;
  /** What the operator made of a controller; without one, and without capabilities, he may do everything. */
  role?: string | undefined;
  /** An empty list admits nothing to a controller. */
  capabilities?: readonly string[] | undefined;
}

export function isKindDenied({ steward, role, capabilities }: SenderRights, kind: string): boolean {
  const isListed = capabilities !== undefined && capabilityAllows(capabilities, kind);
  if (steward) return !remoteRoleAllows('steward', kind) && !isListed;
  if (kind === 'stewardChat' || kind === 'stewardDirectAir') return true;
  if (capabilities) return !isListed;
  return role !== undefined && !remoteRoleAllows(role, kind);
}
