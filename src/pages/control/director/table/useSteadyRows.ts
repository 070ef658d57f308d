import { useEffect, useRef, useState } from 'react';

/** So long after the last move of the pointer the rows stay where they are. */
const REST_MS = 1500;

interface Row {
  readonly carIdx: number;
}

/** Keeps the rows in their places while the hand is among them: a double click must not hit the car that has come past. */
export function useSteadyRows<R extends Row>(rows: readonly R[]) {
  const [isBusy, setBusy] = useState(false);
  const order = useRef<readonly number[]>([]);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const rest = () => {
    clearTimeout(timer.current);
    setBusy(false);
  };
  const move = () => {
    clearTimeout(timer.current);
    timer.current = setTimeout(rest, REST_MS);
    setBusy(true);
  };

  const steady = isBusy ? inOrder(rows, order.current) : rows;
  useEffect(() => {
    order.current = steady.map(({ carIdx }) => carIdx);
  });
  return { rows: steady, pointer: { onPointerMove: move, onPointerDown: move, onPointerLeave: rest } };
}

/** New cars stand at the end. */
export function inOrder<R extends Row>(rows: readonly R[], order: readonly number[]): readonly R[] {
  const places = new Map(order.map((carIdx, index) => [carIdx, index]));
  const placeOf = ({ carIdx }: Row) => places.get(carIdx) ?? order.length;
  return rows.toSorted((a, b) => placeOf(a) - placeOf(b));
}
