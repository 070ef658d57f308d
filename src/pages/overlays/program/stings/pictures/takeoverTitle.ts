/*
 * Paints the words that takeover styles share: a title block in the middle, with a logo above or
 * beside the label, and a caption near the lower edge. The title comes in around `coverA`, grows
 * slowly while it is up and fades from `coverB`. The logo's address is worked out apart from the
 * painting, so a style can pass another one or an empty string for none.
 */
import { brandMarkSource } from '../../../../core/logos/brandMark.ts';
import type { StingStyleContext } from '../contracts.ts';
import { easeOutExpo } from './easing.ts';
import {
  centred,
  fadeIn,
  fadeOut,
  fitText,
  heavy,
  knockedOut,
  paintBox,
  paintImage,
  veil,
  whole,
} from './paintKit.ts';

const LABEL_ROOM = 1500;

/** Empty: the sting carries no logo. */
export function takeoverLogoSrc({ logoSrc }: StingStyleContext): string {
  // `undefined` and `null` differ here: `undefined` means that nothing was chosen and gives the
  // brand mark, `null` becomes the empty string and so no logo.
  return logoSrc === undefined ? brandMarkSource(null, false).src : (logoSrc ?? '');
}

/** The large word in the middle, with a logo above it. */
export function paintTakeoverTitle(
  context: StingStyleContext,
  topLogoUrl: string,
  glow = context.accent,
): void {
  const { root, t, accent, ink, label, hideLabel, inlineLogo, run } = context;
  // The one layer carries the fade out, while halo, column and logo have their own entrances
  // inside it.
  const layer = paintBox(root, { ...whole, zIndex: '32', display: 'grid', placeItems: 'center' });
  const halo = paintBox(layer, {
    width: '1640px',
    height: '660px',
    background: 'radial-gradient(closest-side, rgb(4 6 10 / 72%), transparent)',
  });
  const column = paintBox(layer, {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    gap: '24px',
    alignItems: 'center',
  });
  for (const element of [halo, column])
    fadeIn(context, element, Math.max(0, t.coverA - 90), 190, { ease: easeOutExpo });
  fadeOut(context, layer, t.coverB, 150);
  if (topLogoUrl) {
    const logo = paintImage(column, topLogoUrl, { height: '40px' });
    const enter = [
      { opacity: 0, transform: 'translateY(-14px)' },
      { opacity: 0.94, transform: 'none' },
    ];
    // Starts 60 ms after the column, so the logo drops in when the block is already appearing.
    // With a `coverA` of 500 that is 470, against 410 for the column.
    run(logo, enter, Math.max(0, t.coverA - 30), 210, easeOutExpo);
  }
  const row = paintBox(column, { position: 'relative', display: 'flex', gap: '34px', alignItems: 'center' });
  // A function, because the order of painting is the order in the row: it is called at once when
  // there is no label, and after the word otherwise. Without an inline logo it paints nothing.
  const inline = () =>
    inlineLogo && paintImage(row, inlineLogo, { height: '70px', maxWidth: '600px', ...knockedOut });
  // Both the end of the rise and the start of the slow growth. Sharing it lets one follow the
  // other on the same column without a jump.
  const still = { transform: 'translateY(0) scale(1)' };
  const rise = [{ transform: 'translateY(16px) scale(1)' }, still];
  run(column, rise, Math.max(0, t.coverA - 90), 190, easeOutExpo);
  // Without a label the bars, the line and the slow growth are left out too; what remains is the
  // logo or logos on the halo.
  if (hideLabel) {
    inline();
    return;
  }
  const bar = () =>
    paintBox(row, {
      position: 'relative',
      flex: 'none',
      width: '86px',
      height: '7px',
      background: accent,
      boxShadow: `0 0 18px ${accent}`,
    });
  bar();
  const word = paintBox(
    row,
    {
      ...heavy,
      position: 'relative',
      paddingLeft: '8px',
      color: ink,
      fontSize: '104px',
      letterSpacing: '8px',
      lineHeight: '1.1',
      textShadow: `0 0 34px ${glow}`,
      webkitTextStroke: '1.5px #ffffff',
    },
    label,
  );
  // Beside an inline logo the word has 1100px instead of 1500px, to leave room for the logo and
  // the divider.
  fitText(word, LABEL_ROOM - (inlineLogo ? 400 : 0));
  // The word has a bar on its left in either case. On its right stands a divider with the logo, or
  // a second bar that makes the row symmetric.
  if (inlineLogo) {
    paintBox(row, {
      position: 'relative',
      width: '2px',
      height: '62px',
      background: 'rgb(255 255 255 / 50%)',
    });
    inline();
  } else bar();
  const line = paintBox(column, { position: 'relative', width: '360px', height: '3px', background: accent });
  // With the default transform origin the line opens from its middle to both sides.
  run(line, [{ transform: 'scaleX(0)' }, { transform: 'none' }], t.coverA + 40, 240, easeOutExpo);
  const grow = [still, { transform: 'translateY(0) scale(1.035)' }];
  // The rise ends at `coverA` + 100 when `coverA` is at least 90, so the growth begins 20 ms later
  // and lasts until `coverB`. The 1 keeps the duration positive when the cover is shorter than 120
  // ms.
  run(column, grow, t.coverA + 120, Math.max(1, t.coverB - t.coverA - 120));
}

/** What the moment is about, near the lower edge. */
export function paintEventCaption(context: StingStyleContext): void {
  const { root, t, accent, eventText, run } = context;
  // Without a text nothing is painted, not even the dashes.
  if (!eventText) return;
  const layer = paintBox(root, { ...centred, bottom: '96px', zIndex: '45' });
  const row = paintBox(layer, {
    position: 'relative',
    display: 'inline-flex',
    gap: '22px',
    alignItems: 'center',
    padding: '8px 24px',
    background: veil,
  });
  const dash = () =>
    paintBox(row, { position: 'relative', flex: 'none', width: '34px', height: '3px', background: accent });
  dash();
  // A text wider than 960px is cut with an ellipsis, which needs both the hidden overflow and the
  // limit on the width.
  paintBox(
    row,
    {
      ...heavy,
      position: 'relative',
      overflow: 'hidden',
      maxWidth: '960px',
      color: '#ffffff',
      fontSize: '26px',
      fontStretch: '100%',
      fontWeight: '700',
      letterSpacing: '7px',
      textOverflow: 'ellipsis',
      textShadow: '0 2px 8px rgb(0 0 0 / 70%)',
    },
    eventText,
  );
  dash();
  const enter = [
    { opacity: 0, transform: 'translateY(14px)' },
    { opacity: 1, transform: 'none' },
  ];
  // The row enters and the layer around it leaves, so each opacity belongs to one animation.
  run(row, enter, t.coverA + 90, 220, easeOutExpo);
  fadeOut(context, layer, t.coverB, 150);
}
