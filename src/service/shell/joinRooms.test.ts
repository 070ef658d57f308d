/*
 * Joins small made-up rooms and checks the result as one room. The first test follows the order in
 * which league services start and stop, the second the refusal of a name that two rooms offer.
 */
import { expect, test } from 'vitest';
import type { AppRuntime } from '../runtime/contracts.ts';
import { joinRooms } from './joinRooms.ts';
import type { Room } from './room.ts';

const log = { error() {} };

test('every room starts and stops, though one fails, and what one answers is there for all', async () => {
  const ran: string[] = [];
  // The given members come last and replace the recording start or stop.
  const room = (name: string, members: object): Room => ({
    runtime: {
      league: {
        start: () => void ran.push(`start ${name}`),
        stop: () => void ran.push(`stop ${name}`),
        ...members,
      },
    },
  });
  const broken = room('broken', {
    start() {
      throw new Error('broken');
    },
  });
  const cleaner = room('cleaner', { cleanNames: (state: unknown) => state });
  // The empty room shows that a room may leave out every part.
  const { league } = joinRooms([broken, cleaner, {}], log).runtime;
  league?.start?.({} as AppRuntime);
  await league?.stop?.();
  // The broken start throws before it records anything, yet the room after it starts and its own
  // stop still runs.
  expect(ran).toEqual(['start cleaner', 'stop broken', 'stop cleaner']);
  expect(league?.cleanNames).toBeDefined();
});

test('two rooms that answer the same are found at the start', () => {
  const room: Room = { pictures: { leagueLogo: () => null } };
  expect(() => joinRooms([room, room], log)).toThrow('leagueLogo');
});
