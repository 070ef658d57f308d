import type { StingStyleContext } from '../../contracts.ts';
import { easeOutExpo } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  fitText,
  heavy,
  overscan,
  paintBox,
  stripSymbols,
  whole,
} from '../paintKit.ts';

const cell = '10px 10px';
const jumps = { steps: 12 };

/** The word runs on over a wall of lamps. */
export function paintLedwall(context: StingStyleContext): void {
  const { root, t, accent, label, fallbackLabel, hideLabel, brandText, run } = context;
  const { enter, exit, coverB } = t;
  const moving = { position: 'absolute', left: '0', right: '0' } as const;

  const panel = paintBox(root, {
    ...overscan(4),
    zIndex: '19',
    background: `repeating-linear-gradient(90deg, rgb(0 0 0 / 55%) 0 2px, transparent 2px 168px),
      repeating-linear-gradient(rgb(0 0 0 / 55%) 0 2px, transparent 2px 168px),
      radial-gradient(circle, #12161c 1.8px, transparent 2.2px) 0 0 / ${cell}, #020304`,
  });
  fadeIn(context, panel, 0, Math.round(enter * 0.3), { ease: easeOutExpo });
  fadeOut(context, panel, coverB + Math.round(exit * 0.25), Math.round(exit * 0.7));

  // Two boxes move against each other, so the wipe needs no painting.
  const shutter = paintBox(root, { ...whole, zIndex: '21', overflow: 'hidden' });
  const content = paintBox(shutter, whole);
  const glow = paintBox(content, whole);
  const lamps = paintBox(content, { ...whole, ...dotted('2.6px', '3.2px') });
  const at = (percent: number) => ({ transform: `translateX(${percent}%)` });
  for (const [element, side] of [
    [shutter, -1],
    [content, 1],
  ] as const) {
    run(element, [at(100 * side), at(0)], Math.round(enter * 0.15), Math.round(enter * 0.85), jumps);
    run(element, [at(0), at(-100 * side)], coverB, Math.round(exit * 0.7), jumps);
  }
  paintBox(lamps, {
    ...whole,
    background: `linear-gradient(${accent}14, ${accent}52 50%, ${accent}14)`,
  });
  // What the lamps throw on the panel between them.
  const shine = { color: `${accent}55`, textShadow: `0 0 18px ${accent}, 0 0 60px ${accent}88` };
  for (const [parent, look] of [
    [glow, shine],
    [lamps, { color: '#f2ecff' }],
  ] as const) {
    const middle = paintBox(parent, { ...whole, display: 'grid', placeItems: 'center' });
    const word = paintBox(
      middle,
      { ...heavy, fontSize: '236px', letterSpacing: '4px', lineHeight: '0.9', ...look },
      hideLabel ? '' : stripSymbols(label, fallbackLabel),
    );
    fitText(word, 1780);
  }
  if (!context.hasPlate)
    paintBox(lamps, { top: '66%', right: '30%', left: '30%', height: '12px', background: accent });
  const power = [
    { opacity: 0 },
    { opacity: 1, offset: 0.12 },
    { opacity: 0.7, offset: 0.2 },
    { opacity: 1, offset: 0.34 },
    { opacity: 1 },
  ];
  run(shutter, power, 0, enter, { steps: 6 });
  const shimmer = [1, 0.93, 1, 0.96, 1].map((opacity) => ({ opacity }));
  run(shutter, shimmer, enter, coverB - enter);

  const top = paintBox(root, { ...centred, top: '17.5%', zIndex: '24', ...dotted('2.6px', '3.2px') });
  const brand = paintBox(
    top,
    {
      ...heavy,
      position: 'relative',
      display: 'inline-block',
      color: '#ffffff',
      fontSize: '88px',
      fontWeight: '800',
      letterSpacing: '10px',
      textShadow: `0 0 18px ${accent}`,
    },
    brandText,
  );
  fitText(brand, 1700);
  fadeIn(context, top, Math.round(enter * 0.55), 220, { ease: { steps: 3 } });

  const refresh = paintBox(root, {
    ...moving,
    top: '-90px',
    zIndex: '22',
    height: '90px',
    background: 'linear-gradient(transparent, rgb(0 0 0 / 38%), transparent)',
  });
  run(
    refresh,
    [{ transform: 'none' }, { transform: 'translateY(1350px)' }],
    0,
    Math.max(500, Math.round(coverB * 0.9)),
  );
  const moire = paintBox(root, {
    ...overscan(2),
    zIndex: '23',
    opacity: '0.16',
    background: `radial-gradient(circle, #000 2px, transparent 3px) 0 0 / ${cell}`,
  });
  const drift = [{ transform: 'translate(4px, 6px)' }, { transform: 'translate(9px, 12px)' }];
  run(moire, drift, 0, Math.max(600, coverB));
  fadeIn(context, moire, 0, Math.round(enter * 0.3), { to: 0.16 });
  fadeOut(context, moire, coverB, 90, { from: 0.16 });
  for (const layer of [top, refresh]) fadeOut(context, layer, coverB, 110);
}

function dotted(solid: string, gone: string): Partial<CSSStyleDeclaration> {
  return {
    webkitMaskImage: `radial-gradient(circle, #000 ${solid}, transparent ${gone})`,
    webkitMaskSize: cell,
  };
}
