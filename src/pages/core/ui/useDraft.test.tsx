/*
 * Types into the fields in a browser and checks which values reach onCommit, and what the field
 * shows afterwards. Behind the fields, useDraft holds the keys as a draft until Enter, blur, a
 * pause, the field's removal or a request from another window hands it to the store. An answer of
 * false leaves the text in the field. Where a list collects what arrives, its order and repeats
 * count as well as its values.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { idleDesk } from '#common/domain/live/deskState.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { ColourField } from './ColourField.tsx';
import { NumberField } from './NumberField.tsx';
import { TextField } from './TextField.tsx';
import { DraftSubjectContext } from './useDraft.ts';

test('what couldn’t be stored stays typed, and is stored with the next try', async () => {
  const stored: unknown[] = [];
  let isConnected = false;
  // Without a connection the && stops before push, so nothing is recorded and the answer is false.
  // With one, push gives the new length, 1 or more, and the answer is true.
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
  // Going to Rows leaves Title and going back leaves Rows, and each blur tries the kept text
  // again. Hence Final comes before 7.
  await userEvent.click(title);
  await userEvent.click(rows);
  await userEvent.click(title);
  expect(stored).toEqual(['Final', 7]);
  expect(host.textContent).not.toContain('Not stored yet');
});

test('what somebody else refuses a moment later stays typed', async () => {
  const { promise, resolve } = Promise.withResolvers<boolean>();
  const { host } = show(<TextField label="Title" value="Old" onCommit={() => promise} />);
  const title = host.querySelector('input') as HTMLInputElement;
  await userEvent.fill(title, 'New');
  await userEvent.keyboard('{Enter}');
  // Enter has already cleared the draft when this answer comes. New is put back only because
  // nothing was typed meanwhile and the field still has the same subject.
  resolve(false);
  await expect.poll(() => title.value).toBe('New');
  expect(host.textContent).toContain('Not stored yet');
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
  // The 7 is still a draft when the fields go, so Title stores it as text and Rows as a number.
  // Escape sets the draft to null, and the second round adds nothing.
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

test('what is typed in one window is stored before another one brings the next league', async () => {
  const stored: unknown[] = [];
  const { host } = show(<TextField label="Title" value="" onCommit={(text) => stored.push(text)} />);
  const field = host.querySelector('input') as HTMLInputElement;
  await userEvent.fill(field, 'Nordic');
  const client = getOverlayHubClient();
  const answer = vi.spyOn(client, 'storeTyped').mockReturnValue(true);
  const ask = (id: string, { agoMs = 0, ...rest }: { agoMs?: number; isLeaving?: true } = {}) => {
    const at = Date.now() - agoMs;
    client.injectPayload('desk', { ...idleDesk, storing: { id, at, isStored: false, ...rest } });
  };
  // What a window hears of first can be long over, and what it missed while it didn't listen as well.
  ask('earlier');
  ask('missed', { agoMs: 60_000 });
  expect(stored).toEqual([]);
  ask('now');
  expect([stored, answer.mock.calls]).toEqual([['Nordic'], [[{ id: 'now', isStored: true }]]]);
  // Whoever asked may still think better of it.
  await userEvent.keyboard('{End} Cup');
  ask('again');
  // The value prop stays empty, so once Nordic was stored the next draft began from nothing.
  // Taking the list out with splice also empties it for the next step.
  expect(stored.splice(0)).toEqual(['Nordic', ' Cup']);
  // Now the next league comes, and nobody has told who types.
  await vi.waitFor(() => expect(field.dataset.stored).toBeDefined());
  // After this request even Enter stores nothing of what is typed on. A click into the field
  // begins anew, and Dunes arrives without Masters before it.
  ask('leaving', { isLeaving: true });
  await userEvent.keyboard(' Masters{Enter}');
  expect(stored).toEqual([]);
  await userEvent.click(field);
  await userEvent.keyboard('Dunes{Enter}');
  expect(stored).toEqual(['Dunes']);
  answer.mockRestore();
});

test('what can’t be read stays typed with its reason until it is mended', async () => {
  const stored: unknown[] = [];
  const { host } = show(
    <>
      <NumberField label="Rows" value={5} onCommit={(rows) => stored.push(rows)} />
      <ColourField label="Ink" value="#ffffff" onCommit={(ink) => stored.push(ink)} />
    </>,
  );
  const [rows, ink] = [...host.querySelectorAll('input')] as [HTMLInputElement, HTMLInputElement];
  for (const field of [rows, ink]) {
    await userEvent.fill(field, 'five');
    await userEvent.keyboard('{Enter}');
  }
  expect([rows.value, ink.value, stored]).toEqual(['five', 'five', []]);
  expect(host.querySelectorAll('[aria-invalid=true]')).toHaveLength(2);
  // Rows gets no Enter of its own: filling Ink takes the focus away, and that blur stores the 6.
  await userEvent.fill(rows, '6');
  await userEvent.fill(ink, '#ffcc00');
  await userEvent.keyboard('{Enter}');
  expect(stored).toEqual([6, '#ffcc00']);
});

test('what couldn’t be stored of one thing never comes to the next that its field shows', async () => {
  // The field keeps its place in the tree for both subjects, so React keeps its state too. Only
  // the changed context value tells the draft to drop the 40.
  const page = (subject: string, value: number) => (
    <DraftSubjectContext value={subject}>
      <NumberField label="Rows" value={value} onCommit={() => false} />
    </DraftSubjectContext>
  );
  const { host, update } = show(page('tower', 5));
  const field = host.querySelector('input') as HTMLInputElement;
  await userEvent.fill(field, '40');
  await userEvent.keyboard('{Enter}');
  expect(field.value).toBe('40');
  update(page('ticker', 8));
  await expect.poll(() => field.value).toBe('8');
});

test('a pause in the typing stores a name, Escape gives the old one back, and none is ever empty', async () => {
  const stored: string[] = [];
  let renameElsewhere = (_: string) => {};
  function Name() {
    const [name, setName] = useState('Tower');
    renameElsewhere = setName;
    const store = (text: string) => {
      if (text === '') return false;
      stored.push(text);
      setName(text);
      return true;
    };
    return <TextField label="Name" value={name} storesPauses onCommit={store} />;
  }
  const field = show(<Name />).host.querySelector('input') as HTMLInputElement;
  await userEvent.fill(field, 'Grid');
  expect(stored).toEqual([]);
  await vi.waitFor(() => expect(stored).toEqual(['Grid']), 3000);
  // The first pause noted Tower as the name before Grid. This second one finds Grid still stored
  // and carries Tower on, so that Escape goes back to Tower and not to Grid.
  await userEvent.keyboard('{End} 2');
  await vi.waitFor(() => expect(stored).toEqual(['Grid', 'Grid 2']), 3000);
  await userEvent.fill(field, '');
  // Longer than the pause of 1000 ms, so the empty text has been offered and refused. The note of
  // the last pause outlives that refusal.
  await new Promise((resolve) => setTimeout(resolve, 1200));
  await userEvent.keyboard('{Escape}');
  expect([field.value, stored.splice(0)]).toEqual(['Tower', ['Grid', 'Grid 2', 'Tower']]);
  // What a pause has stored isn't stored again when the field is left.
  await userEvent.fill(field, 'Final');
  await vi.waitFor(() => expect(stored).toEqual(['Final']), 3000);
  await userEvent.keyboard('{Enter}');
  expect([field.value, stored.splice(0)]).toEqual(['Final', ['Final']]);
  // Emptied and left, the field gives back the whole name, not half of the next one.
  await userEvent.fill(field, 'Cup');
  await vi.waitFor(() => expect(stored).toEqual(['Cup']), 3000);
  await userEvent.fill(field, '');
  // The empty text is refused, so Enter stores Final, the name from before the pause. That also
  // clears the note of the pause, and Escape stores nothing more.
  await userEvent.keyboard('{Enter}{Escape}');
  expect([field.value, stored.splice(0)]).toEqual(['Final', ['Cup', 'Final']]);
  await userEvent.fill(field, 'Cup');
  await vi.waitFor(() => expect(stored).toEqual(['Cup']), 3000);
  // The stored name is no longer the Cup that the pause stored, so Escape only drops the draft and
  // leaves Podium alone.
  renameElsewhere('Podium');
  await userEvent.keyboard('{End}s{Escape}');
  expect([field.value, stored]).toEqual(['Podium', ['Cup']]);
});
