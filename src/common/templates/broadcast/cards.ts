// What the cards of the broadcast look have in common.
import { faded, type Look, type Paint } from '../kit/look.ts';
import { broadcastCard } from '../kit/surfaces.ts';

/** A card that comes over the picture for a moment: a dark line sets it off. */
export const popupCard: Look = {
  ...broadcastCard,
  shadows: [...(broadcastCard.shadows ?? []), [0, 0, 0, 'rgba(0,0,0,0.5)', 1]],
};

/** Between rows. */
export const rowRule: Look = { fill: faded('line', 0.06) };

/** For what stands at the left edge of a card. */
export const leftCorners: Look = { radiusCorners: { tl: 6, bl: 6 } };

export const chip = (colour: Paint): Look => ({
  fill: faded(colour, 0.18),
  radius: 3,
  borderWidth: 1,
  border: faded(colour, 0.5),
});
