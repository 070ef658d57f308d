import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import { findColumn } from '#common/domain/columns/registry.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** Whether the simulator tells what a column shows: one that stays empty would only take room from the names. */
export function useColumnIsTold(): (key: string) => boolean {
  const capabilities = useTopic('session', (session) => session.capabilities, equal);
  return useCallback(
    (key) => {
      const needs = findColumn(key)?.needs;
      return !needs || capabilities?.[needs] !== false;
    },
    [capabilities],
  );
}
