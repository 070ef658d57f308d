// What shows beside the rows of a list for a while: a statistic, or a card.
import { repeaterPopoutKeys } from '#common/domain/columns/surfaces.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { cardPlacements, popoutStyles, type RepeaterElement } from '../../format/elements.ts';
import { popoutLimits as limits } from '../../format/limits.ts';
import { repeaterRowCount } from '../../format/rowCounts.ts';
import type { Size } from '../../format/style.ts';
import {
  areDistinct,
  firstError,
  isBoolean,
  isListOf,
  isOneOf,
  isOptional,
  isRecordOf,
  isWithin,
} from '../checks.ts';
import { type DocContext, rowContext } from '../context.ts';
import { validateAnim } from '../motion.ts';
import { validateStyle } from '../style.ts';
import type { ElementCheck } from './elementCheck.ts';
import { countRowElements, isWholeFrame } from './stack.ts';

const INVALID = 'repeater_popout_invalid';
const CARD_INVALID = 'repeater_popout_card_invalid';
/** Pixels by which an element may reach out of its card: scaled frames are rounded. */
const CARD_TOLERANCE = 0.5;

export function validateRepeaterPopout(element: Fields, context: DocContext): string | null {
  const { type, popout, followLeaderboardRows, followLeaderboardClassView } = element;
  if (type !== 'repeater') return null;
  if (!isOptional(followLeaderboardRows, isBoolean) || !isOptional(followLeaderboardClassView, isBoolean))
    return INVALID;
  if (popout === undefined) return null;
  if (!isRecord(popout) || !isPopout(popout)) return INVALID;
  const { look, enter, exit } = popout;
  if (!isOptional(look, (record) => isRecordOf(record, ['panel', 'label', 'value']))) return INVALID;
  return (
    firstError(Object.values(look ?? {}), (style) => validateStyle(style, context)) ??
    validateAnim(enter) ??
    validateAnim(exit)
  );
}

function isPopout({ style, stats, followLeaderboard, side, width, holdSec }: Fields): boolean {
  return (
    isOneOf(style, popoutStyles) &&
    isListOf(stats, 1, repeaterPopoutKeys.length) &&
    stats.every((stat) => isOneOf(stat, repeaterPopoutKeys)) &&
    areDistinct(stats) &&
    isOptional(followLeaderboard, isBoolean) &&
    !(style === 'swap' && (side !== undefined || width !== undefined)) &&
    isOptional(side, (word) => isOneOf(word, ['left', 'right'])) &&
    isOptional(width, (value) => isWithin(value, ...limits.width)) &&
    isOptional(holdSec, (value) => isWithin(value, ...limits.holdSec))
  );
}

const cardKeys = ['row', 'w', 'h', 'placement', 'gap', 'show', 'trigger', 'rows', 'enter', 'exit'];

/** Checks the card of a list's pop-out, with its elements. */
export function validatePopoutCard(
  repeater: Fields,
  context: DocContext,
  checkElement: ElementCheck,
): string | null {
  const { popout, list } = repeater;
  const card = isRecord(popout) ? popout.card : undefined;
  if (card === undefined) return null;
  if (!isRecordOf(card, cardKeys) || !isCard(card) || !isCardShownWell(card, context)) return CARD_INVALID;
  const motionError = validateAnim(card.enter) ?? validateAnim(card.exit);
  if (motionError !== null) return motionError;
  const { row } = card;
  if (!Array.isArray(row) || row.length === 0) return CARD_INVALID;
  if (countRowElements(row) > limits.cardElements) return 'too_many_row_children';
  const inside = rowContext(context, list, repeaterRowCount(repeater as unknown as RepeaterElement));
  return firstError(row, (element) =>
    isRecord(element) && isOutside(element.frame, card as unknown as Size)
      ? CARD_INVALID
      : checkElement(element, inside),
  );
}

function isCard({ w, h, placement, gap, show }: Fields): boolean {
  return (
    isWithin(w, ...limits.cardW) &&
    isWithin(h, ...limits.cardH) &&
    isOptional(placement, (word) => isOneOf(word, cardPlacements)) &&
    isOptional(show, (word) => isOneOf(word, ['popout', 'trigger'])) &&
    isOptional(gap, (value) => isWithin(value, ...limits.cardGap))
  );
}

/** A trigger names the cars; without one the card goes with the pop-out, on all rows or on one. */
function isCardShownWell({ show, trigger, rows }: Fields, { triggers }: DocContext): boolean {
  if (show === 'trigger')
    return typeof trigger === 'string' && triggers.carScoped.has(trigger) && rows === undefined;
  return trigger === undefined && isOptional(rows, (word) => isOneOf(word, ['all', 'focused']));
}

function isOutside(frame: unknown, card: Size): boolean {
  if (!isWholeFrame(frame)) return false;
  const { x, y, w, h } = frame;
  return x < 0 || y < 0 || x + w > card.w + CARD_TOLERANCE || y + h > card.h + CARD_TOLERANCE;
}
