// What the row of a car says, in plain words: a row is drawn again only when one of them has changed.
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { clockText } from '#common/lib/timeText.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { gapText, intervalText } from '../../../logic/race/statusGapText.ts';
import type { PopoutCellContext } from '../../../logic/tower/popoutCell.ts';
import { popoutTone, type ValueTone } from '../../../logic/tower/valueTone.ts';
import { shownPosition } from '../tower/columns.tsx';
import type { PlaceChange } from '../tower/contracts.ts';
import { isHexColour, plateTextColour } from '../tower/plateTextColour.ts';
import { shortTowerName } from '../tower/shortTowerName.ts';
import type { TowerRowFacts } from '../tower/useTowerRows.ts';
import { towerRowPopoutText } from './towerRowPopoutText.ts';

export interface TouringCarCells {
  position: string;
  carNumber: string;
  /** Of the number's plate; null = as the theme has it. */
  plate: string | null;
  plateInk: string | null;
  name: string;
  time: string;
  /** Null while nothing has popped out. */
  popout: string | null;
  popoutTone: ValueTone | null;
  /** It is a lap that was deleted. */
  isPopoutStruck: boolean;
  /** "PIT", or how long the car has been there; null on the track. */
  pit: string | null;
  isFastest: boolean;
  isOut: boolean;
  isAfterGap: boolean;
  change: PlaceChange | null;
  followStyle: Leaderboard['followHighlight'] | null;
}

export interface TouringCarRowContext {
  tower: Pick<Leaderboard, 'pitTimer' | 'swapGapInt'>;
  isMulticlass: boolean;
  /** The operator has chosen how this tower writes names. */
  hasNameFormat: boolean;
  hasNamesake: (driverName: string) => boolean;
  popout: { stat: PopoutStat | null; context: PopoutCellContext };
}

export function touringCarCells(row: TowerRowFacts, context: TouringCarRowContext): TouringCarCells {
  const { car, t } = row;
  const { stat, context: popoutContext } = context.popout;
  const place = row.classPosPrimary ? car.classPosition : car.position;
  const plate = [row.teamColor, context.isMulticlass ? car.classColor : null].find(isHexColour) ?? null;
  const popout = stat && towerRowPopoutText(car, stat, row, popoutContext);
  return {
    position: (row.posPending ? '' : shownPosition(car, { ...row, shownPos: place })) || '—',
    carNumber: car.carNumber,
    plate,
    plateInk: plate && plateTextColour(plate),
    name: shortTowerName(row, context.hasNameFormat, context.hasNamesake),
    time: timeText(row, context.tower.swapGapInt),
    popout,
    popoutTone: stat && popout ? popoutTone(popout, stat) : null,
    isPopoutStruck: stat !== null && isDeletedLap(stat, car),
    pit:
      row.pitSlot?.kind === 'in'
        ? pitText(row, context.tower.pitTimer && !row.pitSlot.isOld, t('overlay.leaderboard.pit'))
        : null,
    isFastest: row.isFastest,
    isOut: row.notRunning || row.opStatus !== null || car.carFlag === 'dsq',
    isAfterGap: row.isAfterGap,
    change: row.change,
    followStyle: row.isFollowed ? row.followStyle : null,
  };
}

function timeText(row: TowerRowFacts, isGap: boolean): string {
  const { car, t } = row;
  if (row.preGreen) return '';
  // The first cell says what the others tell.
  if (!row.notRunning && (isGap ? row.leads : row.isFirst))
    return isGap ? gapText(car, row) : t('overlay.sct.split');
  return (isGap ? gapText(car, row) : intervalText(car, row)) || '—';
}

function pitText({ car: { pitTimeSec } }: TowerRowFacts, showsTime: boolean, word: string): string {
  if (!showsTime || pitTimeSec === null || pitTimeSec <= 0) return word;
  return pitTimeSec < 60 ? `${pitTimeSec.toFixed(1)}s` : clockText(pitTimeSec);
}
