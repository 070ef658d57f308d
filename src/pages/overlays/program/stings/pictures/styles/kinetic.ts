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
  paintImage,
  paintTakeoverBackdrop,
  stingBackdropGradient,
  stripSymbols,
  whole,
} from '../paintKit.ts';
import { takeoverLogoSrc } from '../takeoverTitle.ts';

const sizes = [86, 106, 140, 106, 86];
const strengths = [0.18, 0.34, 0.11, 0.34, 0.26];

/** Walls of type move past each other, and the word stands between them. */
export function paintKinetic(context: StingStyleContext): void {
  const { root, t, accent, ink, label, fallbackLabel, hideLabel, subject, wallRows, hasPlate, run } = context;
  const { enter, exit, coverB } = t;
  const lag = (enter * 0.35) / 4;
  const slideMs = enter - 4 * lag;

  const ground = paintBox(root, { ...overscan(4), zIndex: '18', background: stingBackdropGradient });
  paintTakeoverBackdrop(context, ground);
  fadeIn(context, ground, 0, Math.round(enter * 0.62), { ease: easeOutExpo });
  fadeOut(context, ground, coverB, Math.round(exit * 0.8), { ease: easeInSharp });

  sizes.forEach((size, index) => {
    const band = paintBox(root, {
      top: `${index * 20}%`,
      right: '0',
      left: '0',
      zIndex: '19',
      display: 'flex',
      alignItems: 'center',
      overflow: 'hidden',
      height: '20%',
    });
    const words = paintBox(
      band,
      {
        ...heavy,
        left: '-4%',
        width: '108%',
        color: '#ffffff',
        fontSize: `${size}px`,
        opacity: String(strengths[index]),
      },
      wallRows[index] ?? '',
    );
    const side = index % 2 ? 1 : -1;
    const start = side * (38 + 11 * index);
    const at = (percent: number) => ({ transform: `translateX(${percent.toFixed(2)}%)` });
    run(words, [at(start), at(0)], index * lag, slideMs, easeOutExpo);
    run(words, [at(0), at(-side * 2.2)], enter, coverB - enter);
    run(words, [at(-side * 2.2), at(start * 1.9)], coverB, exit, easeInSharp);
    fadeIn(context, band, index * lag, slideMs, { ease: easeOutExpo });
    fadeOut(context, band, coverB, exit, { ease: easeInSharp });
  });

  const middle = paintBox(root, {
    ...centred,
    top: '38.5%',
    zIndex: '30',
    height: '23%',
    background: 'linear-gradient(90deg, transparent, rgb(5 7 11 / 86%) 22% 78%, transparent)',
  });
  fadeIn(context, middle, Math.round(enter * 0.4), 260);
  fadeOut(context, middle, coverB, 160);
  const logoSrc = takeoverLogoSrc(context);
  if (logoSrc) {
    const place = paintBox(root, { ...centred, top: '40.5%', zIndex: '32' });
    const logo = paintImage(place, logoSrc, { height: '30px' });
    fadeIn(context, logo, Math.max(0, enter - 120), 200, { to: 0.94 });
    fadeOut(context, place, coverB, 130);
  }
  if (hideLabel) return;

  const layer = paintBox(root, { ...whole, zIndex: '32', display: 'grid', placeItems: 'center' });
  const word = paintBox(
    layer,
    { ...heavy, paddingLeft: '10px', color: ink, fontSize: '150px', letterSpacing: '10px', lineHeight: '1' },
    stripSymbols(label, fallbackLabel),
  );
  fitText(word, 1640);
  const at = (percent: number, scale: number) => `translateX(${percent}%) scale(${scale})`;
  const come = [
    { opacity: 0, transform: at(-3.5, 0.94) },
    { opacity: 1, transform: at(0, 1) },
  ];
  run(word, come, Math.round(enter * 0.4), Math.round(enter * 0.55), easeOutExpo);
  run(word, [{ transform: at(0, 1) }, { transform: at(0, 1.05) }], enter, coverB - enter);
  const go = [
    { opacity: 1, transform: at(0, 1.05) },
    { opacity: 0, transform: at(3.5, 1.08) },
  ];
  run(word, go, coverB, Math.round(exit * 0.8), easeInSharp);

  const line = paintBox(root, {
    top: '60.5%',
    right: '34%',
    left: '34%',
    zIndex: '32',
    height: '6px',
    background: accent,
  });
  const widen = [{ transform: 'scaleX(0)' }, { transform: 'scaleX(1)' }];
  run(line, widen, Math.max(0, enter - 130), 230, easeOutExpo);
  fadeOut(context, line, coverB, 110);
  if (!subject || hasPlate) return;
  const place = paintBox(root, { ...centred, top: '61.7%', zIndex: '32' });
  const who = paintBox(
    place,
    { ...heavy, position: 'relative', color: accent, fontSize: '44px', fontWeight: '800' },
    `#${subject.carNumber} ${subject.surname}`,
  );
  const rise = [
    { opacity: 0, transform: 'translateY(14px)' },
    { opacity: 1, transform: 'translateY(0)' },
  ];
  run(who, rise, Math.max(0, enter - 60), 200, easeOutExpo);
  fadeOut(context, place, coverB, 110);
}
