/*
 * Takes a setting away from a text that wears a text style, and checks through the finished CSS
 * that the style's own value doesn't come back. Each case pairs what the style sets with the patch
 * that clears it.
 */
import { expect, test } from 'vitest';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { elementStyleCss } from '../../overlays/custom/look/elementStyle.ts';
import { resolvedStyle } from './place/textRoles.ts';
import { lettersPatch } from './textStyles.ts';

const worn = { textStyleId: 'label' };

test.each<[Partial<TextStyle>, Patch<StyleSpec>]>([
  [{ italic: true }, { italic: undefined }],
  [{ letterSpacing: 4 }, { letterSpacing: undefined }],
  [{ lineHeight: 60 }, { lineHeight: undefined }],
  [{ numerals: 'tabular' }, { numerals: undefined }],
  [{ textTransform: 'uppercase' }, { textTransform: undefined, uppercase: undefined }],
  [{ textTransform: 'lowercase' }, { textTransform: undefined, uppercase: undefined }],
])('a text that wears the style %j can do without it', (letters, patch) => {
  const styles: TextStyle[] = [{ id: 'label', name: 'Label', role: 'label', ...letters }];
  const cssOf = (style: StyleSpec) =>
    elementStyleCss(resolvedStyle(style, styles), [], { colour: () => '', text: true });
  // The style sets one thing only, so the first CSS field is the one to watch.
  const [field] = Object.keys(cssOf(worn)) as [keyof ReturnType<typeof cssOf>];
  const plain = cssOf(patched(worn, lettersPatch(worn, patch)) as StyleSpec)[field];
  // A field that is missing counts as 0; numerals need a spoken "no" instead.
  expect(plain ?? 0).toBe(field === 'fontVariantNumeric' ? 'proportional-nums' : 0);
  // Without a text style the very same patch comes back.
  expect(lettersPatch({}, patch)).toBe(patch);
});
