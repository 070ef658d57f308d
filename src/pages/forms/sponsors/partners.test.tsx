/*
 * Runs two sponsor forms in a browser and watches what they hand to onChange. The logo editor has
 * to refuse an SVG file before a request or a change goes out. The picker has to tell an empty
 * list from null and to stop taking partners at six.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { SponsorRung } from '#common/domain/scene/partners/driverSponsors.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { DriverSponsorPicker } from './DriverSponsorPicker.tsx';
import { PartnerLogosEditor } from './PartnerLogosEditor.tsx';

const partners: readonly Partner[] = Array.from({ length: 7 }, (_, index) => ({
  id: `p${index}`,
  name: `Partner ${index}`,
  logo: '',
  knockout: true,
}));

test('a drawing as a logo is refused, and nothing is sent', async () => {
  const sent = vi.spyOn(window, 'XMLHttpRequest');
  const fetched = vi.spyOn(window, 'fetch');
  const onChange = vi.fn();
  const { host } = show(
    <PartnerLogosEditor partners={partners.slice(0, 1)} impressions={{}} onChange={onChange} />,
  );
  // The type is empty and the ending is in capitals, so neither a MIME type nor a lower-case
  // ending gives the drawing away.
  const file = new File(['<svg/>'], 'logo.SVG', { type: '' });
  await userEvent.upload(host.querySelector('input[type=file]') as Element, file);
  await vi.waitFor(() => expect(host.querySelector('[role=alert]')?.textContent).toContain('SVG'));
  expect([sent, fetched, onChange].flatMap((spy) => spy.mock.calls)).toEqual([]);
});

test('no sponsor is something else than none chosen, and the first ones picked stay', async () => {
  const seen: SponsorRung[] = [];
  // Keeps the value as a form would, so that each click builds on the result of the one before.
  function Picker() {
    const [value, setValue] = useState<SponsorRung>(null);
    const change = (next: SponsorRung) => {
      seen.push(next);
      setValue(next);
    };
    return <DriverSponsorPicker label="Sponsors" partners={partners} value={value} onChange={change} />;
  }
  const { host } = show(<Picker />);
  const boxes = [...host.querySelectorAll('input')];
  const none = boxes.at(-1) as Element;
  await userEvent.click(none);
  await userEvent.click(none);
  for (const box of boxes.slice(0, -1)) await userEvent.click(box);
  expect(seen.slice(0, 2)).toEqual([[], null]);
  // Seven boxes are clicked and six ids remain: p6 is left out and pushes none of the earlier ones
  // away.
  expect(seen.at(-1)).toEqual(['p0', 'p1', 'p2', 'p3', 'p4', 'p5']);
});
