// Every window that the application can open: where its page is, what it is called, how large it starts.
import type { WindowKind } from '#common/domain/bridge/windowInit.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';

export interface WindowEntry {
  /** Null: a page without a bridge, as in OBS. */
  kind: WindowKind | null;
  /** URL fragment without "#". */
  route: string;
  title: string;
  size: Size;
  least: Size;
  /** Opened again at the next start when it was open at the last exit. */
  isRestored: boolean;
}
export interface Size {
  w: number;
  h: number;
}

const LEAST = { w: 360, h: 240 };

/** Null for a key that names no window. A panel's title is the caller's, in the operator's language. */
export function windowEntry(key: string, title = '', rally = false): WindowEntry | null {
  const common = { least: LEAST, isRestored: true };
  switch (key) {
    case 'control': {
      const route = rally ? '/rally' : '/control';
      const size = { w: 1600, h: 900 };
      return {
        kind: 'control',
        route,
        title: 'QOR BROADCAST',
        size,
        least: { w: 1024, h: 640 },
        isRestored: false,
      };
    }
    case 'preview':
      return {
        ...common,
        kind: 'preview',
        route: '/preview',
        title: 'QOR Preview',
        size: { w: 1280, h: 760 },
      };
    case 'timing':
      return {
        ...common,
        kind: 'timing',
        route: '/live-timing',
        title: 'QOR Live timing',
        size: { w: 1100, h: 800 },
      };
    case 'commentator':
      return {
        ...common,
        kind: 'commentator',
        route: '/commentator',
        title: 'QOR Commentator',
        size: { w: 1280, h: 860 },
      };
    case 'help':
      return { ...common, kind: 'help', route: '/help', title: 'QOR Help', size: { w: 1000, h: 800 } };
  }
  const [group, id] = splitKey(key);
  if (group === 'panel' && id) {
    const route = `/panel/${encodeURIComponent(id)}`;
    return {
      ...common,
      kind: 'panel',
      route,
      title: `QOR BROADCAST - ${title || id}`,
      size: { w: 760, h: 640 },
    };
  }
  const overlay = group === 'overlay' ? overlayRegistry.find((entry) => entry.key === id) : undefined;
  if (!overlay) return null;
  const { route, label, w, h } = overlay;
  const address = `${route}?preview&control=1`;
  return {
    kind: null,
    route: address,
    title: `QOR ${label}`,
    size: { w, h },
    least: { w: 1, h: 1 },
    isRestored: false,
  };
}

/** "panel:incidents" → panel, incidents. */
function splitKey(key: string): [string, string] {
  const colon = key.indexOf(':');
  return [key.slice(0, colon), key.slice(colon + 1)];
}
