/*
 * Checks the search for a settings row in a real scrolling pane, with one row in the open and two
 * more in nested blocks. The pane is shown anew before each test. The search runs from frame to
 * frame, so the tests poll for the flash class on the found row and the open class on the blocks.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { revealSettingsRow } from './revealSettingsRow.ts';

beforeEach(() => {
  localStorage.clear();
  show(
    <div className="set-body" style={{ height: 600, overflow: 'auto' }}>
      <Line size="l" label="Clips and their folder">
        1
      </Line>
      <NestedSection title="Pictures">
        <Line size="l" label="Photo">
          <button type="button">2</button>
        </Line>
      </NestedSection>
      <NestedSection title="Sound">
        <Line size="l" label="Clips">
          3
        </Line>
      </NestedSection>
    </div>,
  );
});

const openBlocks = () => [...document.querySelectorAll('.set-nested.open .set-nested-title')].map(textOf);
const lit = () => [...document.querySelectorAll('.set-hit-flash')].map(textOf);
const textOf = ({ textContent }: Element) => textContent;

// An exact label in a closed block beats a visible one that only begins with the words, hence
// Clips3. No label says just "their folder", so both blocks are opened and closed again before a
// label that holds the words counts.
test.each([
  ['Photo', ['Photo2'], ['Pictures']],
  ['Clips', ['Clips3'], ['Sound']],
  ['their folder', ['Clips and their folder1'], []],
  ['sound', ['SoundClips3'], ['Sound']],
])('%s comes into view, out of a closed block too', async (label, rows, open) => {
  revealSettingsRow(label);
  await expect.poll(lit).toEqual(rows);
  expect(openBlocks()).toEqual(open);
});

test('the keyboard goes on in the row that was found', async () => {
  revealSettingsRow('Photo');
  await expect.poll(() => document.activeElement?.textContent).toBe('2');
});

// Centred in the pane of 600 px, a block of 3000 px would begin 1200 px above its upper edge.
test('of a block higher than the window its head comes into view', async () => {
  const block = document.querySelector<HTMLElement>('.set-nested');
  Object.assign(block?.style ?? {}, { marginTop: '2000px', height: '3000px' });
  // Listens before the search starts, and in the capture phase, because scrollend of an element
  // doesn't bubble.
  const isThere = new Promise((resolve) =>
    document.addEventListener('scrollend', resolve, { capture: true, once: true }),
  );
  revealSettingsRow('Pictures');
  await isThere;
  expect(document.querySelector('.set-nested-title')?.getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
});

test('a row stays in view while what stands above it comes', async () => {
  revealSettingsRow('Sound');
  await expect.poll(lit).toHaveLength(1);
  // The size observer's first report only gives the starting sizes; growth counts after it.
  await new Promise((resolve) => setTimeout(resolve, 100));
  const [above, row] = document.querySelectorAll<HTMLElement>('.set-nested');
  if (above) above.style.height = '2000px';
  await expect.poll(() => row?.getBoundingClientRect().top).toBeLessThan(600);
});

test('what is nowhere leaves all blocks as they were', async () => {
  const onDone = vi.fn();
  revealSettingsRow('Fuel', onDone);
  // The search gives up after 2.5 s, later than waitFor waits by default.
  await vi.waitFor(() => expect(onDone).toHaveBeenCalledWith(false), 4000);
  expect(openBlocks()).toEqual([]);
});

test('a newer search closes the block that the older one was looking into', async () => {
  const stop = revealSettingsRow('Fuel');
  // A block without the row is open for a few frames at most, so the check has to come often.
  await vi.waitFor(() => expect(openBlocks()).toHaveLength(1), { interval: 1 });
  stop();
  await expect.poll(openBlocks).toEqual([]);
});
