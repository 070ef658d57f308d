import type { StingStyleContext } from '../../contracts.ts';
import { easeInSharp, easeOutExpo } from '../easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  fitText,
  heavy,
  overscan,
  paintBox,
  paintTakeoverBackdrop,
  whole,
} from '../paintKit.ts';

/** An emitter throws the word into the air. */
export function paintHolo(context: StingStyleContext): void {
  const { root, t, accent, run } = context;
  const { enter, exit, coverB } = t;
  const groundMs = Math.round(enter * 0.45);
  const castMs = enter - groundMs;

  const ground = paintBox(root, { ...overscan(4), zIndex: '18', background: '#04060a' });
  paintTakeoverBackdrop(context, ground);
  fadeIn(context, ground, 0, groundMs, { ease: easeOutExpo });
  fadeOut(context, ground, coverB, Math.round(exit * 0.8), { ease: easeInSharp });

  const emitter = paintBox(root, {
    bottom: '5%',
    left: '50%',
    zIndex: '24',
    width: '560px',
    height: '46px',
    marginLeft: '-280px',
    background: `radial-gradient(closest-side, #ffffff, ${accent} 40%, transparent)`,
  });
  const wide = (opacity: number, scale: number) => ({ opacity, transform: `scaleX(${scale})` });
  run(emitter, [wide(0, 0.2), wide(1, 1)], 0, castMs, easeOutExpo);
  fadeOut(context, emitter, coverB + Math.round(exit * 0.3), Math.round(exit * 0.5));

  const beam = paintBox(root, {
    bottom: '7%',
    left: '50%',
    zIndex: '23',
    overflow: 'hidden',
    width: '1190px',
    height: '900px',
    marginLeft: '-595px',
    mixBlendMode: 'screen',
    transformOrigin: '50% 100%',
  });
  // Soft edges as gradients: a blur would be reckoned anew in every frame.
  paintBox(beam, {
    ...whole,
    background: `linear-gradient(to top, ${accent}aa, ${accent}22 75%, transparent)`,
    clipPath: 'polygon(0 0, 100% 0, 62% 100%, 38% 100%)',
    webkitMaskImage: 'linear-gradient(90deg, transparent, #000 30% 70%, transparent)',
  });
  const lines = paintBox(beam, {
    inset: '-420px 0 0',
    background: 'repeating-linear-gradient(rgb(0 0 0 / 16%) 0 3px, transparent 3px 7px)',
  });
  run(lines, [{ transform: 'none' }, { transform: 'translateY(420px)' }], 0, Math.max(600, coverB));
  const tall = (scale: number) => ({ transform: `scaleY(${scale})` });
  run(beam, [tall(0.05), { ...tall(1.04), offset: 0.7 }, tall(1)], groundMs, castMs, easeOutExpo);
  fadeIn(context, beam, groundMs, castMs, { to: 0.85 });
  const flicker = [0.85, 1, 0.72, 0.95, 0.85].map((opacity) => ({ opacity }));
  run(beam, flicker, enter, coverB - enter, { steps: 7 });
  run(beam, [tall(1), tall(0.05)], coverB, Math.round(exit * 0.6), easeInSharp);
  fadeOut(context, beam, coverB, Math.round(exit * 0.6), { from: 0.85 });

  paintWords(context, groundMs, castMs);
  for (let index = 0; index < 12; index++) {
    const size = `${3 + 2 * (index % 3)}px`;
    const spark = paintBox(root, {
      bottom: '8%',
      left: `${46 + ((7.3 * index) % 14) - 7}%`,
      zIndex: '25',
      width: size,
      height: size,
      borderRadius: '50%',
      background: '#dff4ff',
    });
    const from = castMs + 55 * index;
    const ms = Math.max(600, Math.round(coverB * 0.9));
    run(spark, [{ transform: 'none' }, { transform: `translateY(${-320 - 28 * index}px)` }], from, ms);
    run(spark, [{ opacity: 0 }, { opacity: 0.85, offset: 0.2 }, { opacity: 0 }], from, ms);
  }
}

function paintWords(context: StingStyleContext, groundMs: number, castMs: number): void {
  const { root, t, accent, label, hideLabel, brandText, run } = context;
  const { enter, exit, coverB } = t;
  const layer = paintBox(root, {
    ...whole,
    zIndex: '32',
    webkitMaskImage: 'repeating-linear-gradient(#000 0 3px, rgb(0 0 0 / 55%) 3px 5px)',
  });
  const block = paintBox(layer, {
    ...centred,
    bottom: '10%',
    display: 'flex',
    flexDirection: 'column',
    gap: '20px',
    alignItems: 'center',
    justifyContent: 'center',
    height: '80%',
  });
  const shown = (opacity: number, y: number, height: number, hidden: number) => ({
    opacity,
    transform: `translateY(${y}px) scaleY(${height})`,
    clipPath: `inset(${hidden}% -50% -20%)`,
  });
  const cast = [shown(0, 60, 0.6, 100), { ...shown(1, -8, 1.03, 28), offset: 0.7 }, shown(1, 0, 1, -20)];
  run(block, cast, Math.round(castMs * 0.55), groundMs + Math.round(castMs * 0.45));
  const collapse = [
    { opacity: 1, transform: 'translateY(0px) scaleY(1)' },
    { opacity: 1, transform: 'translateY(30px) scaleY(0.02)', offset: 0.98 },
    { opacity: 0, transform: 'translateY(30px) scaleY(0.02)' },
  ];
  run(block, collapse, coverB, Math.round(exit * 0.55));

  const words = { ...heavy, position: 'relative' };
  const brand = paintBox(
    block,
    { ...words, color: '#bfe6ff', fontSize: '30px', fontWeight: '700', letterSpacing: '12px' },
    brandText,
  );
  fitText(brand, 1500);
  if (!hideLabel) {
    const stack = paintBox(block, { position: 'relative' });
    const line = (styles: Partial<CSSStyleDeclaration>) => {
      const text = paintBox(
        stack,
        { ...heavy, fontSize: '86px', letterSpacing: '6px', lineHeight: '1.1', ...styles },
        label,
      );
      fitText(text, 1500);
    };
    const ghost = { inset: '0', opacity: '0.5', filter: 'blur(1px)', mixBlendMode: 'screen' };
    line({ ...ghost, color: '#ff3bd0', transform: 'translateX(-3px)' });
    line({ ...ghost, color: '#3be8ff', transform: 'translateX(3px)' });
    line({ position: 'relative', color: '#dff4ff', textShadow: `0 0 30px ${accent}` });
    const jitter = [0, -7, 5, 0].map((x) => ({ transform: `translateX(${x}px)` }));
    run(stack, jitter, Math.max(0, enter - 60), 140);
  }
  paintBox(block, { position: 'relative', width: '420px', height: '2px', background: accent });
}
