// The tower is drawn at one size, in px, and scaled so that all of its rows fit its place on the screen.
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { clamp } from '#common/lib/clamp.ts';
import {
  NORVANE_COLUMN_HEAD_PX,
  NORVANE_FLAG_PX,
  NORVANE_HEAD_PX,
  NORVANE_ROW_PX,
} from '../tower/lookConstants.ts';
import type { NorvaneFlagMode } from '../tower/norvaneFlag.ts';

type IsOn = (part: NorvaneCardPart<'tower'>) => boolean;

/** On the screen: the width, and the height of a tower that is full. */
export const TOWER_PX = 420;
const HOME_PX = 612;
/** Of a row on the screen: as high as in other towers, and no lower than can be read. */
const ROW_PX = { min: 21, max: 32 } as const;
const ROW_GAP_PX = 2;
const FOOT_PX = 60;
export const TRACK_PX = { pos: 40, changes: 18, number: 48, gap: 92 } as const;

export interface NorvaneHeights {
  /** From the top of the tower to the labels, with a flag told. */
  top: number;
  /** How far labels and rows move up while none is. */
  slide: number;
  body: number;
  all: number;
}

export function norvaneHeights(rowCount: number, flag: NorvaneFlagMode, isOn: IsOn): NorvaneHeights {
  const { told, green } = NORVANE_FLAG_PX;
  const flagPx = isOn('flag') ? told : 0;
  const slide = isOn('flag') && flag === 'green' ? green - told : 0;
  const top = NORVANE_HEAD_PX + flagPx;
  const body = rowCount * NORVANE_ROW_PX - ROW_GAP_PX;
  const others = (isOn('columns') ? NORVANE_COLUMN_HEAD_PX : 0) + (isOn('footer') ? FOOT_PX : 0);
  return { top, slide, body, all: top + slide + body + others };
}

/** Whole px for each row, so that lines stay sharp. */
export function norvaneScale(rowCount: number, isOn: IsOn): number {
  const full = norvaneHeights(rowCount, 'fin', isOn).all;
  const rowPx = Math.floor((HOME_PX / full) * NORVANE_ROW_PX);
  return clamp(rowPx, ROW_PX.min, ROW_PX.max) / NORVANE_ROW_PX;
}

/** CSS grid tracks of the rows; undefined = those of the style sheet. */
export function norvaneTracks(isOn: IsOn): string | undefined {
  if (isOn('changes') && isOn('number')) return undefined;
  const { pos, changes, number, gap } = TRACK_PX;
  const tracks = [
    `${pos}px`,
    isOn('changes') && `${changes}px`,
    isOn('number') && `${number}px`,
    '1fr',
    `${gap}px`,
  ];
  return tracks.filter(Boolean).join(' ');
}

/** What a row leaves for the name, in a tower of this scale. */
export function norvaneNamePx(scale: number, isOn: IsOn): number {
  const { pos, changes, number, gap } = TRACK_PX;
  return TOWER_PX / scale - pos - gap - (isOn('changes') ? changes : 0) - (isOn('number') ? number : 0);
}
