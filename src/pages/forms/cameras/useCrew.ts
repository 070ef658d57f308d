import type { CrewMember } from '#common/domain/scene/cameras/crew.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/** The people behind the broadcast, and how to change them. */
export function useCrew() {
  const members = useSceneValue((config) => config.broadcastTeam.members);
  const { setters } = useSceneControls();
  const setMembers = (next: readonly CrewMember[]) =>
    setters.setBroadcastTeam({ members: withIds(next, Date.now()) });
  return {
    members,
    setMembers,
    replace: (member: CrewMember, next: CrewMember) =>
      setMembers(members.map((one) => (one === member ? next : one))),
  };
}

/** Only a member with an id can be given a tile of his own. */
export function withIds(members: readonly CrewMember[], now: number): readonly CrewMember[] {
  return members.map((member, index) =>
    member.id ? member : { ...member, id: `crew-${now.toString(36)}-${index}` },
  );
}

/** What a member is called in the settings. */
export function crewName({ name, role }: CrewMember): string {
  return name.trim() || role.trim();
}
