/*
 * Checks that two components with one key show the same value, whether it is set here or comes
 * from another window.
 */
import { flushSync } from 'react-dom';
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useStoredState } from './useStoredState.ts';

test('stored state is one for all who use it', () => {
  // Made outside Reader, so that they stay the same functions from one render to the next.
  const read = (text: string | null) => text ?? 'empty';
  const write = (text: string) => text;
  let set: (text: string) => void = () => {};
  function Reader() {
    const [value, setValue] = useStoredState('qor.test', read, write);
    set = setValue;
    return value;
  }
  const { host } = show([<Reader key="a" />, ' ', <Reader key="b" />]);
  expect(host.textContent).toBe('empty empty');
  flushSync(() => set('full'));
  expect(host.textContent).toBe('full full');
  // Writing directly tells nobody; the readers change only with the event.
  localStorage.setItem('qor.test', 'elsewhere');
  flushSync(() => dispatchEvent(new StorageEvent('storage', { key: 'qor.test' })));
  expect(host.textContent).toBe('elsewhere elsewhere');
  localStorage.removeItem('qor.test');
});
