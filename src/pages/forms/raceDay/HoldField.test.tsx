/*
 * Types a text over an own time of 6 seconds, presses Enter and checks what the field commits.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { HoldField } from './HoldField.tsx';

test.each<[typed: string, ms: number | undefined | 'nothing']>([
  ['2.5', 2500],
  ['2.5 s', 2500],
  ['500', 120_000],
  ['', undefined],
  ['soon', 'nothing'],
  ['6', 'nothing'],
])('"%s" in place of 6 seconds', async (typed, ms) => {
  const onCommit = vi.fn();
  show(
    <HoldField label="Pit stop stays" designMs={5000} ownMs={6000} disabled={false} onCommit={onCommit} />,
  );
  const field = page.getByRole('spinbutton');
  await field.fill(typed);
  await userEvent.keyboard('{Enter}');
  // 500 s would be 500,000 ms, so 120,000 shows the upper limit at work; "6" equals ownMs and
  // "soon" has no number, so neither calls onCommit.
  expect(onCommit.mock.calls).toEqual(ms === 'nothing' ? [] : [[ms]]);
  await expect.element(field).toHaveValue('6.0');
});
