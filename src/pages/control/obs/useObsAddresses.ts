// What goes into browser sources of OBS.
import { useMemo } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { accessKey } from '../../core/server/accessKey.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';
import { useStoredSwitch } from '../../core/storage/useStoredSwitch.ts';

interface ObsTarget {
  /** "http://127.0.0.1:7878". */
  readonly origin: string;
  /** Other machines need it: graphics also report to the service. */
  readonly key: string | null;
}

export interface ObsAddresses {
  /** Of a page such as "/program" or "/overlay/leaderboard". */
  readonly addressOf: (route: string) => string;
  /** What commentators open on other machines: without a key, so that they change nothing. Null while they can't. */
  readonly commentator: string | null;
  /** Where OBS runs; null while other machines can't reach this one. */
  readonly place: { readonly isElsewhere: boolean; readonly set: (isElsewhere: boolean) => void } | null;
}

export function useObsAddresses(): ObsAddresses {
  // Without it the addresses of this machine stand there, which always hold.
  const [network] = useBridgeStatus(getBridge().getNetworkAddress);
  const [isElsewhere, set] = useStoredSwitch('qor.obs.elsewhere');
  return useMemo(() => {
    const target = network && isElsewhere ? network : { origin: overlayBaseUrl(), key: accessKey() };
    return {
      addressOf: (route) => obsAddress(route, target),
      commentator: network && obsAddress('/commentator', { ...network, key: null }),
      place: network && { isElsewhere, set },
    };
  }, [network, isElsewhere, set]);
}

/** For lines that everybody may read, such as on a shared screen: whoever has the key can change the show. */
export function withoutKey(address: string): string {
  return address.replace(/\?key=[^#]*/, '?key=…');
}

/** The key stands before the fragment, where the page reads it once. */
export function obsAddress(route: string, { origin, key }: ObsTarget): string {
  return `${origin}/${key ? `?key=${encodeURIComponent(key)}` : ''}#${route}`;
}
