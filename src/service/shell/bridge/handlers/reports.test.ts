import { expect, test } from 'vitest';
import { listeners } from '#common/lib/listeners.ts';
import type { FinishReportStore } from '../../../race/store/finishReportStore.ts';
import type { Windows } from '../../windows/windows.ts';
import type { BridgeServer, Handlers } from '../server.ts';
import { registerReports } from './reports.ts';

function start({ isPageAsking = true } = {}) {
  const closed = listeners<void>();
  const navigated = listeners<{ reload: boolean }>();
  const crashed = listeners<void>();
  const asked: unknown[] = [];
  let answer = (_proceed: boolean) => {};
  const window = {
    focus: async () => {},
    onClosed: closed.subscribe,
    onCrashed: crashed.subscribe,
    onNavigated: navigated.subscribe,
  };
  const mayQuit = registerReports(
    {
      register(handlers: Handlers<{ resolveQuitAfterReport(proceed: boolean): Promise<void> }>) {
        // The handler ignores its caller, so null will do.
        answer = (proceed) => void handlers.resolveQuitAfterReport?.(null as never, proceed);
      },
      // push returns the new length, so this is true once the reports are noted, and false without
      // noting them when no page asks.
      publish: (_event: string, reports: unknown) => isPageAsking && asked.push(reports) > 0,
    } as unknown as BridgeServer,
    {
      store: {
        pendingKeys: async () => [{ subSessionId: 5, sessionNum: 2 }],
      } as unknown as FinishReportStore,
      windows: { list: () => [{ key: 'control', window }] } as unknown as Windows,
    },
  );
  return { mayQuit, asked, closed, navigated, answer: (proceed: boolean) => answer(proceed) };
}

type Desk = ReturnType<typeof start>;
test.each<[string, boolean, (desk: Desk) => void]>([
  ['the operator goes', true, (desk) => desk.answer(true)],
  ['the operator stays', false, (desk) => desk.answer(false)],
  ['the window closes', true, (desk) => desk.closed.emit()],
  ['the page is loaded again', false, (desk) => desk.navigated.emit({ reload: true })],
])('a quit with an unsaved report waits: %s', async (_, expected, happens) => {
  const desk = start();
  const answer = desk.mayQuit();
  // The question is published after all subscriptions are made; an event emitted before this point
  // would be lost and the quit would wait for ever.
  await expect.poll(() => desk.asked).toEqual([[{ subSessionId: 5, sessionNum: 2 }]]);
  happens(desk);
  expect(await answer).toBe(expected);
});

test('no report keeps the system from ending when no page asks about it', async () => {
  // publish answers false here, which settles the question with true.
  expect(await start({ isPageAsking: false }).mayQuit()).toBe(true);
});
