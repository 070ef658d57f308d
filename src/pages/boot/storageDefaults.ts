// What this browser profile remembers of a new operator's windows. Each feature keeps its own entries from then on.

const knownPanels = [
  'live-timing',
  'director',
  'camera',
  'track-map',
  'incident-log',
  'stewards',
  'auto-director',
  'program',
  'overlays',
  'running-order',
  'relative',
  'spotter',
  'battles',
  'drivers',
  'clip-queue',
  'session-events',
  'bumpers',
  'stings',
  'flag-test',
  'discord',
  'diagnostics',
  'cloud-timing',
  'race-admin',
  'auto-race-control',
];

/**
 * The keys make up the Panel type, so a group can name only panels that have a title here. The
 * same object fills the panels of the layout below.
 */
const panelTitles = {
  'live-timing': 'Live Timing',
  'track-map': 'Track Map',
  director: 'Director',
  camera: 'Camera',
  overlays: 'Overlays',
  'incident-log': 'Incident Log',
  'race-admin': 'Race Admin',
  'auto-director': 'Auto-Director',
  'auto-race-control': 'Auto Race Control',
};

type Panel = keyof typeof panelTitles;

/**
 * The types don't check that activeView is one of views; whoever adds a group has to see to that.
 */
function group(id: string, size: number, views: readonly Panel[], activeView: Panel) {
  return { type: 'leaf', data: { views, activeView, id, locked: true }, size };
}

/**
 * The sizes add up: the two stacked groups share the height, 401 + 197 = 598, and the two columns
 * share the width, 1419 + 330 = 1749. Each panel of panelTitles stands in exactly one group, and
 * activeGroup has to be the id of one of them.
 */
const dockLayout = {
  grid: {
    root: {
      type: 'branch',
      data: [
        {
          type: 'branch',
          data: [
            group('2', 401, ['live-timing', 'track-map'], 'live-timing'),
            group('1', 197, ['director', 'camera', 'overlays'], 'overlays'),
          ],
          size: 1419,
        },
        group(
          '4',
          330,
          ['incident-log', 'race-admin', 'auto-director', 'auto-race-control'],
          'auto-director',
        ),
      ],
      size: 598,
    },
    width: 1749,
    height: 598,
    orientation: 'HORIZONTAL',
  },
  panels: Object.fromEntries(
    Object.entries(panelTitles).map(([id, title]) => [id, { id, contentComponent: id, title }]),
  ),
  activeGroup: '1',
};

/**
 * Storage holds only strings, so every value is text already.
 */
export const storageDefaults: Readonly<Record<string, string>> = {
  'qor.director.quickcam.v1': '{}',
  'qor.director.hidden.v1': JSON.stringify(['lap', 'inc']),
  'qor.dock.layout.v8': JSON.stringify(dockLayout),
  'qor.dock.known.v1': JSON.stringify(knownPanels),
  'qor.tour.v1': JSON.stringify({ completed: [], dismissed: false, lastChapter: null, lastStep: 0 }),
};

/** Writes what is missing; an entry that is there stays, even an empty one. */
export function seedStorageDefaults(
  storage: () => Pick<Storage, 'getItem' | 'setItem'> = () => localStorage,
): void {
  // Reaching for localStorage can itself throw, which is why storage comes as a function and is
  // called inside the try. If a write fails, the entries before it stay and the rest are skipped.
  try {
    const all = storage();
    for (const [key, text] of Object.entries(storageDefaults)) {
      if (all.getItem(key) === null) all.setItem(key, text);
    }
  } catch {
    // Without storage every window begins with what the features themselves start from.
  }
}
