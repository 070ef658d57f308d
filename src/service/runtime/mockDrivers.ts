import type { DriverContext, DriverProfile } from '#common/domain/live/payloads.ts';

/** What leagues and the simulator's web pages would know of made-up drivers. */
export interface MockDrivers {
  profiles(custIds: readonly number[]): Record<number, DriverProfile>;
  context(custIds: readonly number[]): Record<number, DriverContext>;
}

/** A real race doesn't need their code. */
export async function loadMockDrivers(): Promise<MockDrivers> {
  const { mockDriverProfiles, mockDriverContext } = await import('../sim/mock/profiles.ts');
  return { profiles: mockDriverProfiles, context: mockDriverContext };
}
