import { use } from 'react';
import { isBroadcastOutputPage, isPreviewPage } from '../../../core/boot/pageKind.ts';
import { CamHeldContext } from '../../../core/cameras/CamHeldContext.ts';

/** Whether this picture goes out. Only there are cameras of this machine opened, and others kept warm. */
export function useLiveOutput(): boolean {
  const isHeld = use(CamHeldContext);
  return !isHeld && !isPreviewPage() && isBroadcastOutputPage();
}
