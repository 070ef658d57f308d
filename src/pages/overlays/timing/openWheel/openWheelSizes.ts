// How many rows the tower has room for, and where each of its parts stands. In px at design size, which are px of the
// screen until the operator scales the tower.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { clamp } from '#common/lib/clamp.ts';
import { topWithFocus } from '../../../logic/tower/topWithFocus.ts';
import type { OpenWheelState } from './openWheelState.ts';

/** The head with its rail, as in the style sheet. */
export const HEAD_PX = 56;
/** Height of the tower's place on the screen. */
const HOME_PX = 612;
/** From margin to margin. */
const SCREEN_PX = 984;
const USUAL_SCALE = 0.746;
const ROW_PX = { min: 26, max: 32 } as const;

type PxOfState = Partial<Record<OpenWheelState['kind'], number>>;
const bandPx: PxOfState = { 'safety-car': 62, 'safety-car-ending': 62, 'green-flag': 42 };
const cardPx: PxOfState = { 'race-winner': 164, 'fastest-lap': 100 };

export interface TowerRoom {
  maxRows: number;
  rowPx: number;
  /** For all below the head. */
  roomPx: number;
}

/** `headPx`: of all that stands above the rows. Rows that the operator asks for beyond the tower's place get room too. */
export function towerRoom(
  headPx: number,
  maxRows: number,
  { scale = 1, scaleY = scale }: LayoutBox,
): TowerRoom {
  const rowPx = clamp(Math.floor((HOME_PX - headPx) / maxRows), ROW_PX.min, ROW_PX.max);
  const usualPx = Math.max(HOME_PX, headPx + maxRows * rowPx);
  const screenPx = (SCREEN_PX * USUAL_SCALE) / scaleY;
  return { maxRows, rowPx, roomPx: Math.min(usualPx, screenPx) - headPx };
}

export interface TowerSlot {
  car: StandingsCar;
  /** A card tells of the car in place of its row. */
  isCard: boolean;
  topPx: number;
}

/** The first cars, with the followed one. For a band or a card the tower drops its last rows instead of growing. */
export function towerSlots(
  order: readonly StandingsCar[],
  state: OpenWheelState,
  focusedIdx: number | null,
  { maxRows, rowPx, roomPx }: TowerRoom,
): { slots: TowerSlot[]; heightPx: number } {
  const band = bandPx[state.kind] ?? 0;
  const carsBeside = (px: number) => {
    const rows = Math.floor((roomPx - band - px) / rowPx) + (px > 0 ? 1 : 0);
    return topWithFocus(order, clamp(rows, 1, maxRows), focusedIdx);
  };
  const card = cardPx[state.kind] ?? 0;
  const cardIdx = cardCarOf(state);
  const withCard = carsBeside(card);
  const hasCard = withCard.some((car) => car.carIdx === cardIdx);

  let topPx = band;
  const slots = (hasCard ? withCard : carsBeside(0)).map((car) => {
    const slot = { car, isCard: hasCard && car.carIdx === cardIdx, topPx };
    topPx += slot.isCard ? card : rowPx;
    return slot;
  });
  return { slots, heightPx: topPx };
}

function cardCarOf(state: OpenWheelState): number | null {
  if (state.kind === 'race-winner') return state.winner.carIdx;
  return state.kind === 'fastest-lap' ? state.event.carIdx : null;
}
