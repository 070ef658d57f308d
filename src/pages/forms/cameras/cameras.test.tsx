/*
 * Checks the helpers that edit camera links, picks and crew ids, then the link form itself in a
 * real browser. The helpers are pure, so they are tested with tables of input and expected result.
 * The form test plays the owner of the link: it keeps the value, takes each change and renders
 * again.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { CamLinkRows } from './CamLinkRows.tsx';
import { withPick, withStream } from './camInput.ts';
import { withIds } from './useCrew.ts';

const usb = { streamId: 'a1', source: 'local', local: { deviceId: 'd', label: 'Front' } } as const;

test.each([
  ['another stream keeps the USB camera', usb, 'b2', '', { ...usb, streamId: 'b2' }],
  ['without a stream the USB camera is left', usb, '', '', { ...usb, streamId: '' }],
  ['nothing is left of a stream alone', { streamId: 'a1' }, '', 'quality=1', null],
  ['blank options are none', undefined, 'a1', '  ', { streamId: 'a1' }],
])('%s', (_, link, id, params, expected) => expect(withStream(link, id, params)).toEqual(expected));

// Index 3 in a list of one leaves empty places at 1 and 2, which must not reach the result. In the
// first case the earlier `a` wins over the repeated one.
test.each([
  [['a', 'b'], 1, 'a', ['a']],
  [['a'], 3, 'c', ['a', 'c']],
  [['a', 'b'], 0, null, ['b']],
])('%j with %i as %s', (picks, index, pick, expected) =>
  expect(withPick(picks, index, pick)).toEqual(expected),
);

// Members without an id get one from the time and their place, here `crew-5-0` and `crew-5-2`. An
// id that is already there must survive.
test('every member gets an id of his own', () => {
  const crew = withIds(
    [
      { role: '', name: 'Edda' },
      { role: '', name: 'Tomas', id: 'x' },
      { role: '', name: 'Lina' },
    ],
    5,
  );
  expect(new Set(crew.map(({ id }) => id)).size).toBe(3);
  expect(crew[1]?.id).toBe('x');
});

test('what can be no stream stays typed and says why, until the test camera replaces it', async () => {
  let link: CamLink | undefined;
  // A function, so that each update builds the element anew with the current `link`.
  const form = () => (
    <CamLinkRows
      label="Edda"
      link={link}
      onChange={(next) => {
        link = next ?? undefined;
        page.update(form());
        return true;
      }}
    />
  );
  const page = show(form());
  const field = () => page.host.querySelector('input') as HTMLInputElement;
  await userEvent.fill(field(), 'no stream!');
  await userEvent.tab();
  // The unreadable text must not reach the owner, yet it stays in the field to be corrected.
  expect(link).toBeUndefined();
  expect(field().value).toBe('no stream!');
  expect(field().getAttribute('aria-invalid')).toBe('true');
  await userEvent.click(page.host.querySelector('.form-keys button') as Element);
  expect(link).toEqual({ streamId: 'mock' });
  expect(field().value).toBe('mock');
  expect(field().getAttribute('aria-invalid')).toBeNull();
});
