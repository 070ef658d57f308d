/*
 * Finds the colour that a colour control stands for in the design and writes it as hex, for
 * showing while no own colour is set. paintOf gets the paint from the element, and hexOf resolves
 * it with the colours of the current look. Either step may end without a colour, and the result is
 * then null.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { singleColour } from '#common/document/format/paints.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { type ThemeColourKey, themeColourOf } from '#common/domain/themes/colours.ts';
import { colourToHex, parseCssColour } from '../../core/theme/colour.ts';
import { findElement, type LiveField } from '../../overlays/custom/live/liveFields.ts';

export type ColourControl = Extract<LiveField, { readonly kind: 'color' }>;

/** What the control's first element is painted with; undefined when that is no single colour. */
export function paintOf(doc: Pick<GraphicDoc, 'elements'>, control: ColourControl): ColourValue | undefined {
  // A control may paint several elements; the first one speaks for all. Without targets, or when
  // the element or its style is not found, there is no paint.
  const [target] = control.targets;
  const style = target && findElement(doc, target.elementId)?.style;
  if (!target || !style) return undefined;
  const colour = singleColour(style, target.prop);
  // A text without a colour of its own is drawn in the look's text colour, so { token: 'text' }
  // stands in. With a gradient or an image in the text that would be untrue, and the answer stays
  // undefined.
  const isUsual = target.prop === 'colorStyle' && !style.textGradient && !style.textImage;
  return colour ?? (isUsual ? { token: 'text' } : undefined);
}

type Token = Extract<ColourValue, { readonly token: string }>['token'];

/** As "#rrggbb"; null for what comes with the race. */
export function hexOf(
  colour: ColourValue | undefined,
  look: Readonly<Record<ThemeColourKey, string>>,
): string | null {
  const ofLook = (token: Token) => look[themeColourOf(token)];
  // A raw colour is taken as written and a token is looked up in the look. A value with neither
  // has no fixed colour and ends as null, as does a text that cannot be parsed.
  const css = colour && ('raw' in colour ? colour.raw : 'token' in colour ? ofLook(colour.token) : undefined);
  const parsed = css ? parseCssColour(css) : null;
  return parsed && colourToHex(parsed.rgb);
}
