/*
 * Puts three kinds of field on a page with the history keys and checks who answers Ctrl+Z: the
 * field while it holds letters that aren't stored, else the graphic.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useHistoryKeys } from './useHistoryKeys.ts';

test('Ctrl+Z in a field is about its letters until they are stored, then about the graphic', async () => {
  // Stored values and history calls share one log, so their order is checked too.
  const done: string[] = [];
  const history = { undo: () => done.push('undo'), redo: () => done.push('redo') };
  const store = (value: unknown) => done.push(String(value));
  function Page() {
    useHistoryKeys(history);
    const [query, search] = useState('');
    return (
      <>
        <NumberField label="Size" value={5} onCommit={store} />
        <TextField label="Words" value="" onCommit={store} />
        <TextField label="Search" value={query} onChange={search} />
      </>
    );
  }
  const { host } = show(<Page />);
  const press = async (label: string, keys: string) => {
    await userEvent.click(host.querySelector(`[aria-label=${label}]`) as Element);
    await userEvent.keyboard(keys);
    // Empties the log, so each press is judged by its own entries.
    return done.splice(0);
  };
  const undo = '{Control>}z{/Control}';
  // The arrow stores 6 at once, so nothing is pending and both keys reach the graphic.
  expect(await press('Size', `{ArrowUp}${undo}{Control>}{Shift>}z{/Shift}{/Control}`)).toEqual([
    ...['6', 'undo', 'redo'],
  ]);
  expect(await press('Words', `a${undo}{Escape}`)).toEqual([]);
  expect(await press('Words', `a{Enter}${undo}`)).toEqual(['a', 'undo']);
  expect(await press('Search', undo)).toEqual(['undo']);
  // This field never stores; its letters alone keep the key from the graphic.
  expect(await press('Search', `a${undo}`)).toEqual([]);
});
