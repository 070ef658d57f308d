import { use, useEffect } from 'react';
import type { RegionClaim } from '#common/domain/regions.ts';
import { demoDataOn } from '../live/demoSwitch.ts';
import { LiveDataOverrideContext } from '../live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { useTopic } from '../live/topicHooks.ts';
import { useHasContent } from './overlayContent.ts';

export interface RegionVerdict {
  readonly allowed: boolean;
  /** In the queue for its place on the screen. */
  readonly waiting: boolean;
}

export interface RegionGate {
  readonly overlayKey: string;
  /** None: it lies where it lies, whoever else is there. */
  readonly rule: RegionClaim | null;
  /** The element that the overlay is drawn in. */
  readonly host: Element | null;
  /** It isn't to show now, and lets others have the place. */
  readonly suppressed: boolean;
}

/** Asks for the overlay's place on the screen while it has something to show, and tells whether it has it. */
export function useRegionGate({ overlayKey, rule, host, suppressed }: RegionGate): RegionVerdict {
  const isSample = use(LiveDataOverrideContext) !== null || demoDataOn();
  const isRuled = rule !== null && !isSample;
  const wants = useHasContent(host, isRuled && !suppressed);
  useEffect(() => {
    if (!wants) return;
    const client = getOverlayHubClient();
    client.setRegionClaim(overlayKey, true);
    return () => client.setRegionClaim(overlayKey, false);
  }, [wants, overlayKey]);

  const place = useTopic(
    'regions',
    ({ regions }) => placeIn(rule && regions[rule.region], overlayKey),
    Object.is,
    isRuled,
  );
  if (!isRuled) return { allowed: true, waiting: false };
  return { allowed: place === 'onAir', waiting: wants && place === 'queued' };
}

function placeIn(
  region: { readonly onAir: string | null; readonly queue: readonly string[] } | null | undefined,
  key: string,
): 'onAir' | 'queued' | 'out' {
  if (region?.onAir === key) return 'onAir';
  return region?.queue.includes(key) ? 'queued' : 'out';
}
