import { type Rect, sharedRect } from '#common/lib/rects.ts';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import type { AnyText } from '../doc/place/textRoles.ts';
import type { TextRuler } from '../doc/place/textRuler.ts';

/** What decides whether letters can be read. */
export interface Letters {
  /** Where they are, px. */
  readonly rectOf: (text: AnyText) => Rect;
  /** In what style they are drawn. */
  readonly styleOf: (text: AnyText) => { readonly fontSize?: number; readonly fontWeight?: number };
}

/** Where nobody knows how the look sets them they fill their frame. */
export const inFrames: Letters = {
  rectOf: ({ frame }) => frame,
  styleOf: ({ style }) => ({ fontSize: DEFAULT_TEXT_PX, ...style }),
};

export const lettersIn = ({ set, styleOf }: TextRuler): Letters => ({
  styleOf,
  rectOf(text) {
    const { letters } = set(text);
    // A live value gets the room that it has: another one is shorter.
    return text.type === 'text' ? letters : (sharedRect(letters, text.frame) ?? text.frame);
  },
});
