/*
 * Runs the panel in a real browser on the demo payload and checks what it hands to onPick. The
 * cases go through the keyboard as an operator would, so they also cover how the focus moves from
 * the search field into the list.
 */
import type { ComponentProps } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { BindingPanel } from './BindingPanel.tsx';

const [leader] = demoTopicPayload.standings.cars;
/**
 * The accessible name of an option joins the field's name and its present value, so one string
 * checks both.
 */
const names = () => [...document.querySelectorAll('[role=option]')].map((line) => line.ariaLabel);

/**
 * Renders without a binding unless a case passes one; the given props come last and win.
 */
function open(props: Partial<ComponentProps<typeof BindingPanel>>) {
  const onPick = vi.fn();
  show(
    <LiveDataOverrideContext value={demoTopicPayload}>
      <BindingPanel label="Value" binding={undefined} onPick={onPick} {...props} />
    </LiveDataOverrideContext>,
  );
  return { onPick, search: page.getByRole('textbox', { name: 'Search' }) };
}

test('in a list the values are those of its first row, and Enter takes the best match', async () => {
  const { onPick, search } = open({ list: { type: 'standingsAll' } });
  expect(names()[0]).toBe(`Driver name ${leader?.driverName}`);
  await search.fill('gap ahead');
  await userEvent.keyboard('{Enter}');
  expect(onPick).toHaveBeenCalledExactlyOnceWith({
    binding: { scope: 'car', selector: { type: 'row' }, field: 'intervalSec' },
    format: 'gap',
    fallback: '—',
  });
});

// Choosing a subject by position without giving the position yields position 1. No fallback is
// expected, since one is added only for fields that can lack a value.
test('a bar gets a number with its range, whoever is chosen first', async () => {
  const { onPick, search } = open({ kind: 'number' });
  await page.getByRole('combobox', { name: 'Data of' }).selectOptions('byPosition');
  await search.fill('laps completed');
  // The arrow moves the focus from the field to the first option, and Enter then presses it as a
  // button.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(onPick).toHaveBeenCalledExactlyOnceWith({
    binding: { scope: 'car', selector: { type: 'byPosition', position: 1 }, field: 'lapsCompleted' },
    format: 'integer',
    range: { min: 0, max: 40 },
  });
});

// A search for something the simulator withholds finds no rows here, so the explanation takes the
// place of the list. Clearing the search brings the usual rows back.
test('records have fields of their own, and what the simulator keeps to itself is said', async () => {
  const { search } = open({ list: { type: 'penalties' } });
  expect(names()).toContain('Reason Speeding in the pit lane');
  await search.fill('fuel');
  await expect.element(page.getByText(/to the driver alone/)).toBeVisible();
  await page.getByRole('button', { name: 'Clear the search' }).click();
  expect(names().length).toBeGreaterThan(5);
});
