/*
 * Mounts real Dockview widgets in a box of fixed size and checks how restoring, presets, storage
 * and the record of closed panels work together. A restart is played by opening a second widget on
 * the same storage. DockHost isn't mounted, so the tests save the layout and follow closed panels
 * by hand. Arrangements are compared as strings, one for each group.
 */
import { type DockviewApi, DockviewReact } from 'dockview-react';
import { expect, test } from 'vitest';
import { PANELS } from '#common/domain/control/panels.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { storageDefaults } from '../../../boot/storageDefaults.ts';
import type { DockPanel } from '../../registry.ts';
import { followClosedPanels, reopenLastPanel } from './closedPanels.ts';
import { type Dock, dockPresets } from './dockPresets.ts';
import { createDockStorage } from './dockStorage.ts';
import { DOCK_GAP } from './pruneLayout.ts';
import { restoreDock } from './restoreDock.ts';

/**
 * The same keys as in dockStorage, which doesn't export them. When one changes there, it must
 * change here, or the seeded texts lie where the storage doesn't look.
 */
const LAYOUT = 'qor.dock.layout.v8';
const KNOWN = 'qor.dock.known.v1';

const Content = () => null;
const components = Object.fromEntries(PANELS.map(({ id }) => [id, Content]));
const allPanels = new Map<string, DockPanel>(
  PANELS.map((panel) => [panel.id, { ...panel, icon: 'stack-2', load: async () => Content }]),
);

/**
 * Resolves when the widget is ready. Passing fewer panels plays a version that lacks some, while
 * the widget itself still has a component for each id.
 */
async function openDock(panels = allPanels, gap = 0): Promise<Dock> {
  const { promise, resolve } = Promise.withResolvers<DockviewApi>();
  show(
    <div style={{ width: 1749, height: 598 }}>
      <DockviewReact
        theme={{ name: 'test', className: 'dockview-theme-qor', gap }}
        components={components}
        onReady={({ api }) => resolve(api)}
      />
    </div>,
  );
  return { api: await promise, panels, t: (key) => key };
}

/**
 * A storage in memory, so that tests don't share what they keep.
 */
function keep(stored: Record<string, string>) {
  const kept = new Map(Object.entries(stored));
  const storage = createDockStorage(() => ({
    getItem: (key) => kept.get(key) ?? null,
    setItem: (key, text) => void kept.set(key, text),
    removeItem: (key) => void kept.delete(key),
  }));
  // Reads the stored text directly, so a test sees what was written, not what the storage makes of
  // it.
  return { storage, known: () => JSON.parse(kept.get(KNOWN) ?? '[]') as string[] };
}

/** Panels of each group in tab order, the one in front first. */
const groupsOf = ({ api }: Dock) =>
  api.groups.map((group) => [group.activePanel?.id, ...group.panels.map(({ id }) => id)].join(' '));

const seeded = { [LAYOUT]: storageDefaults[LAYOUT] ?? '', [KNOWN]: storageDefaults[KNOWN] ?? '' };

test('a new profile shows three groups; later panels stand behind them, and can be dropped anywhere', async () => {
  const dock = await openDock();
  const { storage } = keep(seeded);
  restoreDock(dock, storage);
  const groups = groupsOf(dock);
  expect(groups.map((group) => group.split(' ')[0])).toEqual(['live-timing', 'overlays', 'auto-director']);
  expect(groups[0]).toMatch(/^live-timing live-timing track-map endurance /);
  // The panel in front is the third tab here, so this also checks that a group's active panel is
  // restored, not just its first.
  expect(groups[2]).toBe('auto-director incident-log race-admin auto-director auto-race-control');
  expect(dock.api.getPanel('program'), 'never by itself').toBeUndefined();
  expect(dock.api.groups.every(({ locked }) => !locked)).toBe(true);

  const untouched = await openDock();
  restoreDock(untouched, storage);
  expect(groupsOf(untouched), 'at the next start').toEqual(groups);
});

test('splitters stay where they are, however often it starts', async () => {
  const { storage } = keep(seeded);
  const sizes = async () => {
    // With the gap that DockHost uses, since the sizes have to stay the same with it.
    const dock = await openDock(allPanels, DOCK_GAP);
    restoreDock(dock, storage);
    storage.saveLayout(dock.api.toJSON());
    return dock.api.groups.map(({ width, height }) => [Math.round(width), Math.round(height)]);
  };
  const first = await sizes();
  // Each start saves what the next one restores. An error of 1 px a start would have grown to 6 px
  // at the last comparison.
  for (let start = 0; start < 5; start++) await sizes();
  expect(await sizes()).toEqual(first);
});

test('what was floated, moved and closed is so after a restart', async () => {
  const first = await openDock();
  const { storage, known } = keep(seeded);
  restoreDock(first, storage);
  const { api } = first;
  // Fails with the name of the panel, where optional chaining would skip the step silently.
  const panel = (id: string) => api.getPanel(id) ?? expect.fail(`${id} is gone`);
  api.addFloatingGroup(panel('track-map'), { x: 40, y: 50, width: 300, height: 200 });
  panel('camera').api.moveTo({ group: panel('incident-log').group });
  panel('race-admin').api.close();
  storage.saveLayout(api.toJSON());

  const second = await openDock();
  restoreDock(second, storage);
  // Sorted, because the order of the groups doesn't matter here; the order of tabs within each
  // still does.
  expect(groupsOf(second).toSorted()).toEqual(groupsOf(first).toSorted());
  expect(second.api.getPanel('track-map')?.api.location.type).toBe('floating');
  expect(second.api.getPanel('race-admin')).toBeUndefined();
  // Being known though not open is what marks a panel as closed by the operator, and not as new.
  expect(known()).toContain('race-admin');
});

test('a version without some panels leaves them out, and the next one brings them back', async () => {
  const few = new Map([...allPanels].filter(([id]) => ['program', 'overlays', 'camera'].includes(id)));
  const { storage } = keep(seeded);
  const older = await openDock(few);
  restoreDock(older, storage);
  expect(groupsOf(older)).toEqual(['overlays camera overlays']);
  // This layout holds only the two open panels, so live-timing can't come back from it alone.
  storage.saveLayout(older.api.toJSON());
  const newer = await openDock();
  restoreDock(newer, storage);
  expect(newer.api.getPanel('live-timing')).toBeDefined();

  // The seeded layout doesn't open program, so nothing of it can be shown here and the fallback
  // has to step in.
  const none = await openDock(new Map([...allPanels].filter(([id]) => id === 'program')));
  restoreDock(none, keep(seeded).storage);
  expect(groupsOf(none), 'never an empty desk').toEqual(['program program']);
});

/**
 * The damaged variants are made from a sound layout, each with a single fault. The spreads copy
 * it, so the cases don't affect each other.
 */
const layout = JSON.parse(seeded[LAYOUT]);
test.each([
  ['no JSON', '{"grid":'],
  ['an empty text', ''],
  ['null', 'null'],
  ['another record', '{"panels":{}}'],
  ['a group that names a panel twice', JSON.stringify(layout).replace('"track-map"', '"live-timing"')],
  ['no size', JSON.stringify({ ...layout, grid: { ...layout.grid, width: null, height: 'x' } })],
  ['a leaf without a group', JSON.stringify({ ...layout, grid: { ...layout.grid, root: { type: 'leaf' } } })],
  ['no direction', JSON.stringify({ ...layout, grid: { ...layout.grid, orientation: 'UP' } })],
])('a damaged layout gives the usual one: %s', async (_, text) => {
  const dock = await openDock();
  // Only the layout is damaged: the known panels are sound, and have to survive.
  const { storage, known } = keep({ [LAYOUT]: text, [KNOWN]: '["stings"]' });
  // The result names the arrangement in use, which DockHost hands to the usage tracker.
  expect(restoreDock(dock, storage)).toBe('default');
  expect(groupsOf(dock)).toEqual([
    'live-timing live-timing track-map',
    'incident-log incident-log race-admin session-events clips results',
    'director director overlays',
  ]);
  expect(dock.api.activePanel?.id).toBe('live-timing');
  // The old entry stays although the usual arrangement doesn't open it, and the panels just opened
  // join it.
  expect(known()).toEqual(expect.arrayContaining(['stings', 'live-timing', 'director']));
});

test('the other arrangements stand beside their first group', async () => {
  const sizes: Record<string, unknown> = {};
  for (const id of ['director', 'timing', 'raceAdmin'] as const) {
    const dock = await openDock();
    dockPresets[id](dock);
    // First the active panel, then each group's first tab with its width. The first group has no
    // size of its own and takes what the others leave of the 1749 px, so its number isn't checked.
    sizes[id] = [dock.api.activePanel?.id, ...dock.api.groups.map((g) => `${g.panels[0]?.id} ${g.width}`)];
  }
  expect(sizes).toMatchObject({
    director: ['director', expect.stringMatching('director'), 'relative 300', 'incident-log 320'],
    timing: ['live-timing', expect.stringMatching('live-timing'), 'relative 320', 'endurance 340'],
    raceAdmin: ['race-admin', expect.stringMatching('race-admin'), 'live-timing 620', 'endurance 340'],
  });
});

test('the last closed panel comes back where it stood', async () => {
  // Has to run before followClosedPanels, which sets the dock for the whole module.
  expect(reopenLastPanel(), 'a window without a dock').toBe(false);
  const dock = await openDock();
  restoreDock(dock, keep(seeded).storage);
  const following = followClosedPanels(dock);
  const before = groupsOf(dock)[0]?.split(' ').toSorted();
  // The order counts: track-map is closed last, so it comes back first, while director stays
  // closed.
  for (const id of ['director', 'track-map']) dock.api.getPanel(id)?.api.close();
  expect(reopenLastPanel()).toBe(true);
  // The panel returns to its group, but its tab may stand elsewhere and another may be in front,
  // so only the members are compared.
  expect(groupsOf(dock)[0]?.split(' ').toSorted()).toEqual(expect.arrayContaining(before ?? []));
  expect(dock.api.getPanel('director')).toBeUndefined();
  // The second call brings director back. The third finds every closed panel open again, and gives
  // false.
  expect([reopenLastPanel(), reopenLastPanel()]).toEqual([true, false]);
  following.dispose();
});
