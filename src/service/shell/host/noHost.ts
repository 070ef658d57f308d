import { NO_CAPABILITIES } from './chromiumHost.ts';
import type { DesktopHost } from './desktopHost.ts';
import type { HiddenPages } from './hiddenPages.ts';
import { openExternal } from './openExternal.ts';

/** For a machine without a display or a browser. Hidden pages need only the browser. */
export function noHost(hidden: HiddenPages | null): DesktopHost {
  const refuse = async () => {
    throw new Error('there is nothing to show windows with');
  };
  return {
    capabilities: NO_CAPABILITIES,
    open: refuse,
    openHidden: hidden?.open ?? refuse,
    gpuInfo: async () => null,
    endVideoCapture: async () => hidden?.endVideoCapture() ?? false,
    clearCache: async () => {},
    openExternal,
    close: async () => hidden?.close(),
    onEmpty: () => () => {},
  };
}
