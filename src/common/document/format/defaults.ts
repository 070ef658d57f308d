// What counts where a graphic leaves a field out: pages draw it and editors show it. Fields that aren't here are then
// off, empty or 0.
import type { GraphicSequence, GraphicTrigger } from './document.ts';
import type { GraphicElement, PopoutCard, RepeaterPopout } from './elements.ts';
import { chartLimits } from './limits.ts';
import type { EmphasisSpec } from './motion.ts';
import type { SheenSpec, StyleSpec } from './style.ts';

/**
 * Takes its keys from the `type` of the elements, and under each key allows only fields of that
 * element. With `satisfies`, a misspelled field or a value outside its union fails to compile,
 * while `as const` keeps the exact values. Types without defaults may be left out.
 */
type ElementFields = { readonly [E in GraphicElement as E['type']]?: Partial<E> };

/** By type of element. */
export const elementDefaults = {
  image: { fit: 'contain' },
  progress: { orientation: 'horizontal' },
  carRender: { fit: 'contain', fallback: 'hidden' },
  tyre: { shape: 'circle', showLabel: true, fallback: 'hidden', labelInk: 'classic' },
  /** Bars for a track whose sectors aren't known. */
  sectors: { segments: 3, gap: 4 },
  trackMap: { showCars: true, showNumbers: false, highlightFocused: true, thickness: 1 },
  repeater: { sort: 'position', columns: 1, rowMotion: 'none' },
  stack: { align: 'center', justify: 'start', anchor: 'topLeft', sizeW: 'fixed', sizeH: 'fixed' },
  vector: { preserveAspect: 'contain' },
  driverPhoto: { photo: 'headshot', fallback: 'initials', focus: { x: 50, y: 50 } },
  chart: {
    palette: 'brand',
    lineWidth: 3,
    maxPoints: chartLimits.points,
    axes: { x: true, y: true, labels: true, grid: true },
  },
  cameraFrame: { aspect: '16:9', fallback: 'card' },
  nationFlag: { shape: 'rect', fallback: 'hide' },
  ticker: { gap: 24, direction: 'left', pageHoldMs: 6000 },
} as const satisfies ElementFields;

/**
 * `style` and `stats` are missing because a pop-out must name them itself.
 */
export const popoutDefaults = { side: 'right', width: 140 } as const satisfies Partial<RepeaterPopout>;
/**
 * The card's size and `row` are required, so they have no default here.
 */
export const popoutCardDefaults = {
  placement: 'right',
  show: 'popout',
  rows: 'all',
} as const satisfies Partial<PopoutCard>;
/**
 * No type ties these to the `rowSweep` of a repeater: a field renamed there has to be renamed here
 * by hand.
 */
export const rowSweepDefaults = { periodMs: 6000, stepMs: 150 } as const;

export const styleDefaults = { perspective: 800, transformOrigin: 'center' } as const satisfies StyleSpec;
/** `periodMs`: of a gradient that moves. */
export const gradientDefaults = { angle: 180, periodMs: 6000 } as const;
export const sheenDefaults = { periodMs: 4000, angle: 110, width: 25 } as const satisfies Partial<SheenSpec>;
export const emphasisDefaults = { durationMs: 1200, strength: 1 } as const satisfies Partial<EmphasisSpec>;

/**
 * `id` and `source` are required of a trigger. Optional fields that aren't listed, such as
 * `holdMs` or `maxCars`, get no value from here.
 */
export const triggerDefaults = {
  scope: 'session',
  retrigger: 'restart',
  initial: 'ignore',
  onSessionChange: 'reset',
} as const satisfies Partial<GraphicTrigger>;
/**
 * The other form of `startOn` is an object that names a trigger.
 */
export const sequenceDefaults = { startOn: 'show' } as const satisfies Partial<GraphicSequence>;
