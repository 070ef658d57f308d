// The browser sources that OBS has open now.
import equal from 'fast-deep-equal';
import type { SessionPayload } from '../../../common/domain/live/payloads.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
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

const programSizes = ({ obsSources }: SessionPayload) => obsSources?.programSizes ?? none;
const overlaySizes = ({ obsSources }: SessionPayload) => obsSources?.overlaySizes ?? none;
const programCount = ({ obsSources }: SessionPayload) => obsSources?.program ?? 0;
