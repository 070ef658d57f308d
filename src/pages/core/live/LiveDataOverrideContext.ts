import { createContext } from 'react';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';

/** Payloads that stand in for the live ones: samples of editors and previews. Null = live. */
export const LiveDataOverrideContext = createContext<Partial<TopicPayloads> | null>(null);
