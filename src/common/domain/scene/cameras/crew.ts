import {
  bool,
  type Field,
  field,
  filledText,
  idOrNull,
  list,
  oneOf,
  optional,
  record,
  same,
  section,
  text,
  type ValueOf,
} from '../section.ts';
import { MAX_BOOTH_CAMS } from './cameraIds.ts';
import { camLink } from './link.ts';

export const MAX_CREW_HANDLE = 40;

/** A social handle without its at signs; "" for what is no text. */
export function bareCrewHandle(value: unknown): string {
  if (typeof value !== 'string') return '';
  return value.trim().replace(/^@+/, '').trim().slice(0, MAX_CREW_HANDLE).trim();
}

const member = record({
  /** Named by booth cameras and advert windows. */
  id: optional(filledText(64)),
  role: text(80),
  name: text(80),
  handle: optional(field('', (value) => bareCrewHandle(value) || undefined)),
  cam: optional(camLink),
});
export type CrewMember = ValueOf<typeof member>;

/** A repeated id would show one person's camera under two names: the later member loses it, not the place. */
const members: Field<readonly CrewMember[]> = (() => {
  const plain = list(member);
  return {
    ...plain,
    parse(value) {
      const seen = new Set<string>();
      return plain.parse(value)?.map((one) => {
        if (one.id === undefined || !seen.has(one.id)) {
          if (one.id) seen.add(one.id);
          return one;
        }
        const { id: _, ...nameless } = one;
        return nameless;
      });
    },
  };
})();

/** The people behind the broadcast. */
export const broadcastTeam = section({
  heading: text(120),
  variant: oneOf(['row', 'stack', 'cards', 'strip', 'booth']),
  members,
  /** Drawn by the booth layout only. */
  logo: record({ source: oneOf(['league', 'partner', 'none']), partnerId: idOrNull() }),
});
export type BroadcastTeam = ValueOf<typeof broadcastTeam>;

/** The commentators' cameras. */
export const boothCams = section({
  /** Empty = every member with a camera. */
  memberIds: list(filledText(64), { max: MAX_BOOTH_CAMS, by: same }),
  showNames: bool(true),
  collapseOffline: bool(true),
});
