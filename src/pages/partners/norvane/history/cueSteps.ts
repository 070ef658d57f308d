// When a card comes by itself. What was there before the page has opened brings no card: OBS reloads pages during a show.

/** Undefined while its data hasn't arrived, null while there is none. */
export type Subject = string | null | undefined;

export interface Step<State> {
  readonly state: State | null;
  readonly fires: boolean;
}

export interface OnceState {
  readonly current: string | null;
  /** They have had their turn; the oldest first. */
  readonly done: readonly string[];
}

const MOST_DONE = 32;

/** Fires once for each subject. One whose card has nothing to tell yet keeps its turn. */
export function stepOncePerSubject(
  state: OnceState | null,
  subject: Subject,
  hasContent = true,
): Step<OnceState> {
  if (subject === undefined) return { state, fires: false };
  if (!state) return { state: { current: subject, done: subject === null ? [] : [subject] }, fires: false };
  if (subject === state.current) return { state, fires: false };
  if (subject === null || state.done.includes(subject)) {
    return { state: { ...state, current: subject }, fires: false };
  }
  if (!hasContent) return { state, fires: false };
  return { state: { current: subject, done: [...state.done, subject].slice(-MOST_DONE) }, fires: true };
}

export interface DwellState {
  readonly key: string | null;
  readonly sinceMs: number;
  /** It has yet to fire. */
  readonly armed: boolean;
  /** Key → when it fired last. */
  readonly fired: ReadonlyMap<string, number>;
}

export interface DwellTimes {
  readonly dwellMs: number;
  /** Before the same key fires again. */
  readonly cooldownMs: number;
  /** Before any key fires again. */
  readonly spacingMs: number;
  /** Another card is up in this one's place: the key waits for it. */
  readonly isTaken?: boolean;
}

/** Fires once a key has lasted. One that comes back too soon must leave and return once more. */
export function stepDwellCooldown(
  state: DwellState | null,
  key: Subject,
  nowMs: number,
  { dwellMs, cooldownMs, spacingMs, isTaken = false }: DwellTimes,
): Step<DwellState> {
  if (key === undefined) return { state, fires: false };
  if (!state) return { state: { key, sinceMs: nowMs, armed: false, fired: new Map() }, fires: false };
  if (key !== state.key) {
    return { state: { ...state, key, sinceMs: nowMs, armed: key !== null }, fires: false };
  }
  if (!state.armed || key === null || nowMs - state.sinceMs < dwellMs) return { state, fires: false };
  const last = state.fired.get(key);
  if (last !== undefined && nowMs - last < cooldownMs) {
    return { state: { ...state, armed: false }, fires: false };
  }
  const isTooSoon = [...state.fired.values()].some((at) => nowMs - at < spacingMs);
  if (isTooSoon || isTaken) return { state, fires: false };
  return { state: { ...state, armed: false, fired: new Map(state.fired).set(key, nowMs) }, fires: true };
}
