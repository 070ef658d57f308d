import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { NumberField } from './NumberField.tsx';
import { TextField } from './TextField.tsx';

test('what couldn’t be stored stays typed, and is stored with the next try', async () => {
  const stored: unknown[] = [];
  let isConnected = false;
  const store = (value: unknown) => isConnected && stored.push(value) > 0;
  const { host } = show(
    <>
      <TextField label="Title" value="" onCommit={store} />
      <NumberField label="Rows" value={5} onCommit={store} />
    </>,
  );
  const [title, rows] = [...host.querySelectorAll('input')] as [HTMLInputElement, HTMLInputElement];
  await userEvent.fill(title, 'Final');
  await userEvent.keyboard('{Enter}');
  await userEvent.fill(rows, '7');
  await userEvent.keyboard('{Enter}');
  expect([title.value, rows.value, stored]).toEqual(['Final', '7', []]);
  expect(host.textContent?.match(/Not stored yet/g)).toHaveLength(2);
  isConnected = true;
  await userEvent.click(title);
  await userEvent.click(rows);
  await userEvent.click(title);
  expect(stored).toEqual(['Final', 7]);
  expect(host.textContent).not.toContain('Not stored yet');
});

test('what is being typed is stored when its field goes, unless Escape dropped it', async () => {
  const stored: unknown[] = [];
  const page = (hasFields: boolean) =>
    hasFields && (
      <>
        <TextField label="Title" value="" onCommit={(text) => stored.push(text)} />
        <NumberField label="Rows" value={5} onCommit={(rows) => stored.push(rows)} />
      </>
    );
  for (const keys of ['7', '8{Escape}']) {
    for (const label of ['Title', 'Rows']) {
      const { host, update } = show(page(true));
      await userEvent.fill(host.querySelector(`[aria-label=${label}]`) as Element, '');
      await userEvent.keyboard(keys);
      update(page(false));
    }
  }
  expect(stored).toEqual(['7', 7]);
});
