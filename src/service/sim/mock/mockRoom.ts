import type { Room, RoomDeps } from '../../shell/rooms.ts';

/** Pictures of the made-up cars, while the race is made up. */
export async function mockRoom({ simulator }: RoomDeps): Promise<Room> {
  if (!simulator.mockField) return {};
  const { carPictureRoutes } = await import('./carPictures.ts');
  return { routes: () => carPictureRoutes };
}
