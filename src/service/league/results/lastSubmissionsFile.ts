import {
  filledText,
  list,
  map,
  optional,
  positiveId,
  record,
  required,
  text,
} from '#common/domain/scene/section.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';

/** The results that a championship handed in last: its operator may confirm them. */
export interface LastSubmission {
  resultSetId: string;
  leagueId: string;
  seasonId: string;
  /** Blank when they belong to none. */
  eventId: string;
  sessionId: string;
  warnings: readonly { code: string }[];
  /** Wall clock, milliseconds. */
  at: number;
}

export type LastSubmissions = Readonly<Record<string, LastSubmission>>;

const id = filledText(200);
const submission = record({
  resultSetId: required(id),
  leagueId: required(id),
  seasonId: required(id),
  eventId: text(200),
  sessionId: text(200),
  at: required(positiveId()),
  warnings: list(record({ code: required(id), message: optional(id) })),
});
const submissions = map(submission);

export function lastSubmissionsFile(storage: JsonStorage, log: Pick<Log, 'warn'>) {
  let writing = Promise.resolve();
  return {
    async load(): Promise<LastSubmissions> {
      try {
        return submissions.parse(await storage.read()) ?? {};
      } catch (error) {
        log.warn('last submissions: unreadable, starting empty', { error });
        await storage.setAside();
        return {};
      }
    },
    /** One after another: the newest stays. */
    save(all: LastSubmissions): Promise<void> {
      writing = writing
        .then(() => storage.write(all))
        .catch((error) => log.warn('last submissions: save failed', { error }));
      return writing;
    },
  };
}
