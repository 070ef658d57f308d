/*
 * Checks in a browser that the frame follows studioAccess while it is on the page, and that its
 * key guard spares fields beside it. Both tests work on module-wide stores, whose values are put
 * back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { refusedWrites, studioAccess } from '../api/studioAccess.ts';
import { ReadOnlyFrame } from './ReadOnly.tsx';

const mayEdit = studioAccess.get();
afterEach(() => {
  studioAccess.set(mayEdit);
  refusedWrites.set(0);
});

const page = (
  <>
    <ReadOnlyFrame>
      <button type="button">Delete</button>
    </ReadOnlyFrame>
    <input aria-label="Search" />
  </>
);

test('whoever may only look is told why, and changes nothing, until he may again', async () => {
  const { host } = show(page);
  const content = host.querySelector('button')?.parentElement;
  // The button's parent is the div that turns inert; a text of only Delete shows that the banner
  // is absent.
  expect([host.textContent, content?.inert]).toEqual(['Delete', false]);

  studioAccess.set({ ...mayEdit, canEdit: false, reason: 'role', role: 'viewer' });
  await vi.waitFor(() => expect(host.textContent).toContain('viewer'));
  expect([content?.inert, host.textContent?.includes('wasn’t saved')]).toEqual([true, false]);
  refusedWrites.set(1);
  await vi.waitFor(() => expect(host.textContent).toContain('wasn’t saved'));

  studioAccess.set(mayEdit);
  await vi.waitFor(() => expect([host.textContent, content?.inert]).toEqual(['Delete', false]));
});

test('keys that change something reach only fields outside', async () => {
  const heard = vi.fn();
  // The frame's listener on window captures first, so a key that it stops never gets here.
  document.addEventListener('keydown', heard);
  studioAccess.set({ ...mayEdit, canEdit: false, reason: 'operatorMode' });
  const { host } = show(page);
  await userEvent.keyboard('{Delete}{Control>}z{/Control}');
  // Control on its own passes; Delete and Ctrl+Z are held.
  expect(heard.mock.calls.map(([{ key }]) => key)).toEqual(['Control']);
  host.querySelector('input')?.focus();
  await userEvent.keyboard('a{Backspace}');
  expect(host.querySelector('input')?.value).toBe('');
  // Control from before, then a and Backspace from the field.
  expect(heard).toHaveBeenCalledTimes(3);
  document.removeEventListener('keydown', heard);
});
