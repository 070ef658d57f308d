/*
 * Checks where the keyboard focus goes when a focused message disappears: to the surrounding
 * section. On the next button, an Enter meant for the message could arm something.
 */
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { Banner } from '../../../core/ui/Banner.tsx';
import { FreshGuard } from '../../automation/cockpit/FreshGuard.tsx';

test.each([
  [
    'a notice',
    <Banner
      key="a"
      lane
      level="warn"
      fact="The CPU is busy."
      actions={<button type="button">Hide</button>}
    />,
  ],
  [
    'a message',
    <FreshGuard key="b">
      <button type="button">Put on air</button>
    </FreshGuard>,
  ],
])('%s that goes leaves the keyboard at its place, not on the next key', (_, message) => {
  // A tabIndex of -1 lets script focus the section without making it a tab stop; without it the
  // section couldn't take the focus.
  const place = (content: ReactNode) => (
    <section tabIndex={-1}>
      {content}
      <button type="button">Arm</button>
    </section>
  );
  const { host, update } = show(place(message));
  // The message stands before Arm, so the first button found is the one about to vanish.
  host.querySelector('button')?.focus();
  update(place(null));
  expect(document.activeElement).toBe(host.querySelector('section'));
});
