// Named looks of a component: what each of them changes about its layers.
import equal from 'fast-deep-equal';
import type { ComponentSpec } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { patched } from '#common/lib/patched.ts';
import { scaledStyle, scaledType } from '../../doc/scaleStyle.ts';

type Override = NonNullable<ComponentSpec['variants']>[number]['overrides'][number];

/** The layer as the chosen option shows it; `scale`: how large the graphic shows the component. */
export function withOption(
  element: GraphicElement,
  slotId: string,
  spec: ComponentSpec | undefined,
  option: string | undefined,
  scale: number,
): GraphicElement {
  const overrides = spec?.variants?.find(({ id }) => id === option)?.overrides;
  const override = overrides?.find((one) => one.slotId === slotId);
  if (!override) return element;
  const { style, hide, text } = override;
  return patched(element, {
    ...(style && { style: { ...element.style, ...resized(style, scale) } }),
    ...(hide && { off: true }),
    ...(text !== undefined && element.type === 'text' && saying(text)),
  });
}

/** Words for all languages alike. */
export const saying = (text: string) => ({ text, versions: undefined, i18nKey: undefined });

/** What somebody has changed about a layer; null for nothing. */
export function overrideOf(
  slotId: string,
  plain: GraphicElement,
  changed: GraphicElement,
  scale: number,
): Override | null {
  const before = (plain.style ?? {}) as Readonly<Record<string, unknown>>;
  const entries = Object.entries(changed.style ?? {}).filter(
    ([key, value]) => !equal(value, before[key]) && !showsPicture(value),
  );
  const hides = changed.off === true && plain.off !== true;
  const says = changed.type === 'text' && plain.type === 'text' && changed.text !== plain.text;
  if (entries.length === 0 && !hides && !says) return null;
  return {
    slotId,
    ...(entries.length > 0 && { style: resized(Object.fromEntries(entries), 1 / scale) }),
    ...(hides && { hide: true }),
    ...(says && { text: changed.text }),
  };
}

/** Other graphics don't have the pictures of this one. */
const showsPicture = (value: unknown) => isRecord(value) && 'assetId' in value;

const resized = (style: StyleSpec, by: number): StyleSpec =>
  by === 1 ? style : scaledType(scaledStyle(style, by), { x: by, y: by, text: by });
