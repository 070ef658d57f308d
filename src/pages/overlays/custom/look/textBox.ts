import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { innerSides, sidesCss } from './borderRing.ts';
import { DEFAULT_TEXT_PX, LINE_FACTOR } from './textMeasure.ts';

/** Where in a row the text of a box begins. */
export const textJustify = { left: 'flex-start', center: 'center', right: 'flex-end' } as const;

/** Text stands in the middle of its height. The size is set, so that no page around the graphic has a say in it. */
export function textBoxCss({ align = 'left' }: StyleSpec): CSSProperties {
  return {
    display: 'flex',
    alignItems: 'center',
    justifyContent: textJustify[align],
    fontSize: DEFAULT_TEXT_PX,
    lineHeight: LINE_FACTOR,
  };
}

/** The last letter has its spacing behind it too: without as much in front a centred text stands beside the centre. */
export function centringCss(style: StyleSpec): CSSProperties | undefined {
  const { align, letterSpacing: spacing } = style;
  if (align !== 'center' || !spacing) return undefined;
  const { left, right, ...sides } = innerSides(style);
  return {
    padding: sidesCss({ ...sides, left: left + Math.max(0, spacing), right: right + Math.max(0, -spacing) }),
  };
}
