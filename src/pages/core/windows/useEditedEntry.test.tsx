/*
 * Follows one edited entry while the stored list changes under it, and checks field by field which
 * value wins: the typed one or the newly stored one.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useEditedEntry } from './useEditedEntry.ts';

interface Sting {
  id: string;
  name: string;
  seconds?: number;
}

beforeEach(() => localStorage.clear());

test('fields that nobody has touched follow what others store meanwhile', () => {
  // Assigned anew on each render, so the calls below use the functions of the latest list.
  let form: ReturnType<typeof useEditedEntry<Sting>>;
  function Form({ list }: { list: readonly Sting[] }) {
    form = useEditedEntry('sting', list);
    return JSON.stringify(form[0]);
  }
  const stored = { id: 'a', name: 'Replay', seconds: 2 };
  const { host, update } = show(<Form list={[stored]} />);
  const shown = () => JSON.parse(host.textContent ?? '');
  flushSync(() => form[1](stored));
  flushSync(() => form[2]({ name: 'Back to live' }));
  update(<Form list={[{ id: 'a', name: 'Again', seconds: 5 }]} />);
  // The name differs from the stored 'Replay', so it stays; seconds was still the stored 2, so it
  // follows to 5.
  expect(shown()).toEqual({ id: 'a', name: 'Back to live', seconds: 5 });
  flushSync(() => form[2]({ seconds: 3 }));
  update(<Form list={[{ id: 'a', name: 'Again' }]} />);
  // The last change took 'Again' and 5 as its new base. 3 differs from 5, so it stays although the
  // stored entry has lost the field.
  expect(shown()).toEqual({ id: 'a', name: 'Back to live', seconds: 3 });
  // Deleted elsewhere: what was typed stays.
  update(<Form list={[]} />);
  expect(shown()).toEqual({ id: 'a', name: 'Back to live', seconds: 3 });
});
