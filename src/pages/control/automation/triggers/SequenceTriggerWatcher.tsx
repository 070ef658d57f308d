import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { TriggerEvent } from '#common/domain/control/triggerEvents.ts';
import { isCautionFlag } from '#common/domain/enums.ts';
import { findBattleGroups } from '#common/race/battles.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { preRaceSession } from '#common/race/sceneMoment.ts';
import { useCameraGroupName } from '../../../core/cameras/cameraGroups.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useDoneOnce } from '../../../core/live/showNotes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFastestLapEvents } from '../../../logic/race/fastestLapTracker.ts';
import { useFinalLapCue } from '../../../logic/race/finalLapCue.ts';
import { firstReplayEdge, replayEdgeStep } from '../../../logic/stings/replayEdgeStep.ts';
import { cameraSwitch } from './cameraSwitch.ts';
import {
  freshBattleStarts,
  freshClassLeaders,
  stepBattleStarts,
  stepClassLeaders,
} from './confirmedChanges.ts';
import { fireTriggeredSequences, isHeldByRace } from './fireTriggeredSequences.ts';
import { flagEdgeStep, freshFlagMemory } from './flagEdgeStep.ts';
import { type SessionEvent, sessionEvents, sessionTriggerView } from './sessionTriggers.ts';

/** Fires the operator's sequences at moments of the race and at changes of camera. Shows nothing. */
export function SequenceTriggerWatcher() {
  const fire = useFire();
  useFlagSequenceTriggers(fire);
  useSequenceTriggers(fire);
  useStandingsTriggers(fire);
  useReplayTriggers(fire);
  useCameraSwitchTriggers();
  useOverdueSequences();
  return null;
}

type Fire = (event: TriggerEvent, test?: SessionEvent['test']) => void;

function useFire(): Fire {
  const rules = useSceneValue((config) => config.triggers);
  const { actions } = useSceneControls();
  return (event, test) => fireTriggeredSequences(rules, actions.fireSequences, event, test);
}

function useFlagSequenceTriggers(fire: Fire): void {
  const memory = useRef(freshFlagMemory);
  const told = useTopic('liveData', (live) => live.flag) ?? null;
  const phase = useTopic('session', (session) => session.racePhase) ?? 'unknown';
  // While the simulator is away there is none: the same one is no news when it is back.
  const isThere = useTopic('session', ({ sessionKind }) => sessionKind !== 'unknown') ?? false;
  const flag = isThere ? told : null;
  const see = useEffectEvent((...now: [typeof flag, typeof phase]) => {
    const step = flagEdgeStep(memory.current, ...now);
    memory.current = step.memory;
    if (step.event) fire(step.event);
  });
  useSessionReset(() => {
    memory.current = freshFlagMemory;
    fire('sessionChange');
    // The flag may stay as it was: only who knows it notices its next change.
    see(flag, phase);
  });
  useEffect(() => see(flag, phase), [flag, phase]);
  const lapCue = useFinalLapCue(flag ?? 'none');
  useChange(isThere ? lapCue : null, (now, before) => {
    if (now === 'cue' && before === 'none') fire('white');
  });
}

function useSequenceTriggers(fire: Fire): void {
  useChange(
    useTopic('session', sessionTriggerView, equal),
    (now, before) => {
      for (const { event, test } of sessionEvents(before, now)) fire(event, test);
    },
    { isGap: ({ kind }) => kind === 'unknown' },
  );
  // A window that is loaded anew before the race, or takes over from another, doesn't begin the show again.
  const [firedFor, setFiredFor] = useDoneOnce('preRace');
  const preRace = useTopic('session', preRaceSession) ?? null;
  const firePreRace = useEffectEvent((key: string) => {
    setFiredFor(key);
    fire('preRace');
  });
  useEffect(() => {
    if (preRace && firedFor !== undefined && firedFor !== preRace) firePreRace(preRace);
  }, [preRace, firedFor]);

  useChange(
    useTopic('liveData', ({ fastestLap }) => fastestLap, equal),
    (now, before) => {
      // One that is taken away leaves the slower one of another car.
      if (now.timeSec < before.timeSec) fire('fastestLap');
    },
    { ofSession: true },
  );
  const newestOfClass = useFastestLapEvents()[0]?.id ?? 0;
  useChange(newestOfClass, (now) => {
    if (now > 0) fire('classFastestLap');
  });
}

/** Only while somebody wants to know: it takes a look at the whole field with each frame. */
function useStandingsTriggers(fire: Fire): void {
  const isWanted = useSceneValue(({ triggers }) =>
    triggers.some(
      ({ enabled, event }) => enabled && (event === 'classLeadChange' || event === 'battleStart'),
    ),
  );
  const closenessSec = useSceneValue((config) => config.battles.closenessSec);
  const leaders = useRef(freshClassLeaders());
  const battles = useRef(freshBattleStarts());
  useSessionReset(() => {
    leaders.current = freshClassLeaders();
    battles.current = freshBattleStarts();
  });
  const look = useEffectEvent(() => {
    const client = getOverlayHubClient();
    const session = client.lastPayload('session');
    const flag = client.lastPayload('liveData')?.flag ?? 'none';
    const cars = client.lastPayload('standings')?.cars ?? [];
    if (!session || !isRacing(session.sessionKind, session.racePhase) || isCautionFlag(flag)) return;
    const now = Date.now();
    if (stepClassLeaders(leaders.current, cars, now)) fire('classLeadChange');
    if (stepBattleStarts(battles.current, findBattleGroups(cars, closenessSec, 'race'), now)) {
      fire('battleStart');
    }
  });
  useEffect(() => (isWanted ? getOverlayHubClient().on('standings', () => look()) : undefined), [isWanted]);
}

/** A replay that is only passed through on the way to another one is none. */
const SETTLE_MS = 500;

function useReplayTriggers(fire: Fire): void {
  const edge = useRef(firstReplayEdge(true));
  const replay = useTopic('director', (director) => director.replay, equal);
  useSessionReset(() => {
    edge.current = firstReplayEdge(false);
  });
  const isForClip = useTopic('desk', ({ replayUse }) => replayUse?.for === 'clip') ?? false;
  const isQuiet = useRef(false);
  const state = replay?.state;
  const settle = useEffectEvent(() => {
    const step = replayEdgeStep(edge.current, {
      state,
      frame: replay?.frame,
      framesToLive: replay?.framesToLive,
    });
    edge.current = step.edge;
    if (!step.moment) return;
    // Who makes a clip shows nobody a replay, so neither its beginning nor its end is a moment of the show.
    const isStart = step.moment === 'replay';
    const wasQuiet = isQuiet.current;
    isQuiet.current = isStart && isForClip;
    if (!wasQuiet && !isQuiet.current) fire(isStart ? 'replayStart' : 'replayEnd');
  });
  useEffect(() => {
    if (!state) return;
    const timer = setTimeout(() => settle(), SETTLE_MS);
    return () => clearTimeout(timer);
  }, [state]);
}

function useCameraSwitchTriggers(): void {
  const rules = useSceneValue((config) => config.cameraTriggers);
  const { actions } = useSceneControls();
  // Without a camera the last one stays the one that is left.
  useChange(useCameraGroupName() ?? undefined, (entered, left) => {
    const change = cameraSwitch(rules, left, entered, isHeldByRace(Date.now()));
    if (change) actions.fireCameraSwitch(change);
  });
}

/** The window that has fired a sequence ends it in time, unless it was closed or loaded anew. */
const OVERDUE_MS = 2000;

function useOverdueSequences(): void {
  const { actions } = useSceneControls();
  const active = useTopic('session', ({ activeSequences }) => activeSequences, equal);
  useEffect(() => {
    const timers = (active ?? []).flatMap(({ id, endsAt }) => {
      if (endsAt === undefined) return [];
      const waitMs = endsAt + OVERDUE_MS - serviceNow();
      return [setTimeout(actions.endOverdueSequence, Math.max(0, waitMs), id)];
    });
    return () => {
      for (const timer of timers) clearTimeout(timer);
    };
  }, [active, actions]);
}

/**
 * Hears each new value with the one before; neither the first one nor a missing one is a change. `isGap`: nor is this one,
 * once another was there.
 */
function useChange<T>(
  value: T | null | undefined,
  hear: (now: T, before: T) => void,
  { ofSession = false, isGap = () => false }: { ofSession?: boolean; isGap?: (value: T) => boolean } = {},
): void {
  const last = useRef<T>(undefined);
  useSessionReset(() => {
    if (ofSession) last.current = undefined;
  });
  const see = useEffectEvent((now: T) => {
    const before = last.current;
    if (before !== undefined && isGap(now)) return;
    last.current = now;
    if (before !== undefined && !equal(before, now)) hear(now, before);
  });
  useEffect(() => {
    if (value !== null && value !== undefined) see(value);
  }, [value]);
}
