// One measure for all that asks how a text stands: new texts, typing, columns, checks, styles.
import type { StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import type { Rect } from '#common/lib/rects.ts';
import { DEFAULT_TEXT_PX, roomFor } from '../../../overlays/custom/look/textMeasure.ts';
import { placeText } from '../../../overlays/custom/look/textPlace.ts';
import { type AnyText, isNumberText, resolvedStyle } from './textRoles.ts';

/** A style as it is drawn: with what its text style of the look adds, and never without a size. */
export interface DrawnStyle extends StyleSpec {
  /** Px. */
  readonly fontSize: number;
}

/** A text as it stands in its frame. */
export interface SetText {
  readonly style: DrawnStyle;
  /** Of its letters, px: smaller than that of the style where it has to shrink. */
  readonly size: number;
  readonly lines: number;
  /** Where its words are, also those beside the frame; px, where the frame counts from. */
  readonly letters: Rect;
  /** Viewers don't see all of its words. */
  readonly isCut: boolean;
}

/** How texts are set in a look, and how much room they take there. */
export interface TextRuler {
  /** Of the look. */
  readonly styles: readonly TextStyle[];
  readonly numberFontId?: string;
  readonly styleOf: (text: Pick<AnyText, 'style'>) => DrawnStyle;
  /** How wide a text is in one line of that style, px. Padding isn't part of it. */
  readonly measure: (words: string, style: StyleSpec) => number;
  /** How wide a frame has to be to show these words of the text in one line, px: with padding and borders. */
  readonly frameWidth: (text: AnyText, words: string) => number;
  /** Its words; of a live value the longest of a race. */
  readonly sampleOf: (text: AnyText) => string;
  /** `words`: in place of those that it has, such as a long name. */
  readonly set: (text: AnyText, words?: string) => SetText;
}

interface Letters extends Pick<TextRuler, 'styles' | 'numberFontId' | 'sampleOf'> {
  /** How wide words are, px; without the spacing of the style. */
  readonly widthOf: (words: string, style: DrawnStyle, isNumber: boolean) => number;
}

export function textRuler({ widthOf, ...setting }: Letters): TextRuler {
  const { styles, sampleOf } = setting;
  const drawn = (style?: StyleSpec): DrawnStyle => ({
    fontSize: DEFAULT_TEXT_PX,
    ...resolvedStyle(style, styles),
  });
  const lineWidth = (words: string, style: DrawnStyle, isNumber: boolean) =>
    widthOf(words, style, isNumber) + (style.letterSpacing ?? 0) * [...words].length;
  return {
    ...setting,
    styleOf: ({ style }) => drawn(style),
    measure: (words, style) => lineWidth(words, drawn(style), false),
    frameWidth(text, words) {
      const style = drawn(text.style);
      return lineWidth(words, style, isNumberText(text)) - roomFor(style, 0);
    },
    set(text, words = sampleOf(text)) {
      const style = drawn(text.style);
      const isNumber = isNumberText(text);
      return { style, ...placeText(text, words, style, (part) => widthOf(part, style, isNumber)) };
    },
  };
}
