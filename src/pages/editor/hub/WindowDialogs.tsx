import type { ComponentType } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useStore } from '../state/store.ts';
import { offeredDialogs, type WindowDialog, windowDialog } from '../state/windowDialog.ts';
import { hasCommunity } from './community/hasCommunity.ts';
import { windowDialogs } from './dialogs.ts';

type Load = () => Promise<ComponentType<{ dialog: WindowDialog; onClose: () => void }>>;

const kinds = Object.keys(windowDialogs) as WindowDialog['kind'][];
offeredDialogs.set(kinds.filter((kind) => kind !== 'shareLook' || hasCommunity()));

/** The dialog that any part of the page has asked for. */
export function WindowDialogs() {
  const dialog = useStore(windowDialog, (asked) => asked);
  // Each kind of dialog takes the request of its kind.
  const load = dialog && (windowDialogs[dialog.kind] as Load | undefined);
  if (!load) return null;
  const Dialog = lazyPage(load);
  return <Dialog dialog={dialog} onClose={() => windowDialog.set(null)} />;
}
