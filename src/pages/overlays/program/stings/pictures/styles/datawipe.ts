import { formatSpeed } from '../../../../../core/texts/units.ts';
import type { StingStyleContext } from '../../contracts.ts';
import { easeInSharp, easeOutExpo } from '../easing.ts';
import { fadeOut, mono, paintBox, stingBackdropGradient } from '../paintKit.ts';
import { paintTakeoverTitle, takeoverLogoSrc } from '../takeoverTitle.ts';

const readings = [
  0.42, 0.88, 0.31, 0.67, 0.95, 0.22, 0.74, 0.55, 0.39, 0.81, 0.28, 0.63, 0.91, 0.35, 0.7, 0.48, 0.86, 0.26,
  0.59, 0.77, 0.44, 0.93, 0.33, 0.68,
];
const captions = ['S1', 'S2', 'S3', 'TRAP', 'GAP', 'INT'];

/** The columns of a telemetry trace grow to a wall. */
export function paintDatawipe(context: StingStyleContext): void {
  const { root, t, accent, run } = context;
  const { enter, coverB } = t;
  const lag = (enter * 0.55) / 23;
  const growMs = enter - 23 * lag;
  const share = 100 / readings.length;

  readings.forEach((reading, index) => {
    const column = paintBox(root, {
      bottom: '0',
      left: `${index * share}%`,
      zIndex: '20',
      boxSizing: 'border-box',
      width: `${share + 0.3}%`,
      height: '104%',
      borderLeft: '1px solid rgb(255 255 255 / 10%)',
      background:
        index % 2
          ? `linear-gradient(rgb(255 255 255 / 4%) 0 100%), ${stingBackdropGradient}`
          : stingBackdropGradient,
      transformOrigin: '0 100%',
    });
    const rise = [
      { transform: 'scaleY(0)' },
      { transform: `scaleY(${(0.35 + 0.5 * reading).toFixed(2)})`, offset: 0.55 },
      { transform: 'scaleY(1)' },
    ];
    run(column, rise, index * lag, growMs, [0.3, 1.2, 0.4, 1]);
    const shrink = [{ transform: 'scaleY(1)' }, { transform: 'scaleY(0)' }];
    const leaveAt = coverB + Math.round(Math.abs(index - 12) * lag * 0.5);
    run(column, shrink, leaveAt, Math.round(growMs * 0.8), easeInSharp);
    const isBehindPlate = context.hasPlate && index % 2 === 1;
    if (index % 3 === 0 && !isBehindPlate) paintReadout(context, index, reading, index * lag);
  });

  const line = { zIndex: '23', background: accent, transformOrigin: '0 0' };
  const wide = [{ transform: 'scaleX(0)' }, { transform: 'scaleX(1)' }];
  const top = paintBox(root, { ...line, inset: '0 0 auto', height: '5px' });
  run(top, wide, Math.round(enter * 0.3), Math.round(enter * 0.7), easeOutExpo);
  fadeOut(context, top, coverB - 60, 60);
  const scan = paintBox(root, {
    top: '0',
    bottom: '0',
    left: '-20px',
    zIndex: '24',
    width: '3px',
    background: '#ffffff',
    boxShadow: `0 0 22px 4px ${accent}`,
  });
  run(scan, [{ transform: 'none' }, { transform: 'translateX(1960px)' }], 0, enter);
  fadeOut(context, scan, enter, 100);
  [25, 50, 75].forEach((percent, index) => {
    const hair = paintBox(root, {
      ...line,
      top: `${percent}%`,
      right: '0',
      left: '0',
      height: '1px',
      background: 'rgb(255 255 255 / 20%)',
    });
    run(hair, wide, Math.round(enter * 0.45) + 70 * index, 280, easeOutExpo);
    fadeOut(context, hair, coverB - 60, 60);
  });
  paintTakeoverTitle(context, takeoverLogoSrc(context));
}

function paintReadout(context: StingStyleContext, column: number, reading: number, atMs: number): void {
  const { root, t, accent, tr, imperial, run } = context;
  const place = column / 3;
  const caption = captions[place % captions.length] ?? '';
  const box = paintBox(root, {
    ...mono,
    top: place % 2 ? '72%' : '14%',
    left: `calc(${(column * 100) / readings.length}% + 14px)`,
    zIndex: '22',
    color: accent,
    fontSize: '28px',
  });
  paintBox(box, { position: 'relative', color: '#ffffff', fontSize: '13px' }, caption);
  paintBox(box, { position: 'relative' }, readout());
  const flicker = [0, 0.85, 0.25, 0.9, 0.4].map((opacity) => ({ opacity }));
  run(box, flicker, atMs, t.coverB - atMs, { steps: 5 });
  fadeOut(context, box, t.coverB, 120, { from: 0.4 });

  function readout(): string {
    if (caption === 'GAP' || caption === 'INT') return `+${(4.2 * reading).toFixed(3)}`;
    if (caption !== 'TRAP') return (20.4 + 15 * reading).toFixed(3);
    const { value, unit } = formatSpeed(261 + 38 * reading, imperial, tr('units.kph'));
    return `${value} ${unit}`;
  }
}
