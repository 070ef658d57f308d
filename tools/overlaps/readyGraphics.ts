// What operators lay over the program who take a ready graphic as it comes. Those that fill the picture are meant to.
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { templateRegistry } from '#common/templates/registry.ts';
import { type Pictures, stage } from './openPictures.ts';
import { type Painted, paintRects, sharedPart } from './painted.ts';

/** On air most of the time. */
const usual: readonly OverlayKey[] = [
  ...(['leaderboard', 'status', 'ticker', 'driver-card', 'flag-banner', 'replay-badge'] as const),
  ...(['battle', 'pit-popup', 'fastest-lap', 'telemetry', 'track-map', 'relative'] as const),
];
/**
 * The stage becomes 480 × 270 dots, so the sizes reported are multiples of 4 px.
 */
const STEP = 4;
const AT_A_TIME = 60;
/**
 * Share of all dots: a graphic with more than 116,640 of the 129,600 painted counts as filling the
 * picture and is left out.
 */
const FULL = 0.9;

export interface ReadyOver {
  readonly id: string;
  /** "battle 300 × 92". */
  readonly over: readonly string[];
}

export async function readyOverUsual(pictures: Pictures, theme: ThemeState): Promise<readonly ReadyOver[]> {
  const ready = templateRegistry.filter(({ category }) => category !== 'social').map(({ id }) => id);
  // The usual overlays go through the same batches as the ready graphics, so each is drawn once
  // and then compared with all of them from memory.
  const keys = [...usual, ...ready.map(graphicKey)];
  const painted = new Map<string, Painted>();
  for (let from = 0; from < keys.length; from += AT_A_TIME) {
    const batch = keys.slice(from, from + AT_A_TIME);
    const alone = batch.map((key) => ({ overlays: [key], settings: {} }));
    await pictures.draw(theme, alone, 'normal');
    // Read before the next draw, as it answers by position in the current batch. The map then
    // holds the dots by key, and the batches no longer matter.
    const grounds = await pictures.grounds();
    for (const [index, key] of batch.entries())
      painted.set(key, paintRects(stage, STEP, grounds[index] ?? []));
  }
  return ready.flatMap((id) => {
    const own = painted.get(graphicKey(id));
    if (!own || own.dots.filter(Boolean).length > FULL * own.dots.length) return [];
    const over = usual.flatMap((key) => {
      const other = painted.get(key);
      // One shared dot is enough here. The size is that of the box around all shared dots, so two
      // that touch at far corners give a large one.
      const place = other && sharedPart(own, other)?.place;
      return place ? `${key} ${place.w} × ${place.h}` : [];
    });
    return over.length > 0 ? { id, over } : [];
  });
}
