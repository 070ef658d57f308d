// Whether it moves well, and what that costs.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { costLimits } from '#common/document/format/limits.ts';
import { countAnimatedInstances } from '#common/document/format/motionBudget.ts';
import type { TemplateElements } from '../../graphic/templateElements.ts';
import { enterDuration, renderCost } from '../cost.ts';
import { LONG_ENTRANCE_MS, SWEPT_ROWS } from '../limits.ts';
import { canMeet } from '../onScreen/together.ts';
import { refOf } from './content.ts';
import { counted } from './places.ts';
import { seenVisits } from './texts.ts';
import type { PreflightRule } from './types.ts';

/**
 * Warns about motion that takes long or costs much to draw: a slow entrance, many animated parts,
 * sweeps over long lists, blur on large screens and a heavy total. Each rule compares one measure
 * with a limit and returns nothing below it. Counting animated parts takes more work, because
 * layers that wait for different conditions may never be seen together; the two functions at the
 * end sort them into moments and take the busiest.
 */
const preflight = 'control.te.preflight.';
const air = 'control.te.check.air.';

export const motionRules: readonly PreflightRule[] = [
  {
    id: 'cascade',
    check: 'timing',
    category: 'motion',
    severity: 'advisory',
    find({ doc }) {
      const ms = enterDuration(doc);
      if (ms <= LONG_ENTRANCE_MS) return [];
      // Seconds to one decimal: 2340 ms is rounded to 23 tenths and shown as 2.3.
      const sec = Math.round(ms / 100) / 10;
      return [
        { text: { key: `${preflight}cascadeLong`, vars: { sec } }, onAir: { key: `${air}cascadeLong` } },
      ];
    },
  },
  {
    id: 'animated',
    check: 'animation',
    category: 'motion',
    severity: 'advisory',
    find({ doc, context }) {
      const count = animatedByHand(doc, context.templates);
      // Reaching the warning limit is enough here, whereas an entrance of exactly the limit still
      // passes.
      if (count < costLimits.animated.warn) return [];
      return [
        { text: { key: `${preflight}animatedMany`, vars: { count } }, onAir: { key: `${air}animatedMany` } },
      ];
    },
  },
  {
    id: 'sweep',
    check: 'sweep',
    category: 'motion',
    severity: 'advisory',
    // Looks at repeaters on the top level. Each gets a finding of its own, told apart by its id as
    // the part, because the text names its number of rows. A list of exactly SWEPT_ROWS rows
    // passes.
    find: ({ doc }) =>
      doc.elements
        .filter(
          (element): element is RepeaterElement =>
            element.type === 'repeater' &&
            !element.off &&
            !!element.rowSweep &&
            element.rowCount > SWEPT_ROWS,
        )
        .map(({ id, rowCount }) => ({
          part: id,
          items: [{ id }],
          text: { key: `${preflight}sweepLongList`, vars: { rows: rowCount } },
          onAir: { key: `${air}sweepLongList` },
        })),
  },
  {
    id: 'blur-cost',
    check: 'blur',
    category: 'motion',
    severity: 'advisory',
    // There are twice as many pixels to blur.
    applies: ({ context: { screen } }) => screen.w * screen.h > 1920 * 1080,
    find({ doc, context: { screen } }) {
      // Blur of what lies behind an element and blur of the element itself count alike, and an
      // element with both is listed once.
      const blurred = seenVisits(doc).filter(
        ({ element: { style } }) => (style?.backdropBlur ?? 0) > 0 || (style?.filters?.blur ?? 0) > 0,
      );
      if (blurred.length === 0) return [];
      return [
        {
          text: counted('blurCost', blurred.length, { res: `${screen.w} x ${screen.h}` }),
          onAir: { key: `${air}renderHeavy` },
          items: blurred.map(refOf),
          place: { kind: 'output' },
        },
      ];
    },
  },
  {
    id: 'render-heavy',
    check: 'renderCost',
    category: 'motion',
    severity: 'advisory',
    find({ doc }) {
      const { level, contributors } = renderCost(doc);
      // Lower levels are left unsaid, so this rule speaks up at the top level alone.
      if (level !== 'heavy') return [];
      return [
        {
          text: { key: `${preflight}renderHeavy` },
          onAir: { key: `${air}renderHeavy` },
          ...(contributors.length > 0 && { items: contributors.map((id) => ({ id })) }),
        },
      ];
    },
  },
];

/**
 * At one moment. Ready designs were made with care for what they cost: operators are told of what they have added
 * themselves.
 */
function animatedByHand({ elements }: GraphicDoc, { ids }: TemplateElements): number {
  // What is switched off costs nothing, and ids from the ready templates are not the operator's
  // own additions.
  const own = elements.filter(({ id, off }) => !off && !ids.has(id));
  // seenTogether returns at least one list, even for no elements. Math.max would otherwise be
  // called with nothing and give -Infinity.
  return Math.max(...seenTogether(own).map((seen) => countAnimatedInstances({ elements: seen })));
}

/** What can be on screen at each of the moments for which layers wait: those of two flags never are together. */
function seenTogether(elements: readonly GraphicElement[]): readonly (readonly GraphicElement[])[] {
  // The JSON text of a condition is the key, so layers with equal conditions share one moment.
  // Layers without conditions open no moment of their own.
  const moments = new Map(
    elements.flatMap(({ visible }) =>
      visible?.all.length ? [[JSON.stringify(visible), visible] as const] : [],
    ),
  );
  // When no layer waits for anything, everything is on screen at once.
  if (moments.size === 0) return [elements];
  // A moment holds the layers without conditions and those whose condition can be met along with
  // it. With 2 animated parts always there, 3 under one flag and 4 under another that excludes it,
  // the moments have 5 and 6, so 6 counts and not 9.
  return [...moments.values()].map((moment) =>
    elements.filter(({ visible }) => !visible?.all.length || canMeet([moment], [visible])),
  );
}
