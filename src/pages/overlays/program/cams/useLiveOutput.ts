import { use } from 'react';
import { CamHeldContext } from '../../../core/cameras/CamHeldContext.ts';
import { isBroadcastOutputPage, isPreviewPage } from '../../../core/page/pageKind.ts';

/** Whether this picture goes out. Only there are cameras of this machine opened, and others kept warm. */
export function useLiveOutput(): boolean {
  const isHeld = use(CamHeldContext);
  return !isHeld && !isPreviewPage() && isBroadcastOutputPage();
}
