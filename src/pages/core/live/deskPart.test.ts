/*
 * Plays desk messages into the page's hub client and checks which requests a keeper passes on, and
 * when a published part may be read.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { idleDesk } from '#common/domain/live/deskState.ts';
import { keepDeskPart, readDeskPart } from './deskPart.ts';
import { getOverlayHubClient } from './pageClient.ts';

afterEach(() => void vi.restoreAllMocks());

test('the acting window hears each request once, and none from before', async () => {
  const client = getOverlayHubClient();
  const request = (id: string, part: 'raceControl' | 'autoDirector' = 'raceControl') => ({
    id,
    part,
    request: { id },
  });
  const tell = (...requests: ReturnType<typeof request>[]) =>
    client.injectPayload('desk', { ...idleDesk, acts: true, requests });
  // Sent before the keeper exists: the first list that it sees only tells it what is old.
  tell(request('a'));
  const heard: unknown[] = [];
  const keeper = keepDeskPart<object, { id: string }>('raceControl', ({ id }) => heard.push(id));
  tell(request('a'), request('b'));
  // Here b is known already and c is for another part, which leaves d.
  tell(request('b'), request('c', 'autoDirector'), request('d'));
  expect(heard).toEqual(['b', 'd']);
  keeper.close();
});

test('what a window has left is nobody’s word while none acts', () => {
  const parts = { raceControl: { log: [] } };
  // The part is there, but without acts it must read as null.
  expect(readDeskPart('raceControl', { ...idleDesk, parts })).toBeNull();
  expect(readDeskPart('raceControl', { ...idleDesk, parts, acts: true })).toBe(parts.raceControl);
});
