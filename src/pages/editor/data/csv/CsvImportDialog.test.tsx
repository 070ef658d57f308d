/*
 * Drives the import dialog in a browser with three files, chosen one after the other. The first
 * two have to be refused with a reason, the third has to reach `onApply`. The dialog stays open
 * between them, so each choice also has to replace what the one before had left on the screen.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CsvImportDialog } from './CsvImportDialog.tsx';

const table: CustomDataCollection = {
  id: 'cd-d',
  name: 'Drivers',
  scope: 'driver',
  fields: [{ id: 'cd-pts', name: 'Points', type: 'number' }],
  rows: { 5: { 'cd-pts': 1 } },
};
const drivers = {
  roster: new Map(),
  cars: [{ custId: 5, driverName: 'Jo', carNumber: '7' }],
  championship: null,
};

const told = () => document.querySelector('[role=alert], [role=dialog] p[role=status]')?.textContent;

test('a file says what it will change, and fills the table only when all of it is right', async () => {
  const onApply = vi.fn();
  const onClose = vi.fn();
  show(<CsvImportDialog {...{ table, drivers, onApply, onClose }} tables={[table]} />);
  const choose = (text: string) => {
    // A script can't put a path into a file input, but it can assign a file list, and a
    // DataTransfer builds one. The event has to bubble, as React listens further up.
    const files = new DataTransfer();
    files.items.add(new File([text], 'points.csv'));
    const input = document.querySelector<HTMLInputElement>('input[type=file]') as HTMLInputElement;
    input.files = files.files;
    input.dispatchEvent(new Event('change', { bubbles: true }));
  };
  const fill = page.getByRole('button', { name: 'Fill the table' });

  choose('PK\u0003\u0004');
  await vi.waitFor(() => expect(told()).toContain('Save it there as CSV'));
  choose('custId;Driver;Points;Sponsor\n5;Jo;many;Acme');
  await vi.waitFor(() => expect(told()).toContain('Line 2: “many” doesn’t go into “Points”.'));
  await expect.element(fill).toBeDisabled();

  // Driver 5 goes from 1 to 2.5 and counts as changed; 6 is new and not among `drivers.cars`,
  // hence the one driver in the message.
  choose('custId;Driver;Points;Sponsor\n5;Jo;2,5;Acme\n6;Al;3;');
  await vi.waitFor(() =>
    expect(told()).toContain('1 new, 1 changed, 0 as before, 0 removed · 1 driver isn’t'),
  );
  await page.getByRole('combobox', { name: 'Where “Sponsor” goes' }).selectOptions('skip');
  await fill.click();
  const [filled, keys] = onApply.mock.lastCall ?? [];
  expect(keys).toEqual(['5', '6']);
  expect(filled.fields.map(({ name }: { name: string }) => name)).toEqual(['Points', 'Driver']);
  expect(filled.rows[5]['cd-pts']).toBe(2.5);
  expect(onClose).toHaveBeenCalledOnce();
});
