import { useStoredState } from './useStoredState.ts';

/** A switch that the browser keeps as "1" or "0". `atFirst` holds until the operator has set it. */
export function useStoredSwitch(key: string, atFirst = false): [on: boolean, set: (on: boolean) => void] {
  return useStoredState(key, atFirst ? isNotZero : isOne, oneOrZero);
}

const isOne = (stored: string | null) => stored === '1';
const isNotZero = (stored: string | null) => stored !== '0';
const oneOrZero = (on: boolean) => (on ? '1' : '0');
