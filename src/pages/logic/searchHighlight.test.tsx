/*
 * Marks letters in rendered text and reads them back from `CSS.highlights`, so the test needs an
 * environment that has that registry.
 */
import { expect, test } from 'vitest';
import { show } from '../../../tests/setup/show.tsx';
import { applySearchHighlight, findFirstSearchMatch } from './searchHighlight.ts';

test('letters are marked where they stand, and nowhere once the search is empty', () => {
  const { host } = show(
    <div>
      <p>Lap times</p>
      <b>
        Fastest <i>lap</i>, laps led
      </b>
    </div>,
  );
  const marked = () => [...(CSS.highlights.get('qor-set') ?? [])].map(String);
  const first = applySearchHighlight('qor-set', host, 'lap', 'b');
  expect([String(first), first?.startContainer.parentElement?.tagName]).toEqual(['lap', 'I']);
  expect(marked()).toEqual(['lap', 'lap']);
  // Without a selector the paragraph counts too, though `b` kept it out of the marks.
  expect(findFirstSearchMatch(host, 'lap')?.tagName).toBe('P');
  expect(applySearchHighlight('qor-set', host, ' ', 'b')).toBeNull();
  expect(CSS.highlights.has('qor-set')).toBe(false);
});
