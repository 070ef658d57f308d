// What other subjects put into the bar above the canvas.
import type { ComponentType } from 'react';
import { preparePage } from '../../core/page/lazyPage.ts';
import type { Surface } from '../state/panels.ts';

/** "shots": in the bar below the canvas, beside the backdrop. */
export type BarKey = 'resize' | 'preview' | 'check' | 'publish' | 'shots';

// biome-ignore format: one key a line
export const barKeys: { readonly [S in Surface]: { readonly [K in BarKey]?: () => Promise<ComponentType> } } = {
  graphic: {
    resize: () => import('../sizes/ResizeKey.tsx').then((m) => m.ResizeKey),
    preview: () => import('./PreviewKey.tsx').then((m) => m.PreviewKey),
    check: () => import('../checks/graphic/GraphicCheckKey.tsx').then((m) => m.GraphicCheckKey),
    publish: () => import('./PublishKey.tsx').then((m) => m.PublishKey),
    shots: () => import('../pictures/RaceShots.tsx').then((m) => m.RaceShots),
  },
  broadcast: {
    preview: () => import('./PreviewKey.tsx').then((m) => m.PreviewKey),
    check: () => import('./look/LookCheckKey.tsx').then((m) => m.LookCheckKey),
    publish: () => import('./look/LookPublishKey.tsx').then((m) => m.LookPublishKey),
  },
};

/** Above the canvas: the tools of what is selected. */
export const toolbars: { readonly [S in Surface]?: () => Promise<ComponentType> } = {
  graphic: () => import('../toolbar/Toolbar.tsx').then((m) => m.Toolbar),
};

/** The studio comes with all of them: a key that arrives later pushes another from under the pointer. */
export async function prepareBars(surface: Surface): Promise<void> {
  const loads = [...Object.values(barKeys[surface]), toolbars[surface]].filter((load) => load !== undefined);
  await Promise.allSettled(loads.map((load) => preparePage(load)));
}

export interface FileMenuProps {
  readonly onClose: () => void;
}

/** By the entry of the File menu: mounted when it is chosen, until it closes itself. */
// biome-ignore format: one entry a line
export const fileMenu: { readonly [S in Surface]: { readonly [id: string]: () => Promise<ComponentType<FileMenuProps>> } } = {
  graphic: {
    resize: () => import('../sizes/ResizeDialog.tsx').then((m) => m.ResizeDialog),
    versions: () => import('../publish/versions.tsx').then((m) => m.GraphicVersions),
    useAsSting: () => import('../publish/stingUse/UseAsSting.tsx').then((m) => m.UseAsSting),
    exportImage: () => import('../pictures/ExportImage.tsx').then((m) => m.ExportImage),
    shortcuts: () => import('../toolbar/ShortcutSheet.tsx').then((m) => m.GraphicShortcuts),
    missions: () => import('../guides/missions/MissionChooser.tsx').then((m) => m.MissionChooser),
    ai: () => import('./assistant.tsx').then((m) => m.Assistant),
    help: () => import('../guides/tour/EditorTour.tsx').then((m) => m.GraphicTour),
  },
  broadcast: {
    versions: () => import('../publish/versions.tsx').then((m) => m.LookVersions),
    shortcuts: () => import('../toolbar/ShortcutSheet.tsx').then((m) => m.LookShortcuts),
    ai: () => import('./assistant.tsx').then((m) => m.Assistant),
    help: () => import('../guides/tour/EditorTour.tsx').then((m) => m.LookTour),
  },
};
