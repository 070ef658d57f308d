// Moments of a race that can fire a sequence by themselves.

export interface TriggerEventDef {
  id: string;
  /** The event needs a number: laps, or minutes. */
  value?: { min: number; max: number; default: number };
}

export const TRIGGER_EVENTS = [
  { id: 'green' },
  { id: 'restart' },
  { id: 'caution' },
  { id: 'checkered' },
  { id: 'red' },
  { id: 'white' },
  { id: 'preRace' },
  { id: 'sessionStart' },
  { id: 'raceStart' },
  { id: 'cooldown' },
  { id: 'sessionChange' },
  { id: 'oneToGreen' },
  { id: 'lapsToGo', value: { min: 1, max: 200, default: 5 } },
  { id: 'timeRemaining', value: { min: 1, max: 240, default: 5 } },
  { id: 'stageEnd' },
  { id: 'leadChange' },
  { id: 'fastestLap' },
  { id: 'classFastestLap' },
  { id: 'classLeadChange' },
  { id: 'battleStart' },
  { id: 'replayStart' },
  { id: 'replayEnd' },
] as const satisfies readonly TriggerEventDef[];

export type TriggerEvent = (typeof TRIGGER_EVENTS)[number]['id'];

const byId = new Map<string, TriggerEventDef>(TRIGGER_EVENTS.map((event) => [event.id, event]));

/** None for an event without a number. */
export function triggerValueRange(id: TriggerEvent): TriggerEventDef['value'] {
  return byId.get(id)?.value;
}
