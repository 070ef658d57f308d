/*
 * Brings live payloads into the state a waiting overlay needs. The patch name picks a chain of
 * small steps, each working on the result of the one before. The steps copy what they change and
 * leave their input untouched. The focus and flag steps return the very object they got when there
 * is nothing to do.
 */
import type { LiveDataPayload, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { ArmPatch } from './engineTypes.ts';
import { historySample } from './samples/historySample.ts';
import { byPosition } from './samples/sampleCars.ts';

type Payloads = Partial<TopicPayloads>;

/** The payloads with what the overlay waits for; themselves when they have it. */
export function applyArmPatch(payloads: Payloads, patch: ArmPatch): Payloads {
  switch (patch) {
    case 'focus':
      return withFocus(payloads);
    case 'focusNoCaution':
      return withLive(withFocus(payloads), (live) => (live.flag === 'caution' ? { flag: 'green' } : null));
    case 'caution':
      // A missing or zero count becomes 1, while a count of 3 stays 3.
      return withLive(payloads, ({ cautionCount }) => ({
        flag: 'caution',
        cautionCount: Math.max(1, cautionCount ?? 0),
      }));
    case 'history':
      return historySample(payloads);
    case 'battle':
      // The order matters: historySample turns a live replay state into 'playing', and withBattle
      // sets it back to 'live'.
      return withBattle(historySample(payloads));
  }
}

function withFocus(payloads: Payloads): Payloads {
  const { director, standings } = payloads;
  const [leader] = byPosition(standings?.cars);
  // Compared with null because car index 0 is a valid focus.
  if (!director || director.focusedCarIdx != null || !leader) return payloads;
  return { ...payloads, director: { ...director, focusedCarIdx: leader.carIdx } };
}

function withLive(
  payloads: Payloads,
  change: (live: LiveDataPayload) => Partial<LiveDataPayload> | null,
): Payloads {
  const { liveData } = payloads;
  const changes = liveData && change(liveData);
  return changes ? { ...payloads, liveData: { ...liveData, ...changes } } : payloads;
}

const BATTLE_SEC = 0.28;

/** The followed car is right behind one of its class. Replays show no battles. */
function withBattle(payloads: Payloads): Payloads {
  const focused = withFocus(payloads);
  const { standings, director } = focused;
  const cars = byPosition(standings?.cars);
  // Finds the first car by position with a classmate ahead: classes 1, 2, 1 give the third car.
  // Without one, only the focus is set.
  const chaser = cars.find(({ classId }, at) => cars.slice(0, at).some((car) => car.classId === classId));
  if (!standings || !director || !chaser) return focused;
  return {
    ...focused,
    director: {
      ...director,
      focusedCarIdx: chaser.carIdx,
      replay: { ...director.replay, state: 'live' },
    },
    standings: {
      ...standings,
      cars: standings.cars.map((car) => (car === chaser ? { ...car, classIntervalSec: BATTLE_SEC } : car)),
    },
  };
}
