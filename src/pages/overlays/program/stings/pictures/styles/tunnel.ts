/*
 * Paints a flight through glowing frames towards one vanishing point. Behind it a dim layer and a
 * backdrop plate come and go. A stage with CSS perspective holds the streaks, the glow and the
 * frames, which get their depth from `translateZ`. The frames come in three waves, up to `enter`,
 * during the cover and from `coverB` on, and the shared title goes on the root above them.
 */
import type { StingStyleContext } from '../../contracts.ts';
import { type Ease, easeInSharp, easeOutExpo } from '../easing.ts';
import {
  fadeIn,
  fadeOut,
  overscan,
  paintBox,
  paintTakeoverBackdrop,
  stingBackdropGradient,
  whole,
} from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

const WIDTH = 1920;
const HEIGHT = 1080;
/**
 * In pixels, 1113.6 by 475.2. It is the same point as `perspectiveOrigin` on the stage, 58% and
 * 44%, so the two must be changed together or the streaks miss the point to which the frames
 * shrink.
 */
const vanishing = { x: 0.58 * WIDTH, y: 0.44 * HEIGHT };
/**
 * Shares of width and height. They match the 14% inset of a frame, so a streak starts where a
 * frame at depth 0 has its corner.
 */
const corners = [
  [0.14, 0.14],
  [0.86, 0.14],
  [0.14, 0.86],
  [0.86, 0.86],
] as const;
const flight: Ease = [0.45, 0, 0.75, 1];

/** A flight through frames of light. */
export function paintTunnel(context: StingStyleContext): void {
  const { root, t, accent, run } = context;
  const { enter, exit, coverB } = t;

  const dim = paintBox(root, { ...whole, zIndex: '17', background: '#05070b' });
  fadeIn(context, dim, 0, Math.round(enter * 0.5), { to: 0.6, ease: easeOutExpo });
  // `from` repeats the `to` of the fade above; with different values the layer would jump at
  // `coverB`. The streaks, the glow and the still frames keep to the same rule.
  fadeOut(context, dim, coverB, Math.round(exit * 0.8), { from: 0.6, ease: easeInSharp });
  const plate = paintBox(root, { ...overscan(6), zIndex: '19', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, plate);
  const scaled = (opacity: number, scale: number) => ({ opacity, transform: `scale(${scale})` });
  // One share is rounded and the other floored, so for a whole `enter` the sum never passes it:
  // 1001 gives 551 + 450.
  run(plate, [scaled(0, 1.3), scaled(1, 1)], Math.round(enter * 0.55), Math.floor(enter * 0.45), easeOutExpo);
  run(plate, [scaled(1, 1), scaled(0, 1.35)], coverB, exit, easeInSharp);

  const stage = paintBox(root, {
    ...whole,
    zIndex: '20',
    overflow: 'hidden',
    perspective: '1000px',
    perspectiveOrigin: '58% 44%',
  });
  for (const [x, y] of corners) {
    const [dx, dy] = [vanishing.x - x * WIDTH, vanishing.y - y * HEIGHT];
    // A bar laid from the corner to the vanishing point. For the first corner dx is 844.8 and dy
    // 324, so it is about 905px long and turned by about 21 degrees. The origin at its left end
    // keeps that end on the corner while it turns. The two digits added to the accent are hex
    // alpha, so the accent has to be a six-digit hex colour.
    const streak = paintBox(stage, {
      top: `${y * 100}%`,
      left: `${x * 100}%`,
      width: `${Math.hypot(dx, dy)}px`,
      height: '3px',
      background: `linear-gradient(90deg, ${accent}, ${accent}22)`,
      transform: `rotate(${Math.atan2(dy, dx)}rad)`,
      transformOrigin: '0 50%',
    });
    fadeIn(context, streak, Math.round(enter * 0.3), Math.round(enter * 0.5), { to: 0.7 });
    fadeOut(context, streak, coverB, 200, { from: 0.7 });
  }
  // 190 is half of the 380px box, which centres it on the vanishing point.
  const glow = paintBox(stage, {
    top: `${vanishing.y - 190}px`,
    left: `${vanishing.x - 190}px`,
    width: '380px',
    height: '380px',
    background: `radial-gradient(closest-side, ${accent}99, transparent)`,
  });
  run(glow, [scaled(0, 0.6), scaled(0.8, 1)], 0, Math.round(enter * 0.5));
  fadeOut(context, glow, coverB, 200, { from: 0.8 });

  const frame = () => paintBox(stage, { inset: '14%', border: `9px solid ${accent}`, borderRadius: '4px' });
  // Depth and scale multiply. With the perspective of 1000px a frame at -2800 and scale 0.65 shows
  // at 1000 / 3800 * 0.65, about 0.17 of its size; at 520 and 2.9 it shows at about 6 times.
  // Depths must stay below 1000, since what reaches the viewer's plane is no longer drawn.
  const at = (opacity: number, depth: number, scale: number, turn = 0) => ({
    opacity,
    transform: `translateZ(${depth}px) scale(${scale}) rotate(${turn}deg)`,
  });
  for (let index = 0; index < 9; index++) {
    const way = [at(0, -2800, 0.65, -2), { ...at(0.95, -1400, 1, -0.5), offset: 0.45 }, at(0, 520, 2.9, 1.5)];
    // The starts are spread over 62% of `enter`. With an `enter` of 1000 the last frame starts at
    // 620 and flies until 1520, so the flight runs on into the cover.
    run(frame(), way, (index * enter * 0.62) / 8, Math.round(enter * 0.9), flight);
  }
  for (const [depth, opacity] of [
    [-600, 0.5],
    [-1300, 0.3],
    [-2000, 0.16],
  ] as const) {
    const still = frame();
    still.style.transform = `translateZ(${depth}px)`;
    fadeIn(context, still, Math.max(0, enter - 200), 260, { to: opacity });
    fadeOut(context, still, coverB, 200, { from: opacity });
  }
  const hold = [at(0, -2400, 0.7), { ...at(0.6, -800, 1.2), offset: 0.6 }, at(0, 300, 2.4)];
  // One more frame passes behind the title. Unless the floor of 300 applies, it ends 200 ms after
  // `coverB` and so overlaps the leaving one.
  run(frame(), hold, enter, Math.max(300, coverB - enter + 200));
  const leave = [at(0, -1200, 0.9), { ...at(0.9, 400, 2.6), offset: 0.6 }, at(0, 900, 4)];
  run(frame(), leave, coverB, exit);
  paintTakeoverTitle(context, takeoverLogoSrc(context));
}
