import type { StingStyleContext } from '../../contracts.ts';
import { easeInSharp, easeOutExpo } from '../easing.ts';
import {
  fadeIn,
  fadeOut,
  overscan,
  paintBox,
  paintTakeoverBackdrop,
  stingBackdropGradient,
} from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

/** The flare of a wide lens tears across the picture. */
export function paintLightrip(context: StingStyleContext): void {
  const { root, t, accent, run } = context;
  const { enter, exit, coverA, coverB } = t;

  const ground = paintBox(root, { ...overscan(4), zIndex: '18', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, ground);
  fadeIn(context, ground, Math.round(enter * 0.3), Math.round(enter * 0.5));
  fadeOut(context, ground, coverB, exit, { ease: easeInSharp });

  // Drawn soft: a blur would be reckoned anew in every frame.
  for (const [colour, offset, height, atMs] of [
    ['#39d2ff', -13, 10, 0],
    ['#ff3ba7', 13, 10, 34],
    [accent, 0, 6, 16],
  ] as const) {
    const soft = height + 14;
    const streak = paintBox(root, {
      top: `calc(50% + ${offset - soft / 2}px)`,
      left: '-80%',
      zIndex: '28',
      width: '86%',
      height: `${soft}px`,
      background: `radial-gradient(closest-side, ${colour}, ${colour}88 45%, transparent)`,
      mixBlendMode: 'screen',
    });
    const cross = [{ transform: 'none' }, { transform: 'translateX(185%)' }];
    run(streak, cross, atMs, Math.round(enter * 1.05), [0.25, 0, 0.1, 1]);
    fadeOut(context, streak, enter, 140);
  }

  const flare = paintBox(root, {
    inset: '20% 8%',
    zIndex: '29',
    background: `radial-gradient(closest-side, #ffffff, ${accent}cc 18%, ${accent}33 52%, transparent)`,
    mixBlendMode: 'screen',
  });
  const tall = (scale: number) => ({ transform: `scaleY(${scale})` });
  run(flare, [tall(0.04), tall(1)], Math.max(0, enter - 150), 200, easeOutExpo);
  fadeIn(context, flare, Math.max(0, enter - 150), 100);
  run(flare, [{ opacity: 1 }, { opacity: 0.22 }], enter, 200);
  run(flare, [tall(1), tall(0.04)], coverB, Math.round(exit * 0.7), easeInSharp);
  fadeOut(context, flare, coverB, Math.round(exit * 0.7), { from: 0.22, ease: easeInSharp });

  const horizon = paintBox(root, { top: '50%', right: '0', left: '0', zIndex: '30' });
  for (const side of ['left', 'right'] as const) {
    const line = paintBox(horizon, {
      top: '-1px',
      [side]: '4%',
      width: '30%',
      height: '3px',
      background: '#ffffff',
      transformOrigin: side === 'left' ? '0 50%' : '100% 50%',
    });
    const grow = [{ transform: 'scaleX(0)' }, { transform: 'scaleX(1)' }];
    run(line, grow, Math.max(0, enter - 230), 190, easeOutExpo);
    for (const [colour, top] of [
      ['#39d2ff', -7],
      ['#ff3ba7', 7],
    ] as const) {
      const tint = paintBox(horizon, {
        top: `${top}px`,
        [side]: '18%',
        width: '16%',
        height: '2px',
        background: colour,
      });
      fadeIn(context, tint, Math.max(0, enter - 200), 180, { to: 0.75 });
    }
  }
  run(horizon, [{ opacity: 1 }, { opacity: 0.85 }], Math.max(0, coverA - 60), 150);
  fadeOut(context, horizon, coverB, 140, { from: 0.85 });
  paintTakeoverTitle(context, takeoverLogoSrc(context));
}
