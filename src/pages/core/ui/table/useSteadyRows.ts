import { useEffect, useRef, useState } from 'react';

/** So long after the last move of the pointer the rows stay where they are. */
const REST_MS = 1500;

type Key = string | number;

/** Keeps the rows in their places while the hand is among them: a double click must not hit the car that has come past. */
export function useSteadyRows<R>(rows: readonly R[], keyOf: (row: R) => Key, isOff = false) {
  const [isBusy, setBusy] = useState(false);
  const order = useRef<readonly Key[]>([]);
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

  const steady = isBusy && !isOff ? inOrder(rows, keyOf, order.current) : rows;
  useEffect(() => {
    order.current = steady.map(keyOf);
  });
  return { rows: steady, pointer: { onPointerMove: move, onPointerDown: move, onPointerLeave: rest } };
}

/** New rows stand at the end. */
export function inOrder<R>(rows: readonly R[], keyOf: (row: R) => Key, order: readonly Key[]): readonly R[] {
  const places = new Map(order.map((key, index) => [key, index]));
  const placeOf = (row: R) => places.get(keyOf(row)) ?? order.length;
  return rows.toSorted((a, b) => placeOf(a) - placeOf(b));
}
