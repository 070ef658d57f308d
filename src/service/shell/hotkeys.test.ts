/*
 * Drives createGlobalHotkeys with a fake hook in place of the system's. The start helper collects
 * the commands that fire and the failed list of each status, and hands out a press function that
 * sends key events through the callback the hook was opened with. The tests therefore have to
 * await a sync that opens the hook before they press anything.
 */
import { expect, test } from 'vitest';
import { createGlobalHotkeys, type KeyPress } from './hotkeys.ts';

const global = { global: true, label: '' } as const;
/**
 * Two entries claim F5, so that the first must win. The plain letter is marked global but is
 * neither fired nor counted as failed, and F6 is not global at all.
 */
const bindings = {
  live: { ...global, code: 'F5' },
  second: { ...global, code: 'F5' },
  grid: { ...global, code: 'KeyG', ctrl: true },
  typed: { ...global, code: 'KeyT' },
  local: { code: 'F6', label: '' },
  none: null,
} as const;

function start({ works = true } = {}) {
  const fired: string[] = [];
  const statuses: string[][] = [];
  const hook = { onKey: (_key: KeyPress) => {}, end: () => {}, opened: 0, closed: 0 };
  const hotkeys = createGlobalHotkeys({
    async openHook(onKey, onEnd) {
      hook.opened += 1;
      if (!works) throw new Error('no display');
      // Reached only when the hook works; otherwise onKey and end stay the empty functions from
      // above.
      Object.assign(hook, { onKey, end: onEnd });
      return () => {
        hook.closed += 1;
      };
    },
    onFired: (id) => fired.push(id),
    onStatus: ({ failed }) => statuses.push(failed),
    log: { warn: () => {} },
  });
  // Sends the key going down and answers a function that lets it go. Without that second call the
  // key counts as held.
  const press = (code: string, held: Partial<KeyPress> = {}) => {
    const key = { code, ctrl: false, alt: false, shift: false, meta: false, ...held };
    hook.onKey({ ...key, isDown: true });
    return () => hook.onKey({ ...key, isDown: false });
  };
  return { hotkeys, fired, statuses, hook, press };
}

test('a chord fires once a press, with exactly its modifiers, unless a window records keys', async () => {
  const { hotkeys, fired, hook, press } = start();
  await hotkeys.sync(bindings);
  const release = press('F5');
  // F5 is still down from the line before, so this is a repeat and must not fire again.
  press('F5');
  release();
  press('F5', { shift: true })();
  press('KeyG')();
  press('KeyG', { ctrl: true })();
  press('KeyT')();
  press('F6')();
  expect(fired).toEqual(['live', 'grid']);

  hotkeys.suspend('control', true);
  press('F5')();
  hotkeys.suspend('control', false);
  press('F5')();
  expect(fired).toEqual(['live', 'grid', 'live']);

  // No global chord is left, which closes the hook.
  await hotkeys.sync({ local: bindings.local });
  expect(hook).toMatchObject({ opened: 1, closed: 1 });
});

test('without the hook every global chord counts as failed, and is tried again only when bindings change', async () => {
  const broken = start({ works: false });
  await broken.hotkeys.sync(bindings);
  // A copy with equal content: no second status and no second try to open the hook.
  await broken.hotkeys.sync({ ...bindings });
  expect(broken.statuses).toEqual([['live', 'second', 'grid']]);
  expect(broken.hook.opened).toBe(1);

  const lost = start();
  await lost.hotkeys.sync(bindings);
  lost.hook.end();
  expect(lost.hotkeys.status().failed).toEqual(['live', 'second', 'grid']);
  await lost.hotkeys.sync({ live: bindings.live });
  // The three statuses come from the first sync, from the hook that ended by itself, and from the
  // changed bindings, which open it anew.
  expect(lost.statuses).toEqual([[], ['live', 'second', 'grid'], []]);
});
