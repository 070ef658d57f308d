// How much a graphic holds, against what it may hold.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { costLimits, docLimits, stateLimits } from '#common/document/format/limits.ts';
import { countAnimatedInstances } from '#common/document/format/motionBudget.ts';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonLength } from '#common/lib/jsonPieces.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sum } from '#common/lib/sum.ts';
import { walkElements } from './walk.ts';

/** At any depth, each row of a list once. */
export function elementCount(doc: GraphicDoc): number {
  return walkElements(doc).length;
}

/** Each place that reads a live value; a chart reads one by itself. */
export const countBindings: (doc: GraphicDoc) => number = oncePer(({ elements, triggers }) =>
  bindingsIn([elements, triggers]),
);

function bindingsIn(value: unknown): number {
  if (Array.isArray(value)) return sum(value.map(bindingsIn));
  if (!isRecord(value)) return 0;
  if (typeof value.scope === 'string' && typeof value.field === 'string') return 1;
  return (value.type === 'chart' ? 1 : 0) + bindingsIn(Object.values(value));
}

/** Of a picture without its Base64; 0 for what is no picture. */
export function bytesOf(dataUrl: string): number {
  const picture = validateAssetDataUrl(dataUrl);
  return picture.ok ? picture.bytes : 0;
}

export interface Meter {
  readonly used: number;
  readonly max: number;
  readonly full: boolean;
  /** It begins to cost frames. */
  readonly warn?: boolean;
}

type MeterName =
  | 'elements'
  | 'bindings'
  | 'assets'
  /** Bytes of its pictures. */
  | 'storage'
  /** Characters of the whole. */
  | 'document'
  /** Other looks of the element that has most. */
  | 'rules'
  | 'popups'
  | 'animation';

export const capacityOf: (doc: GraphicDoc) => Readonly<Record<MeterName, Meter>> = oncePer((doc) => {
  const { assets = [], triggers = [] } = doc;
  const animated = countAnimatedInstances(doc);
  return {
    elements: meter(elementCount(doc), docLimits.elements),
    bindings: meter(countBindings(doc), docLimits.bindings),
    assets: meter(assets.length, docLimits.assets),
    storage: meter(sum(assets.map(({ dataUrl }) => bytesOf(dataUrl))), docLimits.assetBytes),
    document: meter(jsonLength(doc), docLimits.characters),
    rules: meter(mostStates(doc), stateLimits.states),
    popups: meter(triggers.length, docLimits.triggers),
    animation: {
      ...meter(animated, costLimits.animated.max),
      warn: animated >= costLimits.animated.warn,
    },
  };
});

const meter = (used: number, max: number): Meter => ({ used, max, full: used >= max });

function mostStates(doc: GraphicDoc): number {
  return Math.max(0, ...walkElements(doc).map(({ element }) => element.states?.length ?? 0));
}

/** More than any graphic of the library has. It can be had, and is worth a word: others may find it hard to change. */
const usualMost = { elements: 60, bindings: 150, statesPerElement: 4, triggers: 8, triggerHoldMs: 30_000 };

export type OverLimit = keyof typeof usualMost | 'tiltKeyframes' | 'movingGradients' | 'lettersShine';

/** In what the graphic is unusual. */
export function overLimitKinds(doc: GraphicDoc): OverLimit[] {
  const { triggers = [] } = doc;
  const elements = walkElements(doc).map(({ element }) => element);
  const styles = elements.flatMap(({ style, states = [] }) => [style, ...states.map((state) => state.style)]);
  const moves = (fill: object | undefined) => fill !== undefined && 'animate' in fill && !!fill.animate;
  const tests: Readonly<Record<OverLimit, boolean>> = {
    elements: elements.length > usualMost.elements,
    bindings: countBindings(doc) > usualMost.bindings,
    statesPerElement: mostStates(doc) > usualMost.statesPerElement,
    triggers: triggers.length > usualMost.triggers,
    triggerHoldMs: triggers.some(({ holdMs = 0 }) => holdMs > usualMost.triggerHoldMs),
    tiltKeyframes: elements.some(({ keyframes }) =>
      keyframes?.some(({ prop }) => prop === 'tiltX' || prop === 'tiltY'),
    ),
    movingGradients: styles.some((style) =>
      [style?.fill, style?.textGradient, style?.borderGradient, style?.glowGradient].some(moves),
    ),
    lettersShine: styles.some((style) => style?.sheen?.lettersOnly),
  };
  return (Object.keys(tests) as OverLimit[]).filter((kind) => tests[kind]);
}
