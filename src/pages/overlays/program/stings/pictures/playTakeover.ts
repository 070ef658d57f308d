// Plays one full-screen sting in an element of the page.
import type { StingPainter, StingStyleContext } from '../contracts.ts';
import { fadeIn, fadeOut, paintBox, whole } from './paintKit.ts';
import { paintSponsorPlates, type StingSponsor } from './sponsorPlates.ts';
import { createStingTimeline } from './stingTimeline.ts';
import { paintEventCaption, paintTakeoverTitle } from './takeoverTitle.ts';

export interface TakeoverPlay {
  readonly paint: StingPainter;
  readonly context: Omit<StingStyleContext, 'run'>;
  readonly sponsors: readonly StingSponsor[];
  /** The style draws its own label and has no place beside it. */
  readonly hasOwnLabel: boolean;
  readonly reduced: boolean;
  readonly still: boolean;
  /** On the clock of `performance`: the cut below keeps to it, however long the picture takes to build. */
  readonly startedAt: number;
}

/** Returns the end of it: then nothing is left in the element. */
export function playTakeover(play: TakeoverPlay): () => void {
  const { root, t } = play.context;
  const timeline = createStingTimeline();
  const context = { ...play.context, run: timeline.run };
  if (play.reduced && !play.still) paintVeil(context);
  else {
    play.paint(context);
    paintEventCaption(context);
    paintSponsorPlates(context, play.sponsors, !play.hasOwnLabel);
  }
  const animations = timeline.build();
  let frame = 0;
  if (play.still) {
    for (const animation of animations) animation.currentTime = t.coverA + t.cover / 2;
  } else {
    // Two frames to draw everything once; then it only moves.
    frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        for (const animation of animations) {
          animation.play();
          animation.currentTime = performance.now() - play.startedAt;
        }
      });
    });
  }
  return () => {
    cancelAnimationFrame(frame);
    for (const animation of animations) animation.cancel();
    root.replaceChildren();
  };
}

const VEIL_MS = 200;

function paintVeil(context: StingStyleContext): void {
  const { root, t } = context;
  const veil = paintBox(root, { ...whole, zIndex: '19', background: 'rgb(6 9 14 / 96%)' });
  fadeIn(context, veil, 0, VEIL_MS);
  fadeOut(context, veil, t.coverB + t.exit - VEIL_MS, VEIL_MS);
  paintTakeoverTitle(context, '');
  paintEventCaption(context);
}
