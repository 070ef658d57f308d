// What the control window that acts for the show does by itself. All windows see it and can ask for more, on whichever
// machines.
import type { DeskPart, DeskState } from '#common/domain/live/deskState.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { randomUuid } from '../page/randomUuid.ts';
import { getOverlayHubClient } from './pageClient.ts';

export interface DeskKeeper<T> {
  publish(value: T): void;
  close(): void;
}

/** Null while no control window acts, or this one doesn't say what it does. */
export function readDeskPart<T extends object>(part: DeskPart, desk: DeskState | null | undefined): T | null {
  return desk?.acts ? lastDeskPart(part, desk) : null;
}

/** Also what a window that is gone has left. */
export function lastDeskPart<T extends object>(part: DeskPart, desk: DeskState | null | undefined): T | null {
  return (desk?.parts[part] as T | undefined) ?? null;
}

/** Lost when no control window acts. */
export function askDesk(part: DeskPart, request: Fields): void {
  getOverlayHubClient().askDesk({ id: randomUuid(), part, request });
}

/** For the window that acts. */
export function keepDeskPart<T extends object, Request extends Fields>(
  part: DeskPart,
  onRequest: (request: Request) => void,
): DeskKeeper<T> {
  const client = getOverlayHubClient();
  let value: T | null = null;
  /** Null until it is known what others were asked before. */
  let known: ReadonlySet<string> | null = null;
  const tell = () => value && client.tellDesk(part, value as Fields);
  const leaves = [
    client.on('desk', ({ requests }) => {
      const before = known;
      known = new Set(requests.map(({ id }) => id));
      for (const { id, part: asked, request } of requests)
        if (before && !before.has(id) && asked === part) onRequest(request as Request);
    }),
    // The service may have started anew, and then knows nothing of it.
    client.onOpenChange((isOpen) => {
      if (isOpen) tell();
    }),
  ];
  return {
    publish(next) {
      value = next;
      tell();
    },
    close() {
      for (const leave of leaves) leave();
    },
  };
}
