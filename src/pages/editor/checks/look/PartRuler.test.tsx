/*
 * Renders the hook beside the ruler that feeds it, and watches through the page when the look
 * counts as measured.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import type { CustomTheme } from '../../state/look.ts';
import { PartRuler, usePartFaults } from './PartRuler.tsx';

function Checked({ look }: { look: CustomTheme }) {
  return (
    <>
      <output>{String(usePartFaults(look).areMeasured)}</output>
      <PartRuler look={look} />
    </>
  );
}

test('in other colours the parts of a look are measured anew', async () => {
  const look: CustomTheme = {
    id: 'own',
    name: 'Own',
    base: 'qor-broadcast',
    sceneStyles: { status: { row: { color: '#ffffff' } } },
  };
  const { host, update } = show(<Checked look={look} />);
  const areMeasured = () => host.querySelector('output')?.textContent;
  await expect.poll(areMeasured).toBe('true');
  // The name isn't among the surroundings, and the spread keeps the same styles record, so the
  // measurement still holds.
  update(<Checked look={{ ...look, name: 'Renamed' }} />);
  expect(areMeasured()).toBe('true');
  // New colours void the earlier faults in the same render, before anything is drawn again.
  update(<Checked look={{ ...look, colors: { panel: '#ffffff' } }} />);
  expect(areMeasured()).toBe('false');
  await expect.poll(areMeasured).toBe('true');
});
