// What the routes of looks and graphics share: the store, the checks before a write and the answers after it.
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord, DesignStore } from '../../settings/designs.ts';
import type { Route } from '../contracts.ts';
import { sendFailure } from '../http.ts';
import type { VersionStore } from '../stores/contracts.ts';
import { type Reply, refuse, succeed } from './replies.ts';

export type Design = DesignRecord & { readonly id: string };
export type DesignCheck = (
  value: unknown,
) => ({ ok: true; value: Design } & DroppedParts) | { ok: false; error: string };
/** What a look names that doesn't exist here: it is stored without. */
export interface DroppedParts {
  readonly droppedSceneKeys?: readonly string[];
  readonly droppedSlotIds?: readonly string[];
}

export interface DesignRouteOptions {
  store: DesignStore & {
    flushSave(): Promise<void>;
    lastWriteError(): string | null;
  };
  /** Whether a document may be stored, and the form in which it is. */
  checkLook: DesignCheck;
  checkGraphic: DesignCheck;
  versions?: VersionStore;
  /** Sees to it that graphics have the clips that they play. Answers why they can't, else null. */
  ensureClips?(documents: readonly unknown[]): Promise<string | null>;
  /** How many built-in overlays a published look replaces. */
  noteScenesReplaced?(count: number): void;
  /** Themes, published graphics or bundles have changed. */
  refreshDesigns(): void;
  isSwitchedOn(id: string): boolean;
  /** Graphics are about to be published: those that weren't yet start switched off, whatever a set-up says that came first. */
  startOffAir(ids: readonly string[]): void;
  /** Published graphics are gone: the show's settings name them no longer. */
  forgetGraphics(ids: readonly string[]): void;
}

/** Bodies that hold one design, with its pictures as text. */
export const MAX_DESIGN_BYTES = 16 * 1024 * 1024;

/** Answers once the change is on disk. `body` goes out with a failure too: memory has the change already. */
export async function written(store: DesignRouteOptions['store'], body: object = {}): Promise<Reply> {
  await store.flushSave();
  const detail = store.lastWriteError();
  return detail === null ? succeed(body) : refuse(500, 'write_failed', { detail, ...body });
}

/** Refuses every write while the user may only look. */
export function guardWrites(routes: readonly Route[], canEdit: () => boolean): Route[] {
  return routes.map((route) => ({
    ...route,
    handle(context) {
      if (route.method !== 'POST' || canEdit()) return route.handle(context);
      sendFailure(context.response, 403, 'studio_read_only');
    },
  }));
}

/** An id that a body names; null without one. */
export function idIn(value: unknown, key = 'id'): string | null {
  const id = isRecord(value) ? value[key] : null;
  return typeof id === 'string' && id !== '' ? id : null;
}

/** One stored record by the query's id. */
export function answerWith(
  name: string,
  get: (id: string) => DesignRecord | null,
): (query: URLSearchParams) => Reply {
  return (query) => {
    const record = get(query.get('id') ?? '');
    return record ? succeed({ [name]: record }) : refuse(404, 'not_found');
  };
}

/** Of a graphic: editors send back the one that their changes are based on. */
export function revisionOf({ updatedAt }: DesignRecord): string {
  return typeof updatedAt === 'string' ? updatedAt : '';
}

/** Editors compare revisions as texts: each is later than the one before, whatever the clock does. */
export function nextRevision(stored: DesignRecord | null): string {
  const last = Date.parse(stored ? revisionOf(stored) : '') || 0;
  return new Date(Math.max(Date.now(), last + 1)).toISOString();
}
