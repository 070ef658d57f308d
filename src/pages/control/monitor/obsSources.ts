// The browser sources that OBS has open now, and what viewers see on them.
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import type { Size } from './monitorLayout.ts';

const none: readonly never[] = [];

export function useObsProgramSizes(): readonly Size[] {
  return useTopic('session', programSizes, equal) ?? none;
}

export function useObsOverlaySizes(): readonly (Size & { readonly overlay: string })[] {
  return useTopic('session', overlaySizes, equal) ?? none;
}

export function useObsProgramCount(): number {
  return useTopic('session', programCount) ?? 0;
}

/** Of all kinds. */
export function useObsSourceCount(): number {
  return useTopic('session', sourceCount) ?? 0;
}

/**
 * Keys of the overlays that viewers see: the pages on air themselves tell. What the operator takes off is gone at once,
 * though it may still be fading out.
 */
export function useSeenOverlays(): ReadonlySet<string> {
  const told: readonly string[] = useTopic('session', seenKeys, equal) ?? none;
  const seen = useSceneValue(
    (config) =>
      config.overlaysHidden
        ? none
        : told.filter((key) => isOverlayOn(config, key) && !config.layout[key]?.hidden),
    equal,
  );
  return useMemo(() => new Set(seen), [seen]);
}

/** Which overlay lies over each that would be seen without it, as the pages on air tell. */
export function useCoveredOverlays(): Readonly<Record<string, string>> {
  return useTopic('session', coveredKeys, equal) ?? nothingCovered;
}

/** The overlays that OBS shows one by one; null while viewers get the program, or nothing. */
export function useSingleSources(): readonly string[] | null {
  return useTopic('session', singleSources, equal) ?? null;
}

/** Whether the graphics go anywhere: to OBS, or over the network without it. */
export const hasOutput = (session: SessionPayload) =>
  programOutputs(session) + (session.obsSources?.overlays ?? none).length > 0;

/** Where viewers see all graphics together. */
export const programOutputs = ({ obsSources }: SessionPayload) =>
  (obsSources?.program ?? 0) + (obsSources?.ndiReceivers ?? 0);

const singleSources = (session: SessionPayload) =>
  hasOutput(session) && programOutputs(session) === 0 ? session.obsSources.overlays : null;
const sourceCount = ({ obsSources }: SessionPayload) =>
  obsSources.count ?? obsSources.program + obsSources.overlays.length;
const seenKeys = ({ obsSources }: SessionPayload) => obsSources?.seen ?? none;
const nothingCovered = {};
const coveredKeys = ({ obsSources }: SessionPayload) => obsSources?.covered ?? nothingCovered;
const programSizes = ({ obsSources }: SessionPayload) => obsSources?.programSizes ?? none;
const overlaySizes = ({ obsSources }: SessionPayload) => obsSources?.overlaySizes ?? none;
const programCount = ({ obsSources }: SessionPayload) => obsSources?.program ?? 0;
