import { type ReactNode, useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { type ClassGroup, groupByClassInOrder } from './classGroups.ts';
import type { RowMotion } from './rowMotion.ts';
import type { RowSelection } from './selectRows.ts';
import { TowerRowHandover } from './TowerRowHandover.tsx';
import { TowerRowMoves } from './TowerRowMoves.tsx';

interface Props {
  rows: RowSelection;
  /** How long another class takes to come. */
  glideMs: number;
  motion?: RowMotion;
  /** A `TowerRow` with the key of its item. */
  drawRow: (car: StandingsCar, key: string) => ReactNode;
  drawHeader: (group: ClassGroup) => ReactNode;
}

export type TowerItem =
  { kind: 'class'; key: string; group: ClassGroup } | { kind: 'car'; key: string; car: StandingsCar };

/** The rows from top to bottom, with the heading of each class where the tower has them. */
export function towerItems({ cars, grouped }: Pick<RowSelection, 'cars' | 'grouped'>): TowerItem[] {
  const items = (list: readonly StandingsCar[]) =>
    list.map((car): TowerItem => ({ kind: 'car', key: `car-${car.carIdx}`, car }));
  if (!grouped) return items(cars);
  return groupByClassInOrder(cars).flatMap((group) => [
    { kind: 'class', key: `class-${group.classId}`, group },
    ...items(group.cars),
  ]);
}

/** Names the set of rows: another class or another page is another set. */
export const rowSetOf = ({ viewKey, page }: Pick<RowSelection, 'viewKey' | 'page'>) => `${viewKey} ${page}`;

/** Rows glide to new places; another page or another class takes over as a whole. */
export function TowerRowList({ rows, glideMs, motion, drawRow, drawHeader }: Props) {
  const { viewKey } = rows;
  const [lastView, setLastView] = useState(viewKey);
  useEffect(() => setLastView(viewKey), [viewKey]);
  const items = towerItems(rows);
  const uid = rowSetOf(rows);
  const reduced = motionReduced();
  return (
    <div className="air-rows" data-slot="rows">
      <TowerRowMoves
        order={items.map(({ key }) => key).join(' ')}
        uid={uid}
        reduced={reduced}
        motion={motion}
      >
        <TowerRowHandover
          uid={uid}
          ms={viewKey === lastView ? undefined : glideMs}
          reduced={reduced}
          from={rows.grouped ? 0 : rows.fixedCount}
        >
          {items.map((item) =>
            item.kind === 'car' ? (
              drawRow(item.car, item.key)
            ) : (
              <div
                key={item.key}
                className="air-head lb-class-head"
                data-slot="classHeader"
                data-row={item.key}
              >
                {drawHeader(item.group)}
              </div>
            ),
          )}
        </TowerRowHandover>
      </TowerRowMoves>
    </div>
  );
}
