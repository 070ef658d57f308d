// What goes into browser sources of OBS.
import { useEffect, useMemo, useState } from 'react';
import type { NetworkAddress } from '../../../common/domain/bridge/app.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { accessKey } from '../../core/lib/accessKey.ts';
import { overlayBaseUrl } from '../../core/lib/serverAddress.ts';
import { useStoredState } from '../../core/lib/useStoredState.ts';

interface ObsTarget {
  /** "http://127.0.0.1:7878". */
  readonly origin: string;
  /** Other machines need it: graphics also report to the service. */
  readonly key: string | null;
}

export interface ObsAddresses {
  /** Of a page such as "/program" or "/overlay/leaderboard". */
  readonly addressOf: (route: string) => string;
  /** Where OBS runs; null while other machines can't reach this one. */
  readonly place: { readonly isElsewhere: boolean; readonly set: (isElsewhere: boolean) => void } | null;
}

export function useObsAddresses(): ObsAddresses {
  const network = useNetworkAddress();
  const [isElsewhere, set] = useStoredState('qor.obs.elsewhere', isTrue, String);
  return useMemo(() => {
    const target = network && isElsewhere ? network : { origin: overlayBaseUrl(), key: accessKey() };
    return {
      addressOf: (route) => obsAddress(route, target),
      place: network && { isElsewhere, set },
    };
  }, [network, isElsewhere, set]);
}

/** The key stands before the fragment, where the page reads it once. */
export function obsAddress(route: string, { origin, key }: ObsTarget): string {
  return `${origin}/${key ? `?key=${encodeURIComponent(key)}` : ''}#${route}`;
}

function useNetworkAddress(): NetworkAddress | null {
  const [address, setAddress] = useState<NetworkAddress | null>(null);
  useEffect(() => {
    // Without it the addresses of this machine stand there, which always hold.
    getBridge()
      .getNetworkAddress?.()
      .then(setAddress, () => {});
  }, []);
  return address;
}

const isTrue = (stored: string | null) => stored === 'true';
