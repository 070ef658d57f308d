/*
 * Plays two windows with two shares of one name: the late one gets the kept value by message and
 * sends a request back.
 */
import { expect, test, vi } from 'vitest';
import { windowShare } from './windowShare.ts';

test('a window that comes late sees what another keeps, and can ask it for more', async () => {
  const name = `test ${Math.random()}`;
  const first = windowShare<number, string>(name, 0);
  const asked: string[] = [];
  const keeper = first.keep((request) => asked.push(request));
  keeper.publish(7);

  const late = windowShare<number, string>(name, 0);
  // This read opens the channel and says hello; the answer can't arrive before it returns.
  expect(late.read()).toBe(0);
  await vi.waitFor(() => expect(late.read()).toBe(7));
  late.ask('more');
  await vi.waitFor(() => expect(asked).toEqual(['more']));
  keeper.close();
});
