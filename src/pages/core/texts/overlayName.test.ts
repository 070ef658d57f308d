import { expect, test } from 'vitest';
import { commandsFor } from '#common/domain/control/commands.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { orderedIds } from '../storage/useStoredList.ts';
import { commandLabel } from './commandLabel.ts';
import { overlayDisplayName } from './overlayName.ts';
import { translateIn } from './translate.ts';

test('names and orders of the overlays', () => {
  const t = (key: string, vars?: object) => key + (vars ? JSON.stringify(vars) : '');
  expect(overlayDisplayName('grid', undefined, t)).toBe('overlay.name.grid');
  expect(overlayDisplayName('custom:a', 'Mine', t)).toBe('control.ob.yours{"name":"Mine"}');
  expect(overlayDisplayName('gone', undefined, t)).toBeNull();
  const stored = ['b', 'a', 'old'];
  // With true, the stored order stays, "old" is dropped and the new "c" goes last; with false the
  // same array comes back.
  expect(orderedIds(stored, ['a', 'b', 'c'], true)).toEqual(['b', 'a', 'c']);
  expect(orderedIds(stored, ['a', 'b'], false)).toBe(stored);
});

test('no two commands read the same, also for a graphic that is called like a built-in one', () => {
  const commands = commandsFor(defaultSceneConfig, [], [{ id: 'strap', name: 'Sponsor strap' }]);
  const labels = commands.map((command) =>
    commandLabel(command, (key, vars) => translateIn('en', key, vars)),
  );
  // Keeps each label that occurred earlier in the list, so a failure shows the labels that clash.
  expect(labels.filter((label, index) => labels.indexOf(label) !== index)).toEqual([]);
  expect(labels).toContain('Yours: Sponsor strap: on or off');
});
