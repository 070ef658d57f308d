/*
 * Presses keys and hovers over log lists in a real browser while their props change underneath.
 * The tests draw with `show` and then hand the same place new props through `update`, as live data
 * would. Presses go through `flushSync`, so that the state they set is on the page before the next
 * line runs; `expect.poll` and `vi.waitFor` stand where a promise or a pointer event has to settle
 * first.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { EffectKey } from './EffectKey.tsx';
import { CueKey, type LampState } from './Lamp.tsx';
import { LogList, LogRow } from './LogRow.tsx';

// The first press is for #7 and the second comes after the change to #12, so it must send nothing.
// The third and fourth together send #12 once.
test('a penalty goes to the car that was seen at the first press, or to nobody', () => {
  const onPress = vi.fn();
  const key = (effect: string) => (
    <EffectKey icon="flag" words="Penalty" sureWords="Press again" effect={effect} ticks onPress={onPress} />
  );
  const { host, update } = show(key('!black #7'));
  const press = () => flushSync(() => host.querySelector('button')?.click());
  press();
  update(key('!black #12'));
  press();
  expect(onPress).not.toHaveBeenCalled();
  press();
  press();
  expect(onPress.mock.calls).toEqual([['!black #12']]);
});

test('a key ticks when its effect has come about, and only then', async () => {
  for (const isOk of [true, false]) {
    // The mock puts the resolver of its newest promise here, so `answer` settles something only
    // after a press has reached `onPress`.
    let answer = (_: boolean) => {};
    const onPress = vi.fn(() => new Promise<boolean>((settle) => (answer = settle)));
    const key = (effect: string) => (
      <EffectKey icon="flag" words="Penalty" effect={effect} ticks onPress={onPress} />
    );
    const { host, update } = show(key('!dq #7'));
    const press = () => flushSync(() => host.querySelector('button')?.click());
    press();
    press();
    expect(host.textContent).not.toContain('✓');
    // The second press fell while the first was still without an answer, and must not send the
    // penalty twice.
    expect(onPress).toHaveBeenCalledTimes(1);
    answer(isOk);
    const looks = () => [host.querySelector('[aria-disabled]') !== null, host.textContent?.includes('✓')];
    // Success leaves the key both disabled and ticked, failure neither; hence the same flag twice.
    await expect.poll(looks).toEqual([isOk, isOk]);
    // The next car's penalty doesn't wait for this one's.
    press();
    update(key('!dq #12'));
    press();
    // Looks at the last call alone, so it holds whether or not the press just before, still for
    // #7, was sent.
    expect(onPress).toHaveBeenLastCalledWith('!dq #12');
  }
});

test('a press meant for a graphic that has just left by itself doesn’t bring it back', () => {
  // The clock is set by hand, which makes the gaps between a change of the lamp and a press exact.
  const now = vi.spyOn(performance, 'now');
  const onClick = vi.fn();
  const key = (state: LampState) => <CueKey state={state} label="Results" onClick={onClick} />;
  const { host, update } = show(key('air'));
  const pressAt = (ms: number) => {
    now.mockReturnValue(ms);
    flushSync(() => host.querySelector('button')?.click());
    // The count of all calls so far, not of this press: the same number as before means that the
    // press was ignored.
    return onClick.mock.calls.length;
  };
  now.mockReturnValue(10_000);
  update(key('off'));
  // Gone at 10 000: a press 300 ms later is dropped, one 600 ms later counts.
  expect([pressAt(10_300), pressAt(10_600)]).toEqual([0, 1]);
  // What his own press has done, the next one may undo at once.
  update(key('air'));
  expect(pressAt(10_700)).toBe(2);
  // What has come up from elsewhere goes at the first press.
  update(key('off'));
  now.mockReturnValue(20_000);
  update(key('air'));
  expect(pressAt(20_100)).toBe(3);
  now.mockRestore();
});

test('under the pointer no row moves: new ones wait, urgent ones come in below', async () => {
  const list = (...names: string[]) => (
    <LogList label="Log" rows={names} keyOf={String} isUrgent={(name) => name.startsWith('!')}>
      {(name) => <LogRow key={name} time="0:10" name={name} />}
    </LogList>
  );
  const { host, update } = show(list('!b', 'a'));
  const names = () => [...host.querySelectorAll('.ui-log-name')].map((name) => name.textContent);
  await userEvent.hover(host.querySelector('li') as Element);
  update(list('!d', 'c', '!b', 'a'));
  // `!b` keeps its place under the pointer, the urgent `!d` comes in below it, and `c` is held
  // back as the "1 new".
  expect(names()).toEqual(['!b', '!d', 'a']);
  expect(host.textContent).toContain('1 new');
  await userEvent.unhover(host.querySelector('li') as Element);
  await vi.waitFor(() => expect(names()).toEqual(['!d', 'c', '!b', 'a']));
  expect(host.textContent).not.toContain('new');
});

test('under the pointer an opened row shows its parts at once, and those that join them later wait', async () => {
  const list = (...names: string[]) => (
    <LogList
      label="Log"
      rows={names}
      keyOf={String}
      partOf={(name) => (name.length > 1 ? name[0] : undefined)}
    >
      {(name) => <LogRow key={name} time="0:10" name={name} />}
    </LogList>
  );
  const { host, update } = show(list('a', 'b'));
  const names = () => [...host.querySelectorAll('.ui-log-name')].map((name) => name.textContent);
  await userEvent.hover(host.querySelector('li') as Element);
  update(list('a', 'a1', 'a2', 'b'));
  // Both parts come with the opening itself, so they show although the pointer rests there; `a3`
  // joins an open row and has to wait.
  expect(names()).toEqual(['a', 'a1', 'a2', 'b']);
  update(list('a', 'a3', 'a1', 'a2', 'b'));
  expect(names()).toEqual(['a', 'a1', 'a2', 'b']);
  await userEvent.unhover(host.querySelector('li') as Element);
  await vi.waitFor(() => expect(names()).toEqual(['a', 'a3', 'a1', 'a2', 'b']));
});
