import './tower.css';
import { type CSSProperties, isValidElement, memo, type ReactNode } from 'react';
import type { TowerColumnKey } from '#common/domain/columns/surfaces.ts';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { isTeamName } from '../../../core/drivers/names.ts';
import type { Lettering } from '../../kit/useNameInRoom.ts';
import type { Battle } from './battleRows.ts';
import { carFlagOverhang, columnsByKey, type LeaderboardColumn } from './columns.tsx';
import type { PlaceChange, TowerRowContext } from './contracts.ts';
import { FASTEST_SIGN_PX } from './lookConstants.ts';

export type OwnCells = Readonly<
  Partial<Record<TowerColumnKey, Partial<Pick<LeaderboardColumn, 'slot' | 'render'>>>>
>;

/** What the cells know but the row finds out itself. */
type Derived = 'shownPos' | 'shownName' | 'flagged' | 'pitAtInterval';

export interface TowerRowProps extends Omit<TowerRowContext, Derived> {
  car: StandingsCar;
  /** `--cls` and `--cls-ink`. */
  classStyle: CSSProperties;
  teamColor?: string | null;
  isLeader: boolean;
  change: PlaceChange | null;
  isFollowed: boolean;
  followStyle: Leaderboard['followHighlight'];
  /** The car has no place yet, whatever the simulator says. */
  posPending: boolean;
  classPosPrimary: boolean;
  /** Places are left out between this row and the one above. */
  isAfterGap: boolean;
  /** The car gets the free pass of this caution. */
  freePassPulse: boolean;
  /** Column keys. */
  columns: readonly string[];
  /** CSS grid tracks of the columns. */
  tracks: string;
  /** See `useListNames`. */
  name: (car: StandingsCar, takenPx?: number) => string;
  /** Px that names have. */
  nameRoom: number;
  /** See `useWidestName`. */
  longest: number;
  /** See `useListLettering`. */
  lettering: (letters: number, room: number) => Lettering;
  /** See `useNameRuler`. */
  wide: (name: string, lettering?: Lettering) => number;
  /** What the look draws in its own way. */
  ownCells?: OwnCells;
  /** Columns that have popped out. */
  popCols: readonly string[];
  /** For the list, which lets rows glide. */
  rowKey: string;
  /** The car fights with the one above. */
  battle?: Battle;
  resultFlash?: string | null;
  mark?: string | null;
  /** Px that the look's own signs take of the name's room. */
  asidePx?: number;
}

export const TowerRow = memo(function TowerRow(row: TowerRowProps) {
  const { car, isFollowed, freePassPulse, classPosPrimary, columns, name } = row;
  const isFlagged = car.carFlag !== 'none';
  const takenPx = besideNamePx(row);
  const room = row.nameRoom - takenPx;
  const shownName = name(car, takenPx);
  const lettering = row.lettering(row.wide(shownName), room);
  // As wide as the longest name, which has no signs beside it.
  const len = Math.max(row.wide(shownName, lettering), (row.longest * room) / row.nameRoom);
  const context: TowerRowContext = {
    ...row,
    flagged: isFlagged,
    shownName,
    shownPos: row.posPending ? UNCLASSIFIED : classPosPrimary ? car.classPosition : car.position,
    pitAtInterval: !columns.includes('gap'),
  };
  return (
    <div
      className={rowClasses(row)}
      style={rowStyle(row, { len, room })}
      data-slot="row"
      data-row={row.rowKey}
      data-flag={isFlagged ? car.carFlag : undefined}
      data-fhl={isFollowed ? row.followStyle : undefined}
      data-freepass={freePassPulse ? '' : undefined}
      data-result={row.resultFlash ?? undefined}
      data-mark={row.mark ?? undefined}
    >
      <i className="air-rail lb-rail" />
      {columnsByKey(columns).map((column) => {
        const { key, className, slot, render } = { ...column, ...row.ownCells?.[column.key] };
        const content = render(car, context);
        return (
          <span
            key={key}
            className={[
              className,
              key === 'name' && lettering,
              row.popCols.includes(key) && 'lb-pop-val',
              isLongTime(textOf(content)) && 'is-long',
            ]
              .filter(Boolean)
              .join(' ')}
            data-slot={slot === 'driverName' && isTeamName(shownName, car) ? 'teamName' : slot}
            data-col={key}
          >
            {content}
          </span>
        );
      })}
      {row.isAfterGap && <i className="lb-gap" />}
      {row.battle && <i className={row.battle === 'next' ? 'air-bracket is-next' : 'air-bracket'} />}
    </div>
  );
});

/** A lap with a long stop, or minutes behind at the line: columns have room for a figure less. */
const isLongTime = (text: string) => /^(\+?\d\d:|\+\d:\d\d\.\d{3})/.test(text);

/** Empty for what isn't a text, also struck through. */
function textOf(content: ReactNode): string {
  if (isValidElement<{ children?: ReactNode }>(content)) return textOf(content.props.children);
  return typeof content === 'string' ? content : '';
}

/** What signs take of the name's room: that of the fastest lap, a flag that its own column can't hold, and the look's own. */
function besideNamePx(row: TowerRowProps): number {
  return (hasFastestSign(row) ? FASTEST_SIGN_PX : 0) + flagBesideNamePx(row) + (row.asidePx ?? 0);
}

function flagBesideNamePx({ car, columns, nameAside, t }: TowerRowProps): number {
  return columns[columns.indexOf('name') + 1] === 'int' && !nameAside ? carFlagOverhang(car.carFlag, t) : 0;
}

/** It makes room for a flag: the name would be the only one in narrow letters. */
function hasFastestSign(row: TowerRowProps): boolean {
  return row.isFastest && flagBesideNamePx(row) === 0;
}

function rowClasses(row: TowerRowProps): string {
  const { car, change, opStatus } = row;
  const states: Readonly<Record<string, boolean>> = {
    'is-leader': row.isLeader,
    'is-fastest': hasFastestSign(row),
    'is-pit': row.pitSlot?.kind === 'in',
    'is-flagged': car.carFlag !== 'none',
    'is-up': change === 'up',
    'is-down': change === 'down',
    'is-followed': row.isFollowed,
    'is-out': opStatus !== null || car.carFlag === 'dsq' || row.notRunning,
  };
  const held = Object.keys(states).filter((state) => states[state]);
  return ['lb-row', 'air-row', ...held].join(' ');
}

function rowStyle(
  { classStyle, teamColor, tracks }: TowerRowProps,
  { len, room }: { len: number; room: number },
): CSSProperties {
  return {
    ...classStyle,
    ...(teamColor && { '--team': teamColor }),
    '--len': len,
    '--room': room,
    gridTemplateColumns: tracks,
  } as CSSProperties;
}
