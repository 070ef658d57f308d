import { bool, filledText, idOrNull, int, list, section } from '../section.ts';
import { mediaItem } from './item.ts';

export const MAX_AD_BREAK = 64;

const leadMs = int(400, 0, 3000);

export const media = section({
  /** Adverts may be fired. */
  enabled: bool(true),
  items: list(mediaItem, { max: 200, by: (item) => item.id }),
  /** Item ids in playing order; one may come twice. */
  adBreak: list(filledText(64), { max: MAX_AD_BREAK }),
  /** A null `stingId` = the first video marked for that way. */
  replaySting: section({ armed: bool(false), stingId: idOrNull(), rewindSec: int(6, 0, 30), leadMs }),
  liveSting: section({ armed: bool(false), stingId: idOrNull(), leadMs }),
});
