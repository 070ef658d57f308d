/*
 * Declares the optional settings of the next-round graphic: an eyebrow text, switches for its
 * parts, art and logo choices, and the shared `textScale`.
 */
import { bool, oneOf, optional, section, text } from '../section.ts';
import { textScale } from './textScale.ts';

export const yazrekNextRound = optional(
  section({
    eyebrow: text(120),
    showArt: bool(true),
    artVariant: oneOf(['light', 'dark']),
    showBroadcast: bool(true),
    showRaceLength: bool(true),
    showSponsor: bool(false),
    sponsorLogos: oneOf(['off', 'footer', 'header', 'corner']),
    textScale,
  }),
);
