import type { StingStyleContext } from '../../contracts.ts';
import { fadeIn, fadeOut, noiseTextureUrl, overscan, paintBox, paintMonoLabel, whole } from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

/** A tube is switched on, and off again. */
export function paintCrt(context: StingStyleContext): void {
  const { root, t, accent, dir, tr, run } = context;
  const { enter, exit, coverB } = t;
  const lineMs = Math.round(enter * 0.34);
  const openMs = enter - lineMs;

  const screen = paintBox(root, { ...overscan(4), zIndex: '20', overflow: 'hidden', background: '#04060a' });
  paintBox(screen, { ...whole, opacity: '0.07', backgroundImage: `url(${noiseTextureUrl()})` });
  paintBox(screen, {
    ...whole,
    background: `radial-gradient(100% 90% at 50% 50%, transparent 55%, rgb(0 0 0 / 62%)),
      radial-gradient(60% 60% at 50% 50%, rgb(120 255 190 / 9%), transparent),
      repeating-linear-gradient(rgb(255 255 255 / 5%) 0 2px, transparent 2px 5px)`,
  });
  const height = (scale: number) => ({ transform: `scaleY(${scale})` });
  run(screen, [{ opacity: 0 }, { opacity: 1 }], lineMs, openMs * 0.02);
  const open = [height(0.004), { ...height(1.06), offset: 0.8 }, height(1)];
  run(screen, open, lineMs, openMs, [0.2, 0.9, 0.3, 1]);
  const closeMs = Math.round(exit * 0.38);
  run(screen, [height(1), height(0.004)], coverB, closeMs, [0.7, 0, 0.9, 0.4]);
  fadeOut(context, screen, coverB + closeMs, 20);
  const edges = paintBox(screen, { inset: '3.8% 0', borderBlock: '3px solid #ffffff' });
  fadeIn(context, edges, coverB, 70);

  // Beside the screen: what moves inside a growing box is drawn again in every frame.
  const roll = paintBox(root, {
    top: '-160px',
    right: '0',
    left: '0',
    zIndex: '21',
    height: '160px',
    background: 'linear-gradient(transparent, rgb(255 255 255 / 7%), transparent)',
  });
  run(roll, [{ transform: 'none' }, { transform: 'translateY(1300px)' }], lineMs, Math.max(600, coverB));
  fadeOut(context, roll, coverB, 60);

  const middle = { position: 'absolute', top: '50%', zIndex: '34', background: '#ffffff' } as const;
  const line = paintBox(root, {
    ...middle,
    right: '0',
    left: '0',
    height: '4px',
    marginTop: '-2px',
    boxShadow: `0 0 24px 3px ${accent}`,
  });
  const widen = [
    { transform: 'scaleX(0)' },
    { transform: 'scaleX(1)', offset: 0.5 },
    { transform: 'scaleX(1)' },
  ];
  run(line, widen, 0, lineMs);
  fadeOut(context, line, lineMs + Math.round(openMs * 0.5), 180);
  fadeIn(context, line, coverB + Math.round(exit * 0.12), 70);
  const shrinkAt = coverB + Math.round(exit * 0.5);
  run(line, [{ transform: 'scaleX(1)' }, { transform: 'scaleX(0.01)' }], shrinkAt, Math.round(exit * 0.3));
  fadeOut(context, line, shrinkAt + Math.round(exit * 0.3), 40);
  const dot = paintBox(root, {
    ...middle,
    left: '50%',
    width: '10px',
    height: '10px',
    margin: '-5px',
    borderRadius: '50%',
    boxShadow: `0 0 24px 5px ${accent}`,
  });
  const glow = [{ opacity: 0 }, { opacity: 1, offset: 0.2 }, { opacity: 1, offset: 0.6 }, { opacity: 0 }];
  run(dot, glow, coverB + Math.round(exit * 0.6), Math.round(exit * 0.4));

  const isReplay = dir === 'replay';
  const channel = isReplay ? 'CH 07  PLAY ▶' : `${tr('overlay.takeover.osd.live')} ●`;
  const left = paintMonoLabel(root, { top: '7%', left: '6%' }, channel);
  fadeIn(context, left, enter * 0.6, 1);
  const word = tr(isReplay ? 'overlay.takeover.osd.replay' : 'overlay.takeover.osd.live');
  const right = paintMonoLabel(root, { top: '7%', right: '6%', color: accent }, `● ${word}`);
  const blink = [0, 1, 0.3, 1, 1].map((opacity) => ({ opacity }));
  run(right, blink, enter * 0.6, coverB - enter * 0.6, { steps: 4 });
  for (const label of [left, right]) fadeOut(context, label, coverB, 80);
  paintTakeoverTitle(context, takeoverLogoSrc(context), '#e8fff0');
}
