// What can be done to the pictures of a graphic, each with one amount.

export interface FilterEffect {
  readonly id: string;
  readonly unit: string;
  readonly min: number;
  readonly max: number;
  readonly usual: number;
  readonly step: number;
  readonly css: (amount: number) => string;
}

const percent = (id: string, name: string, usual: number, max = 100): FilterEffect => ({
  id,
  unit: '%',
  min: 0,
  max,
  usual,
  step: 5,
  css: (amount) => `${name}(${amount}%)`,
});

export const filterEffects: readonly FilterEffect[] = [
  percent('grey', 'grayscale', 100),
  percent('brightness', 'brightness', 120, 300),
  percent('contrast', 'contrast', 120, 300),
  percent('saturation', 'saturate', 140, 300),
  percent('sepia', 'sepia', 60),
  {
    id: 'hue',
    unit: '°',
    min: -180,
    max: 180,
    usual: 30,
    step: 5,
    css: (amount) => `hue-rotate(${amount}deg)`,
  },
  { id: 'blur', unit: 'px', min: 0, max: 40, usual: 4, step: 0.5, css: (amount) => `blur(${amount}px)` },
];

/** The effect that the text stands for, and how much of it; null for any other filter. */
export function findFilterEffect(css: string): { effect: FilterEffect; amount: number } | null {
  const amount = Number(/^[a-z-]+\((-?[\d.]+)[a-z%]+\)$/.exec(css.trim())?.[1] ?? Number.NaN);
  const effect = filterEffects.find((one) => one.css(amount) === css.trim());
  return effect ? { effect, amount } : null;
}
