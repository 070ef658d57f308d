// What happens in a race just then: flags, penalties, slow laps, cars that are out.
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { MockOverrides } from '../../src/service/sim/mock/overrides.ts';
import { adverts } from '../motion/scene.ts';
import { type Lot, picker } from './lot.ts';

export interface RaceMoment {
  /** All of them, so that nothing stays of the moment before. */
  readonly overrides: MockOverrides;
  /** What race control types. */
  readonly lines: readonly string[];
  /** What the operator calls up. */
  readonly calls: readonly HubMessage[];
}

const usual: MockOverrides = {
  flag: null,
  penalty: null,
  pitCarIdx: null,
  radioCarIdx: null,
  fastestCarIdx: null,
  stress: null,
};
const flags = ['yellow', 'red', 'caution'] as const;
const rulings = ['no further action', '10 seconds for avoidable contact with #7 in the first corner'];
const penalties = ['black', 'meatball', 'warning', 'dsq'] as const;
/** Of all moments, each. */
const SELDOM = 0.25;
/** Nothing else is seen then. */
const WITH_ADVERT = 0.05;
/** Simulators know of none where everybody drives alone. */
const WITHOUT_TEAMS = 0.5;

/** `numbers`: of the cars, as the simulator has them. */
export function randomMoment(lot: Lot, numbers: readonly string[]): RaceMoment {
  const pick = picker(lot);
  const seldom = <T>(make: () => T): T | null => (lot() < SELDOM ? make() : null);
  const car = () => Math.floor(lot() * numbers.length);
  return {
    overrides: {
      ...usual,
      flag: seldom(() => pick(flags)),
      penalty: seldom(() => ({ carIdx: car(), flag: pick(penalties) })),
      pitCarIdx: seldom(car),
      radioCarIdx: seldom(car),
      fastestCarIdx: seldom(car),
      stress: { noTeam: lot() < WITHOUT_TEAMS, slowLap: lot() < SELDOM },
    },
    lines: seldom(() => [`!remove #${pick(numbers)}`]) ?? [],
    calls: [
      { kind: 'setAnnouncement', text: seldom(() => `#${pick(numbers)}: ${pick(rulings)}`) },
      { kind: 'strategyCommand', cmd: lot() < SELDOM ? 'fireStayedOut' : 'cancelStayedOut' },
      ...(seldom(() => [{ kind: 'setTestFastestSector' } as const]) ?? []),
      lot() < WITH_ADVERT ? { kind: 'triggerBumper', id: pick(adverts).id } : { kind: 'clearBumper' },
    ],
  };
}
