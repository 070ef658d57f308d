/*
 * Holds the operator's pick and gathers what its status depends on. The pick goes out to the
 * monitor through `setPreviewKey`, and what is shown there comes back as `pickContent` and feeds
 * into the status.
 */
import { useEffect, useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { overlayTable } from '../../../overlays/overlayTable.ts';
import { useOverlayLookup } from '../../../overlays/useOverlayCatalogue.ts';
import { useAvailabilityContext } from '../../availability/availabilityContext.ts';
import type { MonitorEdit } from '../monitorEdit.ts';
import { hasOutput, useCoveredOverlays } from '../obsSources.ts';
import { type GoLiveKey, goLiveStatus, useGoLiveOnAir } from './goLiveStatus.ts';

/** The board that the operator looks at before it goes on air; none while the bar isn't `offered`. */
export function useGoLive({ setPreviewKey, pickContent }: MonitorEdit, offered: boolean) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const context = useAvailabilityContext();
  const onAir = useGoLiveOnAir();
  const covered = useCoveredOverlays();
  const find = useOverlayLookup();
  const hasSource = useTopic('session', hasOutput) ?? false;
  const [picked, pick] = useState<GoLiveKey | null>(null);
  // Clears the pick for good, so it doesn't come back when the bar is offered again.
  useEffect(() => {
    if (!offered) pick(null);
  }, [offered]);
  // The effect above runs only after the render; this hides the pick already in the render where
  // the offer ends.
  const shown = offered ? picked : null;
  useEffect(() => setPreviewKey(shown), [setPreviewKey, shown]);
  // A board without an entry in the overlay table counts as not built.
  const isBuilt = shown !== null && overlayTable[shown] !== undefined;
  const status = goLiveStatus(shown, {
    config,
    context,
    onAir,
    covered,
    hasSource,
    isBuilt,
    content: pickContent,
    ownNameOf: (key) => find(key)?.label,
    t,
  });
  return { picked: shown, pick, onAir, status };
}
