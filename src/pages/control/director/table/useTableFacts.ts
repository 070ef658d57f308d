/*
 * Joins the translator, the session and the operator's settings into one object for the rows. Both
 * selections are compared by content, so the memo at the end yields a new object only when one of
 * the three really changes.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { TableFacts } from './driverRows.ts';

/**
 * Spread before the session's values, so these hold until there are some.
 */
const beforeSession = {
  sessionKind: 'unknown',
  preGreen: false,
  lapsTotal: null,
  driverBests: [],
} satisfies Partial<TableFacts>;

/** What the rows of the field need beside the cars; the same object while nothing in it has changed. */
export function useTableFacts(): TableFacts {
  const t = useTranslate();
  // The lap total is passed on for races only; in other sessions it is null.
  const session = useTopic(
    'session',
    ({ sessionKind, racePhase, sessionLapsTotal, driverBests }) => ({
      sessionKind,
      driverBests,
      lapsTotal: sessionKind === 'race' ? sessionLapsTotal : null,
      preGreen: isBeforeStart(sessionKind, racePhase),
    }),
    equal,
  );
  const settings = useSceneValue(
    (config) => ({
      gapDecimals: config.gapIntervalDecimals,
      timeDecimals: config.overlayTimeDecimals,
      towToDnfSec: config.towToDnfSec,
      isImperial: config.units === 'imperial',
      closenessSec: config.battles.closenessSec,
    }),
    equal,
  );
  return useMemo(() => ({ t, ...beforeSession, ...session, ...settings }), [t, session, settings]);
}
