import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ListItemRow } from '#common/race/dataPoints/context.ts';
import { RowCarContext, RowItemContext, RowNumberContext } from '../contexts.ts';

/** What a row of a list stands for. */
export interface RowSubject {
  car: StandingsCar | null;
  /** Of a list whose rows are records. */
  item: ListItemRow | null;
}

interface Props extends Omit<RowSubject, 'car'> {
  /** Or its index: see the context. */
  car: StandingsCar | number | null;
  /** Counted from 1. */
  number: number;
  children: ReactNode;
}

/** Tells the elements of a row whom they are about. */
export function RowContexts({ car, item, number, children }: Props) {
  return (
    <RowItemContext value={item}>
      <RowCarContext value={car}>
        <RowNumberContext value={number}>{children}</RowNumberContext>
      </RowCarContext>
    </RowItemContext>
  );
}
