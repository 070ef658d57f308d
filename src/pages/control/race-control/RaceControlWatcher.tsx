import { useEffect, useEffectEvent } from 'react';
import type { SessionPayload, StandingsPayload } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { keepDeskPart, lastDeskPart } from '../../core/live/deskPart.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { askDirector } from '../../core/server/askDirector.ts';
import { type ActionRequest, type AutoRaceControlLogEntry, isLineUp, type RuledRace } from './actionLog.ts';
import { createRaceControlDesk, type DeskFrame } from './raceControlDesk.ts';

/** Rules on the race by itself, as far as the operator lets it. Shows nothing. */
export function RaceControlWatcher() {
  const settings = useSceneValue((config) => config.autoRaceControl);
  const readSettings = useEffectEvent(() => settings);
  useEffect(() => {
    const keeper = keepDeskPart<RuledRace, ActionRequest>('raceControl', (request) => desk.answer(request));
    const desk = createRaceControlDesk({
      keep(race) {
        keeper.publish(race);
        store(race);
      },
      recall: () => lastDeskPart('raceControl', getOverlayHubClient().lastPayload('desk')) ?? stored(),
      send,
      stop,
      now: serviceNow,
    });
    const client = getOverlayHubClient();
    // No order may follow from a flag that is only tried out on air. The session tells first when that is over.
    let isFlagTried = false;
    const leaves = [
      client.on('session', ({ flagOverride }) => {
        isFlagTried ||= flagOverride !== undefined;
      }),
      client.on('liveData', () => {
        isFlagTried = client.lastPayload('session')?.flagOverride !== undefined;
      }),
      // Only read, but nobody sends what nobody wants.
      client.on('director', () => {}),
      client.on('incidents', () => {}),
      client.on('standings', (standings, { sessionTime }) => {
        const frame = frameOf(standings, sessionTime);
        if (frame) desk.look({ ...frame, observeOnly: frame.observeOnly || isFlagTried }, readSettings());
      }),
    ];
    return () => {
      for (const leave of leaves) leave();
      keeper.close();
    };
  }, []);
  return null;
}

const storageKey = 'qor.raceControl.log';

/** For a start after the service has ended, too: it knows nothing of the race's rulings then. */
function store(race: RuledRace): void {
  try {
    localStorage.setItem(storageKey, JSON.stringify(race));
  } catch (error) {
    console.warn('[QOR] the log of race control could not be stored:', error);
  }
}

function stored(): RuledRace | null {
  try {
    const race: unknown = JSON.parse(localStorage.getItem(storageKey) ?? 'null');
    return isRecord(race) && Array.isArray(race.log) ? (race as unknown as RuledRace) : null;
  } catch {
    return null;
  }
}

function send(entry: AutoRaceControlLogEntry, once: string): ReturnType<typeof askDirector> {
  const { line, kind, penaltyReason: reason, carNumber: car, carIdx: ci } = entry;
  // What the record of penalties can't read in the line: a warning is only words there.
  const meant = isLineUp(entry) ? { penalty: 'none' } : kind === 'warn' && { penalty: 'warning', car, ci };
  return askDirector('chat-send', { line, reason, by: 'auto', from: 'auto', once, ...meant }, 'engine');
}

function stop({ line }: AutoRaceControlLogEntry, once: string): void {
  void askDirector('chat-send', { line, once, stop: 1 }, 'engine');
}

/** Null until everything is known. */
function frameOf({ cars }: StandingsPayload, sessionTime: number): DeskFrame | null {
  const client = getOverlayHubClient();
  const session = client.lastPayload('session');
  const live = client.lastPayload('liveData');
  const director = client.lastPayload('director');
  const incidents = client.lastPayload('incidents');
  // Incidents that come later than the cars would look like news, and be punished; so would those on which another window
  // has ruled.
  if (!session || !live || !director || !incidents || !client.lastPayload('desk')) return null;
  const key = sessionKey(session) ?? historySessionKey(session);
  return {
    ...pick(session),
    sessionTime,
    isRace: session.sessionKind === 'race',
    flag: live.flag,
    leaderLap: cars.find(({ position }) => position === 1)?.lap ?? 0,
    raceSec: session.raceControl?.raceTime?.elapsedSec ?? null,
    sessionId: key,
    incidents: incidents.rows.filter((row) => row.sessionKey === key),
    cars,
    cautionCount: live.cautionCount,
    observeOnly: director.replay.state !== 'live',
  };
}

const pick = (session: SessionPayload) => ({
  lapsRemaining: session.sessionLapsRemaining,
  lapsTotal: session.sessionLapsTotal,
  timeRemainingSec: session.sessionTimeRemainingSec,
  countdownBinding: session.countdownBinding,
  racePhase: session.racePhase,
  paceMode: session.paceMode,
  oneToGreen: session.oneToGreen,
  epoch: session.eventEpoch ?? 0,
  chatLines: session.chatLines,
  raceAdmin: session.raceAdmin,
});
