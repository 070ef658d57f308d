import type { BroadcastTeam, CrewMember } from '#common/domain/scene/cameras/crew.ts';

interface Line {
  /** For all names together with what stands beside them, px. */
  readonly width: number;
  /** Of each member beside its name. */
  readonly beside: number;
  readonly size: number;
  /** Px a letter of the role, where it stands in the same line as the name. */
  readonly role: number;
  /** The narrowest letter, in parts of the type size. */
  readonly least: number;
}

const lines = {
  row: { width: 820, beside: 48, size: 29, role: 0, least: 0.28 },
  cards: { width: 820, beside: 48, size: 29, role: 0, least: 0.28 },
  strip: { width: 900, beside: 38, size: 23, role: 9.5, least: 0.4 },
} as const satisfies Readonly<Record<string, Line>>;

const STACK = { width: 420, beside: 40, size: 25, role: 11 } as const;
const BOOTH = { width: 680, beside: 24, size: 25, camera: 108, least: 85 } as const;
/** No font is wider. */
const WIDEST = 0.7;

export interface CrewRoom {
  readonly size: number;
  /** For each member's name, px. */
  readonly rooms: readonly number[];
  /** Of equal width; null where each member takes what it needs. */
  readonly columns: number | null;
}

/** Long names get narrower together. Where they couldn't be read any more, the crew takes another line. */
export function crewRoom(
  variant: BroadcastTeam['variant'],
  crew: readonly Pick<CrewMember, 'name' | 'role'>[],
  { heading = '', hasCameras = false } = {},
): CrewRoom {
  if (variant === 'stack') {
    const { width, beside, size, role } = STACK;
    const rooms = crew.map((one) => width - beside - one.role.length * role);
    return { size, columns: null, rooms: alikeRooms(crew, rooms, size) };
  }
  if (variant === 'booth') {
    const { width, size, least } = BOOTH;
    const beside = BOOTH.beside + (hasCameras ? BOOTH.camera : 0);
    const columns = Math.max(1, Math.min(crew.length, Math.floor(width / (beside + least))));
    const rooms = crew.map(() => width / columns - beside);
    return { size, columns, rooms: alikeRooms(crew, rooms, size) };
  }
  const { width, beside, size, role, least }: Line = lines[variant];
  const letters = crew.reduce((sum, { name }) => sum + Math.max(6, name.length), 0);
  const taken =
    crew.reduce((sum, one) => sum + beside + one.role.length * role, 0) +
    (variant === 'strip' ? 32 + heading.length * 12 : 0);
  const fits = (width - taken) / letters;
  const letter = fits < size * least && variant !== 'strip' ? size * 0.4 : Math.max(size * least, fits);
  return {
    size,
    columns: null,
    rooms: crew.map(({ name }) => name.length * Math.min(size * WIDEST, letter)),
  };
}

/** As large as the longest name can be, unless that is hard to read. */
const EASY_LETTER = 0.4;

/** Names below or beside each other have one size, though each has its own place. */
function alikeRooms(
  crew: readonly Pick<CrewMember, 'name'>[],
  rooms: readonly number[],
  size: number,
): readonly number[] {
  const letters = crew.map(({ name }, index) => (rooms[index] ?? 0) / Math.max(1, name.length));
  const each = Math.max(size * EASY_LETTER, Math.min(size * WIDEST, ...letters));
  return crew.map(({ name }, index) => Math.min(rooms[index] ?? 0, Math.max(1, name.length) * each));
}
