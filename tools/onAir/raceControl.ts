// What race control and the simulator do in the course of a race, on top of what the made-up one brings by itself.
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { Race } from './truths.ts';

export interface Hands {
  /** A line for the simulator's chat. */
  chat(line: string): Promise<void>;
  say(message: HubMessage): Promise<void>;
  /** The simulator tells nothing for so long, in seconds of the race. */
  leave(sec: number): Promise<void>;
}

interface Step {
  readonly name: string;
  /** Share of the race that is over; above 1: after the finish. */
  readonly from: number;
  act(race: Race, hands: Hands): Promise<void>;
}

const AWAY_SEC = 60;

const steps: readonly Step[] = [
  { name: 'penalty', from: 0.25, act: (race, { chat }) => chat(`!black ${carIn(race, 4)} 20`) },
  { name: 'away', from: 0.4, act: (_, { leave }) => leave(AWAY_SEC) },
  { name: 'disqualified', from: 0.6, act: (race, { chat }) => chat(`!dq ${carIn(race, 1)}`) },
  { name: 'red', from: 0.85, act: (_, { say }) => say({ kind: 'setTestFlag', flag: 'red' }) },
  { name: 'away', from: 0.9, act: (_, { leave }) => leave(2 * AWAY_SEC) },
  { name: 'winner', from: 1.1, act: (race, { chat }) => chat(`!dq ${carIn(race, 1)}`) },
];

export function raceControl(wanted: readonly string[], hands: Hands) {
  const known = new Set(steps.map(({ name }) => name));
  const unknown = wanted.find((name) => name !== '' && !known.has(name));
  if (unknown) throw new Error(`"${unknown}" never happens. There are: ${[...known].join(', ')}`);
  let longestSec = 0;
  let raced = '';
  let waiting: readonly Step[] = [];

  function shareOver({ session }: Race): number {
    const { racePhase, sessionLapsTotal: laps, sessionLapsRemaining: lapsLeft } = session;
    if (racePhase === 'pre') return 0;
    if (racePhase !== 'racing') return racePhase === 'cooldown' ? 2 : 1;
    if (laps && lapsLeft !== null) return 1 - lapsLeft / laps;
    const left = session.sessionTimeRemainingSec ?? 0;
    longestSec = Math.max(longestSec, left);
    return 1 - left / longestSec;
  }

  /** Does what is due. */
  return async (race: Race): Promise<void> => {
    const { sessionKind, subSessionId, sessionNum } = race.session;
    const name = `${subSessionId} ${sessionNum}`;
    if (name !== raced) {
      if (raced && wanted.includes('red')) await hands.say({ kind: 'setTestFlag', flag: null });
      waiting = sessionKind === 'race' ? steps.filter((step) => wanted.includes(step.name)) : [];
      longestSec = 0;
    }
    raced = name;
    const over = shareOver(race);
    const due = waiting.filter(({ from }) => from <= over);
    waiting = waiting.filter((step) => !due.includes(step));
    for (const step of due) {
      console.error(`… ${step.name}`);
      await step.act(race, hands);
    }
  };
}

function carIn({ cars }: Race, place: number): string {
  const car = cars.find(({ position }) => position === place);
  return `#${car?.simCarNumber ?? car?.carNumber}`;
}
