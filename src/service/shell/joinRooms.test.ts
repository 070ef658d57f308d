import { expect, test } from 'vitest';
import type { AppRuntime } from '../runtime/contracts.ts';
import { joinRooms } from './joinRooms.ts';
import type { Room } from './rooms.ts';

test('every room starts and stops, and what one answers is there for all', async () => {
  const ran: string[] = [];
  const room = (name: string, members: object): Room => ({
    runtime: {
      league: {
        start: () => void ran.push(`start ${name}`),
        stop: () => void ran.push(`stop ${name}`),
        ...members,
      },
    },
  });
  const { league } = joinRooms([
    room('a', {}),
    room('b', { cleanNames: (state: unknown) => state }),
    {},
  ]).runtime;
  league?.start?.({} as AppRuntime);
  await league?.stop?.();
  expect(ran).toEqual(['start a', 'start b', 'stop a', 'stop b']);
  expect(league?.cleanNames).toBeDefined();
});

test('two rooms that answer the same are found at the start', () => {
  const room: Room = { pictures: { leagueLogo: () => null } };
  expect(() => joinRooms([room, room])).toThrow('leagueLogo');
});
