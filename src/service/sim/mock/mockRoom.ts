import type { Room, RoomDeps } from '../../shell/room.ts';

/** Pictures of the made-up cars and rounds, while the race is made up. */
export async function mockRoom({ env, simulator }: RoomDeps): Promise<Room> {
  if (!simulator.mockField) return {};
  const { carPictureRoutes } = await import('./carPictures.ts');
  if (!env.yazrek.season) return { routes: () => carPictureRoutes };
  const { mockEventArtRoutes } = await import('../../league/scoring/mockScoring.ts');
  return { routes: () => [...carPictureRoutes, ...mockEventArtRoutes] };
}
