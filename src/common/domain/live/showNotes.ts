// What the people at a show note for themselves and each other. The service keeps it: all windows have the same.
import equal from 'fast-deep-equal';
import {
  decimal,
  type Field,
  filledText,
  int,
  list,
  oneOf,
  optional,
  orNull,
  read,
  record,
  required,
  section,
  text,
  type ValueOf,
} from '../scene/section.ts';

const ANY = Number.MAX_SAFE_INTEGER;
/** Of one list. What is put in front pushes the oldest out. */
const MOST_ROWS = 500;

const id = required(filledText(64));
const replayFrame = {
  id,
  /** Of the simulator's replay. */
  frame: required(int(0, 0, ANY)),
  /** `SessionKey` of the session in which it was taken. */
  sessionUid: text(200),
  /** Session seconds. */
  sessionTime: optional(decimal(0, 0, ANY)),
};

const clipMark = record({
  ...replayFrame,
  note: text(1000),
  simSessionNum: optional(int(0, 0, ANY)),
  carNumber: optional(text(20)),
  /** Which one it is, where several have the number. */
  carIdx: optional(int(0, 0, ANY)),
  lap: optional(int(0, -1, ANY)),
});
export type ClipMark = ValueOf<typeof clipMark>;

export const holdSec = int(10, 1, 60);
const queuedClip = record({ ...replayFrame, holdSec });
export type QueuedClip = ValueOf<typeof queuedClip>;

export const messageTargets = ['crawl', 'sim', 'both'] as const;
const sentMessage = record({
  id,
  /** Wall clock, ms. */
  at: required(int(0, 0, ANY)),
  text: required(filledText(1024)),
  where: oneOf(messageTargets),
});
export type SentMessage = ValueOf<typeof sentMessage>;

/** What is done once in a session, such as the start of the show. `id` names it. */
const doneOnce = record({ id, session: required(filledText(300)) });

const lists = {
  /** Moments that somebody has marked, the newest first. */
  clipMarks: list(clipMark, { max: MOST_ROWS }),
  /** Frames of the replay that are shown one after another. */
  clipQueue: list(queuedClip, { max: MOST_ROWS }),
  /** What race control has sent, the newest first. */
  messages: list(sentMessage, { max: MOST_ROWS }),
  doneOnce: list(doneOnce, { max: MOST_ROWS }),
};
export type NoteList = keyof typeof lists;
export const noteLists = Object.keys(lists) as NoteList[];

export const showNotes = section({
  ...lists,
  /** When the last ad break began; wall clock, ms. */
  adBreakAt: orNull(int(0, 0, ANY)),
});
export type ShowNotes = ValueOf<typeof showNotes>;
export const noNotes = read(showNotes, {});

export interface NoteChange {
  list: NoteList;
  id: string;
  /** null removes it. */
  note: Readonly<Record<string, unknown>> | null;
  /** Its place from now on. Without it only what is still there changes: somebody else may have removed it. */
  at?: number;
}

/** One entry at a time: two people may work on the same list. The same notes when nothing changes. */
export function withNote(notes: ShowNotes, { list, id, note, at }: NoteChange): ShowNotes {
  const rows: readonly { readonly id: string }[] = notes[list];
  const before = rows.findIndex((row) => row.id === id);
  const place = at ?? before;
  const of: Field<{ readonly id: string }> = lists[list].of;
  const row = note && of.parse({ ...note, id });
  if (row === undefined || place < 0) return notes;
  if (place === before && equal(row, rows[before])) return notes;
  const others = rows.filter((other) => other.id !== id);
  return { ...notes, [list]: row ? others.toSpliced(place, 0, row).slice(0, MOST_ROWS) : others };
}
