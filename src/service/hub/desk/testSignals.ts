// Lets the operator see on air how graphics look, without waiting for the race to bring the moment.
import type { CarFlag, SimFlag } from '#common/domain/enums.ts';
import { noOverrides, type TestOverrides } from '../../race/model/testOverrides.ts';
import type { OverlayHub } from '../contracts.ts';
import { TEST_SIGNAL_MS } from '../ws/constants.ts';
import type { HubState } from './hubState.ts';

export const SAMPLE_ANNOUNCEMENT = '⚠ STEWARDS — Car #7 under investigation: incident at Turn 4';

export interface TestSignals extends Pick<OverlayHub, 'setTestReplayState'> {
  /** Until it is released with null. */
  setTestFlag(flag: SimFlag | null): void;
  /** For a while, as the next four. */
  setTestPenalty(flag: CarFlag): void;
  setTestPit(): void;
  setTestFastestLap(): void;
  setTestFastestSector(): void;
  setTestMovers(): void;
  /** Everything at once, until it is switched off. */
  setTestHoldAll(on: boolean): void;
  stop(): void;
}

export function createTestSignals(
  state: HubState,
  applyAnnouncement: OverlayHub['applyAnnouncement'],
): TestSignals {
  const timers = new Map<string, NodeJS.Timeout>();

  function set(tests: Partial<TestOverrides>) {
    state.publish({ tests: { ...state.meta.tests, ...tests } });
  }
  function briefly<K extends keyof TestOverrides>(name: K, value: TestOverrides[K]) {
    set({ [name]: value });
    clearTimeout(timers.get(name));
    timers.set(
      name,
      setTimeout(() => set({ [name]: noOverrides[name] }), TEST_SIGNAL_MS),
    );
  }
  function stop() {
    for (const timer of timers.values()) clearTimeout(timer);
  }

  return {
    setTestFlag: (flag) => set({ flag }),
    setTestPenalty: (flag) => briefly('penalty', flag),
    setTestPit: () => briefly('pit', true),
    setTestFastestLap: () => briefly('fastestLap', true),
    setTestFastestSector: () => briefly('fastestSector', true),
    setTestMovers: () => briefly('movers', true),
    setTestReplayState: (replay) => set({ replay }),
    setTestHoldAll(on) {
      stop();
      const held = { flag: 'yellow', penalty: 'black', pit: true, fastestLap: true, movers: true } as const;
      const { replay } = state.meta.tests;
      state.publish({ tests: { ...noOverrides, replay, ...(on && held) } });
      if (on) applyAnnouncement(SAMPLE_ANNOUNCEMENT);
      // Real words may have taken its place.
      else if (state.meta.announcement === SAMPLE_ANNOUNCEMENT) applyAnnouncement(null);
    },
    stop,
  };
}
