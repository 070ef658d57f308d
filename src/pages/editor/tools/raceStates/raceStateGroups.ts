// The keys of the panel: what each of them sets, and when it counts as pressed.
import type { RaceOverrides } from './useRaceStates.ts';

/** The cars that keys act on. */
export interface RaceCars {
  /** In the order of their numbers within the race. */
  readonly all: readonly number[];
  /**
   * The car that keys for the caution, the pits, penalties and the fastest lap name in their
   * patches.
   */
  readonly focused: number;
  /**
   * Null when no order is known; the keys for the leader are then left out.
   */
  readonly leader: number | null;
}

export interface StateKey {
  readonly labelKey: string;
  /**
   * Derived from the overrides at each call, never stored.
   */
  readonly on: boolean;
  /** What a press sets. */
  readonly press: RaceOverrides;
}

export interface StateGroup {
  readonly id: string;
  readonly keys: readonly StateKey[];
}

/**
 * Each word serves twice, as the value that is sent and as the end of the label key, so a new one
 * needs a text as well. 'caution' is not among them because fullCaution sets it together with
 * other overrides.
 */
const flags = ['green', 'yellow', 'red', 'white', 'checkered'];
const lights = ['none', 'ready', 'set', 'go'];
const penalties = ['black', 'meatball', 'warning', 'dsq'];
const phases = ['pre', 'racing', 'checkered', 'cooldown'];
const extremes = ['longName', 'shortName', 'bigNumber', 'nullTiming'];

/**
 * Builds the groups anew from the overrides and changes nothing itself. Keys of one row share an
 * override, so pressing one replaces the other: with flag 'red', the green key sends { flag:
 * 'green' } and the red one { flag: null }. The keys fastestFocused and pitFocused are on as soon
 * as their override names a car, whichever it is, so their next press clears it instead of moving
 * it to the focused car.
 */
export function raceStateGroups(now: RaceOverrides, { all, focused, leader }: RaceCars): StateGroup[] {
  /** Pressed again it lets the race go on by itself. */
  const key = (words: string, on: boolean, press: RaceOverrides): StateKey => ({
    labelKey: `control.state.${words}`,
    on,
    press: on ? Object.fromEntries(Object.keys(press).map((name) => [name, null])) : press,
  });
  /** It acts at each press. */
  const action = (words: string, press: RaceOverrides): StateKey => ({
    labelKey: `control.state.${words}`,
    on: false,
    press,
  });
  // Compares with null because a leader with index 0 is a valid one. The empty array lets the
  // caller spread the result without a check.
  const withLeader = (make: (carIdx: number) => StateKey) => (leader === null ? [] : [make(leader)]);
  // Needs `all` in ascending order. With [3, 7, 12], focus 7 leads to 12, and focus 12 finds
  // nothing higher and starts again at 3. Without cars the focus stays where it is.
  const next = all.find((carIdx) => carIdx > focused) ?? all[0] ?? focused;
  return [
    {
      id: 'flags',
      keys: [
        ...flags.map((flag) => key(`flag.${flag}`, now.flag === flag, { flag })),
        ...lights.map((light) => key(`start.${light}`, now.startLight === light, { startLight: light })),
      ],
    },
    {
      id: 'caution',
      keys: [
        key('fullCaution', now.flag === 'caution', {
          flag: 'caution',
          pacing: true,
          cautionCausedByIdx: focused,
          paceCarIdx: focused,
        }),
        key('pacing', now.pacing === true, { pacing: true }),
      ],
    },
    {
      id: 'session',
      keys: [
        ...phases.map((phase) => key(`phase.${phase}`, now.racePhase === phase, { racePhase: phase })),
        key('countdownLaps', now.countdown?.mode === 'laps', { countdown: { mode: 'laps', remaining: 3 } }),
        key('countdownTime', now.countdown?.mode === 'time', { countdown: { mode: 'time', remaining: 120 } }),
        key('overtimeRacing', now.overtime === 'racing', { overtime: 'racing' }),
        key('overtimeFinished', now.overtime === 'finished', { overtime: 'finished' }),
      ],
    },
    {
      id: 'focus',
      keys: [
        action('cycleFocus', { focusedCarIdx: next }),
        ...withLeader((carIdx) => action('focusP1', { focusedCarIdx: carIdx })),
      ],
    },
    {
      id: 'timing',
      keys: [
        key('fastestFocused', now.fastestCarIdx != null, { fastestCarIdx: focused }),
        ...withLeader((carIdx) => action('fastestP1', { fastestCarIdx: carIdx })),
      ],
    },
    {
      id: 'pit',
      keys: [
        key('pitFocused', now.pitCarIdx != null, { pitCarIdx: focused }),
        ...penalties.map((flag) =>
          key(`penalty.${flag}`, now.penalty?.flag === flag, { penalty: { carIdx: focused, flag } }),
        ),
      ],
    },
    {
      id: 'stress',
      keys: extremes.map((name) => {
        // These keys share one override, so a patch has to carry the names that stay on as well,
        // or pressing one would drop the rest.
        const { [name]: isOn, ...others } = now.stress ?? {};
        // With longName on, pressing bigNumber sends both, while pressing longName leaves nothing,
        // and the empty object then becomes null, which ends the override.
        const left = isOn ? others : { ...others, [name]: true as const };
        return {
          labelKey: `control.state.stress.${name}`,
          on: isOn === true,
          press: { stress: Object.keys(left).length > 0 ? left : null },
        };
      }),
    },
  ];
}
