// Leagues and simulators name the sessions of an event in their own ways: here "A-Main 2" and "A MAIN 2" are one.
import { parseSessionName } from '../../sim/derive/sessionNames.ts';
import type { LiveRoundSession, SeasonSessionKind } from './contracts.ts';

const MAIN = /^(?:[A-F] MAIN|CONSOLATION)(?: \d+)?$|^LAST CHANCE$/;
const HEAT = /^HEAT(?: (\d+))?/;

type Session = Pick<LiveRoundSession, 'name' | 'kind'>;

/** Empty for a plain race. */
export function sessionLabel(name: string): string {
  const label = (parseSessionName(name, '', true) ?? '').replaceAll('-', ' ').replace(/\s+/g, ' ').trim();
  return /^FEATURE(?: RACE)?$/.test(label) ? 'A MAIN' : label;
}

export function isMainLabel(label: string): boolean {
  return MAIN.test(sessionLabel(label));
}

/** 0 for a heat without a number, null for what is no heat. */
export function heatNumber(label: string): number | null {
  const heat = HEAT.exec(sessionLabel(label));
  return heat && Number(heat[1] ?? 0);
}

/** The name says which of an event's races it is. */
export function namesSession(label: string): boolean {
  return isMainLabel(label) || heatNumber(label) !== null;
}

export function isRaceKind(kind: SeasonSessionKind | string): boolean {
  return kind !== 'practice' && kind !== 'qualifying';
}

/** The main that the label names. */
export function findMainSession<S extends Session | { name: string; kind: string }>(
  sessions: readonly S[],
  roundLabel: string,
): S | null {
  const label = sessionLabel(roundLabel);
  if (!MAIN.test(label)) return null;
  const races = sessions.filter(({ kind }) => isRaceKind(kind));
  const first = (name: string) => name.replace(/ 1$/, '');
  const named = (wanted: string) => races.find(({ name }) => sessionLabel(name) === wanted);
  return (
    named(label) ??
    races.find(({ name }) => first(sessionLabel(name)) === first(label)) ??
    (first(label) === 'CONSOLATION' ? named('B MAIN') : undefined) ??
    (first(label) === 'A MAIN' ? races.find(({ kind }) => kind === 'feature') : undefined) ??
    null
  );
}
