// Which driver has which camera: the records change as one patch, so that a USB camera never serves two.
import type { CamDevice } from '#common/domain/localCams.ts';
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { isCamUsable } from '../../core/cameras/crewCams.ts';

/** A USB camera, on another machine when one is named. */
export type RigCamera = CamDevice & { readonly machine?: string };
export type CamPatch = Record<string, CamLink | null>;

/** Null when there is no stream either. */
export function streamOnly(link: CamLink | undefined): CamLink | null {
  const stream = streamOf(link);
  return stream.streamId ? stream : null;
}

export function asLocalCamera(link: CamLink | undefined, { deviceId, label, machine }: RigCamera): CamLink {
  const local = { deviceId, label, ...(machine && { machine }) };
  return { ...streamOf(link), source: 'local', local };
}

/** Back to the stream; the USB camera is remembered. */
export function keepLocalDevice(link: CamLink): CamLink | null {
  return link.local ? { ...streamOf(link), local: link.local } : streamOnly(link);
}

export function backToLocalCamera(link: CamLink | undefined): CamLink | null {
  return link?.local ? asLocalCamera(link, link.local) : null;
}

function streamOf(link: CamLink | undefined): CamLink {
  const params = link?.params?.trim();
  return { streamId: link?.streamId.trim() ?? '', ...(params && { params }) };
}

/** The next driver without a camera, else one with a stream only. */
export function nextDriverForCamera(
  drivers: readonly { readonly custId: number }[],
  cams: DriverCams,
  skip: number | null = null,
): number | null {
  const open = drivers.filter(({ custId }) => custId !== skip && cams[custId]?.source !== 'local');
  return (open.find(({ custId }) => !cams[custId]?.streamId.trim()) ?? open[0])?.custId ?? null;
}

export function driverUsingDevice(cams: DriverCams, deviceId: string): number | null {
  const user = Object.entries(cams).find(
    ([, link]) => link.source === 'local' && link.local?.deviceId === deviceId,
  );
  return user ? Number(user[0]) : null;
}

/** Takes the device from all others that have or remember it. */
export function releaseDeviceElsewhere(cams: DriverCams, deviceId: string, keeper: number): CamPatch {
  return Object.fromEntries(
    Object.entries(cams)
      .filter(([custId, { local }]) => Number(custId) !== keeper && local?.deviceId === deviceId)
      .map(([custId, link]) => [custId, streamOnly(link)]),
  );
}

/** Another driver whose camera is the one that this driver's record names. */
export function sharedDeviceDriver(cams: DriverCams, custId: number): number | null {
  const deviceId = cams[custId]?.local?.deviceId;
  if (deviceId === undefined) return null;
  const { [custId]: _own, ...others } = cams;
  return driverUsingDevice(others, deviceId);
}

export function withCamPatch(cams: DriverCams, patch: CamPatch): DriverCams {
  const links = Object.entries({ ...cams, ...patch }).filter(
    (entry): entry is [string, CamLink] => !!entry[1],
  );
  return Object.fromEntries(links);
}

export interface DriverCamRosterRow {
  readonly custId: number;
  readonly name: string;
  /** May be empty. */
  readonly carNumber: string;
  readonly inSession: boolean;
  readonly inRoster: boolean;
}

/** Everybody who may have a camera: the cars of the session first, then the operator's list, then who has one already. */
export function driverCamRoster(
  cars: readonly { readonly custId: number; readonly driverName: string; readonly carNumber: string }[],
  roster: readonly { readonly custId: number; readonly name: string }[],
  cams: DriverCams,
): DriverCamRosterRow[] {
  const rows = new Map<number, DriverCamRosterRow>();
  const add = (custId: number, name: string, facts: Partial<DriverCamRosterRow>) => {
    if (!Number.isSafeInteger(custId) || custId <= 0) return;
    const known = rows.get(custId);
    const row = known ?? {
      custId,
      name: name || `#${custId}`,
      carNumber: '',
      inSession: false,
      inRoster: false,
    };
    rows.set(custId, { ...row, ...facts });
  };
  for (const { custId, driverName, carNumber } of cars) {
    if (!rows.has(custId)) add(custId, driverName, { carNumber, inSession: true });
  }
  for (const { custId, name } of roster) add(custId, name, { inRoster: true });
  for (const [custId, link] of Object.entries(cams)) if (isCamUsable(link)) add(Number(custId), '', {});
  const rank = ({ inSession, inRoster }: DriverCamRosterRow) => (inSession ? 0 : inRoster ? 1 : 2);
  return [...rows.values()].sort(
    (a, b) =>
      rank(a) - rank(b) || numberOf(a) - numberOf(b) || a.name.localeCompare(b.name) || a.custId - b.custId,
  );
}

/** Those without one come last. */
function numberOf({ carNumber }: DriverCamRosterRow): number {
  return /^\d+$/.test(carNumber) ? Number(carNumber) : Number.MAX_SAFE_INTEGER;
}
