import { AnimatePresence, motion } from 'motion/react';
import { type ReactNode, type Ref, useEffect, useState } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { motionReduced } from '../../../core/lib/pageKind.ts';
import { LayoutMoves } from '../../graphics/kit/LayoutMoves.tsx';
import { type ClassGroup, groupByClassInOrder } from './classGroups.ts';
import type { RowSelection } from './selectRows.ts';
import { TowerRowHandover } from './TowerRowHandover.tsx';

interface Props {
  rows: RowSelection;
  /** How long another class takes to come. */
  glideMs: number;
  /** `slot`: where the row stands; it glides there when that changes. */
  drawRow: (car: StandingsCar, slot: number) => ReactNode;
  drawHeader: (group: ClassGroup) => ReactNode;
}

export type TowerItem =
  { kind: 'class'; key: string; group: ClassGroup } | { kind: 'car'; key: string; car: StandingsCar };

/** The rows from top to bottom, with the heading of each class where the tower has them. */
export function towerItems({ cars, grouped }: Pick<RowSelection, 'cars' | 'grouped'>): TowerItem[] {
  const items = (list: readonly StandingsCar[]) =>
    list.map((car): TowerItem => ({ kind: 'car', key: `car ${car.carIdx}`, car }));
  if (!grouped) return items(cars);
  return groupByClassInOrder(cars).flatMap((group) => [
    { kind: 'class', key: `class ${group.classId}`, group },
    ...items(group.cars),
  ]);
}

/** Rows glide to new places; another page or another class takes over as a whole. */
export function TowerRowList({ rows, glideMs, drawRow, drawHeader }: Props) {
  const { viewKey } = rows;
  const [lastView, setLastView] = useState(viewKey);
  useEffect(() => setLastView(viewKey), [viewKey]);
  const drawn = towerItems(rows).map((item, slot) =>
    item.kind === 'car' ? (
      drawRow(item.car, slot)
    ) : (
      <ClassHeader key={item.key} slot={slot}>
        {drawHeader(item.group)}
      </ClassHeader>
    ),
  );
  return (
    <div className="air-rows" data-slot="rows">
      <LayoutMoves className="lb-rows">
        <TowerRowHandover
          uid={`${viewKey} ${rows.page}`}
          ms={viewKey === lastView ? undefined : glideMs}
          reduced={motionReduced()}
          from={rows.grouped ? 0 : rows.fixedCount}
        >
          <AnimatePresence initial={false} mode="popLayout">
            {drawn}
          </AnimatePresence>
        </TowerRowHandover>
      </LayoutMoves>
    </div>
  );
}

const shown = { opacity: 1 };
const hidden = { opacity: 0 };

function ClassHeader({
  slot,
  children,
  ref,
}: {
  slot: number;
  children: ReactNode;
  ref?: Ref<HTMLDivElement>;
}) {
  return (
    <motion.div
      ref={ref}
      className="air-head lb-class-head"
      data-slot="classHeader"
      layout="position"
      layoutDependency={slot}
      initial={hidden}
      animate={shown}
      exit={hidden}
      transition={{ duration: 0.2 }}
    >
      {children}
    </motion.div>
  );
}
