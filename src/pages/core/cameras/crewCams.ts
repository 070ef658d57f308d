import { MAX_BOOTH_CAMS, NO_CAMERA_ID } from '#common/domain/scene/cameras/cameraIds.ts';
import type { CrewMember } from '#common/domain/scene/cameras/crew.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';

/** Whether there is something to show: a link may also say that there is no camera. */
export function isCamUsable(link: CamLink | null | undefined): link is CamLink {
  if (!link) return false;
  if (link.source === 'local') return link.local !== undefined;
  const id = link.streamId.trim();
  return id !== '' && id !== NO_CAMERA_ID;
}

export function hasCrewCam(member: CrewMember): boolean {
  return isCamUsable(member.cam);
}

/** The members with a camera: those asked for, in that order, else all. */
export function crewCamsOf(members: readonly CrewMember[], ids: readonly string[] = []): CrewMember[] {
  const picked = ids.length > 0 ? ids.flatMap((id) => members.filter((member) => member.id === id)) : members;
  return picked.filter(hasCrewCam).slice(0, MAX_BOOTH_CAMS);
}
