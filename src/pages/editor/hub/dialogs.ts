import type { ComponentType } from 'react';
import type { WindowDialog } from '../state/windowDialog.ts';

type Kind = WindowDialog['kind'];

export interface WindowDialogProps<K extends Kind> {
  readonly dialog: Extract<WindowDialog, { readonly kind: K }>;
  readonly onClose: () => void;
}

/** What `windowDialog` opens, above whatever page of the editors is there. */
// biome-ignore format: one dialog a line
export const windowDialogs: { readonly [K in Kind]?: () => Promise<ComponentType<WindowDialogProps<K>>> } = {
  myData: () => import('../tables/MyDataDialog.tsx').then((m) => m.MyDataDialog),
  shareLook: () => import('./community/ShareDialog.tsx').then((m) => m.ShareDialog),
};
