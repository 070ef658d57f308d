// What happens to a car and brings the card beside its row, with the popup that watches for it.
import type { PopoutCard, RepeaterElement } from '#common/document/format/elements.ts';
import { popoutLimits as limits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { dash, panel, shrink, text, value } from '#common/templates/kit/elements.ts';
import type { Edit } from '../../doc/edit.ts';
import { newPopup, popupIdFrom, presetOf } from '../../doc/popupPresets.ts';
import { patchList } from '../listEdits.ts';
import { newPopout, showCard } from './card.ts';

export const carEvents = ['pit', 'penalty'] as const;
export type CarEvent = (typeof carEvents)[number];

const shows = {
  pit: [car('row', 'pitTimeSec'), 'clock'],
  penalty: [car('row', 'carFlag'), 'flagLabel'],
} as const;

const WIDTH = 220;
const PADDING = 10;
const GAP = 6;

/** As high as its row: several cars can have theirs at once. */
export function eventCard(list: RepeaterElement, event: CarEvent, title: string): PopoutCard {
  const h = clamp(list.rowHeight, ...limits.cardH);
  const px = Math.max(10, Math.round(0.42 * h));
  const split = Math.round(0.62 * WIDTH);
  const [binding, format] = shows[event];
  return {
    w: WIDTH,
    h,
    placement: 'right',
    gap: GAP,
    row: [
      panel('card-1', [0, 0, WIDTH, h], { background: 'panel', radius: 6, opacity: 0.95 }),
      text(
        'card-2',
        [PADDING, 0, split - PADDING, h],
        title,
        { ink: 'accent', font: [px, 800], uppercase: true },
        shrink(10),
      ),
      value(
        'card-3',
        [split, 0, WIDTH - split - PADDING, h],
        binding,
        { ink: 'text', font: [px, 700], align: 'right' },
        { format, ...dash, ...shrink(10) },
      ),
    ],
  };
}

/** The card waits for that, and for a popup that is there already if it watches for the same. */
export const bringCard =
  ({ popout }: RepeaterElement, card: PopoutCard, event: CarEvent, name: string): Edit =>
  (doc, selection) => {
    const { triggers = [] } = doc;
    const known = triggers.find((popup) => presetOf(popup) === event);
    const made =
      known ??
      newPopup(
        event,
        popupIdFrom(
          name,
          triggers.map(({ id }) => id),
        ),
      );
    const next = known ? doc : { ...doc, triggers: [...triggers, made] };
    // A card can come without the column, which then waits to be wanted.
    const beside = popout ?? { ...newPopout, followLeaderboard: false };
    return patchList({ popout: patched(beside, { card: showCard(card, made.id) }) })(next, selection);
  };

/** Only the card is wanted: the column never comes on air. */
export const isCardAlone = ({ popout }: RepeaterElement): boolean =>
  popout?.followLeaderboard === false && popout.card?.show === 'trigger';
