// What sets letters off that nothing sets off yet.
import { colourOf } from '#common/document/format/paints.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { colourToHex, contrastRatio } from '../../../core/theme/colour.ts';
import type { AnyText } from '../../doc/place/textRoles.ts';
import { type LookColours, measureColour } from '../measureColour.ts';

export interface Backing {
  /** Of a panel behind it. */
  readonly panel: ThemeColourKey;
  /** Of a shadow around the letters. */
  readonly shadow: string;
}

export type BackingOf = (text: Pick<AnyText, 'style'>) => Backing;

/** The colours that stand out from the letters the most: in a light look panels are light, and its texts dark. */
export const backingIn =
  (colours: LookColours): BackingOf =>
  ({ style = {} }) => {
    const ink = inkOf(style, colours);
    const ratioTo = (colour: string) => (ink ? (contrastRatio(ink, colour) ?? 0) : 0);
    const strongest = <T>(choices: readonly (readonly [name: T, colour: string])[], usual: T) =>
      choices.reduce(
        (best, one) => (ratioTo(one[1]) > ratioTo(best[1]) ? one : best),
        choices[0] ?? [usual, ''],
      )[0];
    return {
      panel: strongest<ThemeColourKey>(
        (['panel', 'text'] as const).map((key) => [key, colours[key] ?? '']),
        'panel',
      ),
      shadow: strongest(
        ['#000000', '#ffffff'].map((colour) => [colour, colour]),
        '#000000',
      ),
    };
  };

/** Null where nobody knows. */
function inkOf(style: StyleSpec, colours: LookColours): string | null {
  const letters = measureColour(colourOf(style, 'text') ?? { token: 'text' }, colours);
  return letters && colourToHex(letters.rgb);
}
