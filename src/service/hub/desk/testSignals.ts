// Lets the operator see on air how graphics look, without waiting for the race to bring the moment.
import type { CarFlag, SimFlag } from '#common/domain/enums.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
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
  publisher: RaceModel,
  applyAnnouncement: OverlayHub['applyAnnouncement'],
): TestSignals {
  const timers = new Map<string, NodeJS.Timeout>();

  function briefly(name: string, release: () => void) {
    clearTimeout(timers.get(name));
    timers.set(name, setTimeout(release, TEST_SIGNAL_MS));
  }
  function stop() {
    for (const timer of timers.values()) clearTimeout(timer);
  }
  function setTestFlag(flag: SimFlag | null) {
    publisher.setFlagOverride(flag);
    state.publish({ flagOverride: flag ?? undefined });
  }

  return {
    setTestFlag,
    setTestPenalty(flag) {
      publisher.setPenaltyOverride(flag);
      briefly('penalty', () => publisher.setPenaltyOverride(null));
    },
    setTestPit() {
      publisher.setPitOverride(true);
      briefly('pit', () => publisher.setPitOverride(false));
    },
    setTestFastestLap() {
      publisher.setFastestLapOverride(true);
      briefly('fastestLap', () => publisher.setFastestLapOverride(false));
    },
    setTestFastestSector() {
      publisher.setFastestSectorOverride(true);
      briefly('fastestSector', () => publisher.setFastestSectorOverride(false));
    },
    setTestMovers() {
      publisher.setMoversOverride(true);
      briefly('movers', () => publisher.setMoversOverride(false));
    },
    setTestReplayState: (replay) => publisher.setReplayOverride(replay),
    setTestHoldAll(on) {
      stop();
      setTestFlag(on ? 'yellow' : null);
      publisher.setPenaltyOverride(on ? 'black' : null);
      publisher.setPitOverride(on);
      publisher.setFastestLapOverride(on);
      publisher.setMoversOverride(on);
      // Not among the held ones; its timer is gone, so it must not stay.
      publisher.setFastestSectorOverride(false);
      applyAnnouncement(on ? SAMPLE_ANNOUNCEMENT : null);
    },
    stop,
  };
}
