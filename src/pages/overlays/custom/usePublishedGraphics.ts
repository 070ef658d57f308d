import { useMemo, useSyncExternalStore } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import { isDemoPage } from '../../core/boot/pageKind.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';

/** What lists of graphics read of a published document; the rest of it comes along. */
export interface PublishedGraphic {
  readonly id: string;
  readonly name: string;
  readonly box: { readonly w: number; readonly h: number };
  /** The place on the screen that it claims. */
  readonly region?: unknown;
}

let published: readonly PublishedGraphic[] | null = null;
const changes = listeners<void>();
/** The interval that each component asks for. */
const wanted = new Set<{ pollMs: number }>();
let timer: ReturnType<typeof setInterval> | undefined;

/**
 * The operator's published graphics, null until they are known. All components share one list, asked for as often as the
 * most eager of them wants; 0 = once.
 */
export function usePublishedGraphics(pollMs: number): readonly PublishedGraphic[] | null {
  const subscribe = useMemo(() => (onChange: () => void) => join(onChange, pollMs), [pollMs]);
  return useSyncExternalStore(subscribe, () => published);
}

function join(onChange: () => void, pollMs: number): () => void {
  const stop = changes.subscribe(onChange);
  const wish = { pollMs };
  wanted.add(wish);
  if (!published || wanted.size === 1) void refresh();
  schedule();
  return () => {
    stop();
    wanted.delete(wish);
    schedule();
  };
}

function schedule(): void {
  clearInterval(timer);
  const pollMs = Math.min(...[...wanted].map((wish) => wish.pollMs).filter((ms) => ms > 0));
  if (Number.isFinite(pollMs)) timer = setInterval(refresh, pollMs);
}

/** Without an answer the last list stays. */
async function refresh(): Promise<void> {
  if (isDemoPage()) return;
  try {
    const response = await fetch(`${overlayBaseUrl()}/api/overlays/published`, { cache: 'no-store' });
    const answer: unknown = response.ok ? await response.json() : null;
    if (!isRecord(answer) || !Array.isArray(answer.overlays)) return;
    const next = keepSame(published, answer.overlays.filter(isPublishedGraphic));
    if (next === published) return;
    published = next;
    changes.emit();
  } catch {
    // The service is away; the next poll asks again.
  }
}

function isPublishedGraphic(value: unknown): value is PublishedGraphic {
  return (
    isRecord(value) && typeof value.id === 'string' && typeof value.name === 'string' && isRecord(value.box)
  );
}
