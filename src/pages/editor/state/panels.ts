// Which panels the studio has, and how anything on the page asks for one.
import { createStore, type Store, useStore } from './store.ts';

/** "broadcast": the look. */
const panelIds = {
  graphic: [
    'design',
    'elements',
    'text',
    'data',
    'styles',
    'brand',
    'uploads',
    'position',
    'animate',
    'options',
    'component',
    'allSettings',
    'help',
  ],
  broadcast: ['design', 'brand', 'graphics', 'uploads', 'allSettings', 'help'],
} as const;
export type Surface = keyof typeof panelIds;
export type PanelId = (typeof panelIds)[Surface][number];

export interface PanelRequest {
  readonly id: PanelId;
  readonly tab?: string;
  /** The keyboard goes there too. */
  readonly focus?: boolean;
}

/** Which panel is open. The frame of the studio keeps it true when a panel opens or closes by itself. */
export const openPanel: Store<PanelId | null> = createStore<PanelId | null>(null);
/** Which panels the open studio has: nothing else should be offered. */
export const offeredPanels: Store<readonly PanelId[]> = createStore<readonly PanelId[]>([]);
let frame: ((request: PanelRequest) => boolean) | null = null;
let panels: Readonly<Partial<Record<PanelId, unknown>>> = {};

/** Whether the studio around has it: nobody is led to what isn't there. */
export const hasStudioPanel = (id: PanelId): boolean => frame !== null && panels[id] !== undefined;

/** False when no panel could be opened: the asker then helps himself. */
export function openStudioPanel(id: PanelId, tab?: string, options?: { readonly focus?: boolean }): boolean {
  const opened = frame?.({ id, ...(tab !== undefined && { tab }), ...options }) ?? false;
  if (opened) openPanel.set(id);
  return opened;
}

/** For the frame of the studio. `known`: the panels that it has. Answers the end of it. */
export function provideStudioPanels(
  open: (request: PanelRequest) => boolean,
  known: typeof panels = {},
): () => void {
  frame = open;
  panels = known;
  return () => {
    if (frame !== open) return;
    frame = null;
    openPanel.set(null);
  };
}

export function useOpenStudioPanel(): PanelId | null {
  return useStore(openPanel, (id) => id);
}
