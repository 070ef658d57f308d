/*
 * Paints a takeover in the look of a tape: a backdrop, moving edge and ruler marks, the brand
 * text, an optional label and two white flashes. A replay also gets a counter that runs down, and
 * a sting without a plate gets a progress bar. The entrance is timed from 0 and `enter`, the
 * leaving from `coverB` and `exit`. The helpers below share the same context and hang their boxes
 * on the same root, so z-index decides what lies on top.
 */
import type { StingStyleContext } from '../../contracts.ts';
import { easeOutExpo } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  fitText,
  heavy,
  mono,
  paintBox,
  paintTakeoverBackdrop,
  stingBackdropGradient,
  whole,
} from '../paintKit.ts';

/** A tape winds to the cut. */
export function paintTimecode(context: StingStyleContext): void {
  const { root, dir, t, accent, label, hideLabel, brandText, hasPlate, run } = context;
  const { enter, exit, coverB } = t;
  // The moment at which the tape "arrives": with an `enter` of 1000 it is 700. The counter is
  // spread over this time, the label rises at it and the first flash straddles it, so the three
  // must go on sharing one value.
  const read = Math.round(enter * 0.7);

  const ground = paintBox(root, { ...whole, zIndex: '19', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, ground);
  fadeIn(context, ground, 0, Math.round(enter * 0.35), { ease: easeOutExpo });
  // With an `exit` of 500 the backdrop fades from `coverB` + 100 to `coverB` + 400. It outlasts
  // the tape and the words, which begin to go at `coverB` itself.
  fadeOut(context, ground, coverB + Math.round(exit * 0.2), Math.round(exit * 0.6));

  const tape = paintBox(ground, whole);
  // Fading the parent takes both edges and the ruler along, so these need no fade of their own.
  fadeOut(context, tape, coverB, 110);
  // The patterns stand in boxes that move, so that nothing is painted anew.
  for (const left of ['5.5%', '93%']) {
    const edge = paintBox(tape, {
      top: '0',
      bottom: '0',
      left,
      overflow: 'hidden',
      width: '18px',
      opacity: '0.3',
    });
    // The box begins 180px above the edge and moves down by just as much, so its top never slides
    // into view. 180px is five periods of 36px: change the period, the inset and the travel
    // together.
    const dashes = paintBox(edge, {
      inset: '-180px 0 0',
      background: 'repeating-linear-gradient(#ffffff 0 18px, transparent 18px 36px)',
    });
    // The floor of 500 keeps the dashes from racing when `coverB` is very short.
    run(dashes, [{ transform: 'none' }, { transform: 'translateY(180px)' }], 0, Math.max(500, coverB));
  }
  const ruler = paintBox(tape, {
    top: '4.5%',
    right: '12%',
    left: '12%',
    overflow: 'hidden',
    height: '8px',
    opacity: '0.35',
  });
  // The same trick sideways: 420px of spare marks on the left for a travel of 420px, which is 14
  // periods of 30px.
  const marks = paintBox(ruler, {
    inset: '0 0 0 -420px',
    background: 'repeating-linear-gradient(90deg, #ffffff 0 3px, transparent 3px 30px)',
  });
  const wind = [{ transform: 'none' }, { transform: 'translateX(420px)' }];
  // Twelve even steps of 420px are 35px each. That is one period and 5px more, so the marks seem
  // to jerk on by 5px instead of gliding.
  run(marks, wind, 0, Math.max(400, coverB), { steps: 12 });

  const notes = { ...mono, left: '9%', zIndex: '32', color: '#ffffff', fontSize: '24px' };
  // It hangs on the root and not on the tape, so it does not go with the tape and has to be faded
  // out by itself.
  const brand = paintBox(root, { ...notes, top: '8%' }, brandText);
  fadeIn(context, brand, Math.round(enter * 0.2), 180, { ease: { steps: 2 } });
  fadeOut(context, brand, coverB, 90);
  // The counter gets `read` so that its last time stands before the label rises.
  if (dir === 'replay') paintRewind(context, read);

  if (!hasPlate) paintProgress(context);

  if (!hideLabel) {
    // The word animates its own opacity while it rises, and the layer around it does the fading
    // out. With two elements the two animations never contend for one opacity.
    const middle = paintBox(root, { ...whole, zIndex: '33', display: 'grid', placeItems: 'center' });
    const word = paintBox(
      middle,
      {
        ...heavy,
        paddingLeft: '12px',
        color: '#ffffff',
        fontSize: '116px',
        letterSpacing: '12px',
        textShadow: `0 0 34px ${accent}`,
      },
      label,
    );
    fitText(word, 1500);
    const rise = [
      { opacity: 0, transform: 'translateY(14px)' },
      { opacity: 1, transform: 'translateY(0)' },
    ];
    run(word, rise, read, 200, easeOutExpo);
    fadeOut(context, middle, coverB, 110);
  }

  // Two flashes are all that every viewer can take.
  const flash = paintBox(root, { ...whole, zIndex: '40', background: '#ffffff' });
  const flashes = (to: number) => [{ opacity: 0 }, { opacity: to }, { opacity: 0 }];
  // Begins 40 ms before the label, so the word appears within the flash: a `read` of 700 gives 660
  // to 770. The clamp keeps the start from going below 0 when `enter` is short.
  run(flash, flashes(0.85), Math.max(0, read - 40), 110, { steps: 2 });
  // Halfway through the exit, while the backdrop is still fading: with an `exit` of 500 it starts
  // at `coverB` + 250.
  run(flash, flashes(0.7), coverB + Math.round(exit * 0.5), 100, { steps: 2 });
}

/** What only a tape says that winds back: its counter, "REW", and where the pictures come from. */
function paintRewind(context: StingStyleContext, read: number): void {
  const { root, t, accent, tr, run } = context;
  const { enter, coverB } = t;
  const counter = { ...centred, ...mono, top: '27%', zIndex: '32', fontSize: '84px' };
  // The order matters: the last entry is the one that stays, in the accent colour, until `coverB`.
  // The ones before it are blurred and pass by.
  const times = ['-00:00:20', '-00:00:15', '-00:00:10', '-00:00:05'];
  times.forEach((time, index) => {
    const isLast = index === times.length - 1;
    const look = isLast
      ? { color: accent, textShadow: `0 0 26px ${accent}88` }
      : { color: '#ffffff', filter: 'blur(1.1px)' };
    const text = paintBox(root, { ...counter, ...look }, time);
    // The 4 is the number of times in the list. With a `read` of 700 they start at 0, 175, 350 and
    // 525, so the last one has a quarter of `read` to itself before the label.
    const at = (index * read) / 4;
    if (isLast) {
      fadeIn(context, text, at, 30, { ease: { steps: 1 } });
      fadeOut(context, text, coverB, 110);
    } else {
      const show = [{ opacity: 0 }, { opacity: 1, offset: 0.08 }, { opacity: 0 }];
      // Each lasts 15% longer than its share, 201 ms instead of 175, so it still overlaps the next
      // one and the counter leaves no gap.
      run(text, show, at, (read / 4) * 1.15, { steps: 3 });
    }
  });

  const rewind = paintBox(
    root,
    { ...mono, top: '8%', right: '9%', zIndex: '32', color: accent, fontSize: '44px' },
    '◀◀ REW',
  );
  const blink = [{ opacity: 0 }, { opacity: 1, offset: 0.1 }, { opacity: 0.3, offset: 0.5 }, { opacity: 1 }];
  // Runs up to `coverB` and ends at full opacity, where the fade below takes over. The 1 keeps the
  // duration above zero when `coverB` is 0.
  run(rewind, blink, 0, Math.max(1, coverB), { steps: 6 });
  const note = { ...mono, bottom: '8%', left: '9%', zIndex: '32', color: '#ffffff', fontSize: '24px' };
  const source = paintBox(root, note, tr('overlay.takeover.source'));
  const sourceMs = Math.round(enter * 0.6);
  // The two shares add up to `sourceMs`: with an `enter` of 1000 it waits 180 ms, fades for 420 ms
  // and is there at 600.
  fadeIn(context, source, sourceMs * 0.3, sourceMs * 0.7, { ease: { steps: 2 } });
  for (const text of [rewind, source]) fadeOut(context, text, coverB, 90);
}

/**
 * A thin bar that fills while the cover is up. The track clips it and carries the fades, so the
 * fill has nothing but its own growth to animate.
 */
function paintProgress(context: StingStyleContext): void {
  const { root, t, accent, run } = context;
  const { enter, coverB } = t;
  const track = paintBox(root, {
    right: '22%',
    bottom: '31%',
    left: '22%',
    zIndex: '32',
    overflow: 'hidden',
    height: '6px',
    background: 'rgb(255 255 255 / 22%)',
  });
  fadeIn(context, track, Math.round(enter * 0.3), 200);
  fadeOut(context, track, coverB, 100);
  const fill = paintBox(track, { ...whole, background: accent, transformOrigin: '0 0' });
  // It starts at 31% and stops at 86%, so the bar is never seen empty or full. The transform
  // origin at the left edge makes it grow to the right.
  const grow = [{ transform: 'scaleX(0.31)' }, { transform: 'scaleX(0.86)' }];
  run(fill, grow, 0, Math.max(1, coverB), [0.3, 0.6, 0.4, 1]);
}
