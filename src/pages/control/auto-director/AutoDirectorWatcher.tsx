/*
 * Keeps one desk of the automatic director running as long as the component is mounted. Messages
 * from the hub set the pace: each standings frame and each new incident puts the last payloads
 * together into a view and hands it to the desk with the current settings and cameras. Requests
 * from other windows reach the desk through the keeper, which also publishes its state. Cuts by
 * hand make the desk stand back, and a new session clears it.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { IncidentMarker, IncidentRow } from '#common/race/incidents/raceLists.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { keepDeskPart } from '../../core/live/deskPart.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { onManualCamera, sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { fastestLapTracker } from '../../logic/race/fastestLapTracker.ts';
import { fastestSectorTracker } from '../../logic/race/fastestSectorTracker.ts';
import { useFinalLapCue } from '../../logic/race/finalLapCue.ts';
import type { DirectorRequest, DirectorState } from '../automation/directorPause.ts';
import { type AutoDirectorDesk, createAutoDirectorDesk, type DeskView } from './autoDirectorDesk.ts';

/** The clock of the automatic director. Shows nothing. */
export function AutoDirectorWatcher() {
  useAutoDirectorRuntime();
  return null;
}

function useAutoDirectorRuntime(): void {
  const settings = useSceneValue((config) => config.autoDirector);
  const cameras = useCameraGroups();
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  // No cue at all counts the same as the cue 'none'.
  const finalLap = (useFinalLapCue(flag) ?? 'none') !== 'none';
  // Null until the effect below has made the desk. It is held in state so that the reset of a
  // session, which is set up outside the effect, can reach it.
  const [desk, setDesk] = useState<AutoDirectorDesk | null>(null);
  // An effect event sees the newest settings, cameras and final lap without being a dependency. As
  // dependencies they would close the desk and make a new one at each change of a setting, losing
  // its pause and its memory of past cuts. The desk comes in as an argument because the state may
  // still be null here.
  const look = useEffectEvent((to: AutoDirectorDesk) => {
    const view = readView(finalLap);
    if (view) to.look({ view, settings, cameras });
  });
  useSessionReset(() => desk?.reset());
  useEffect(() => {
    const client = getOverlayHubClient();
    // Keeper and desk need each other: the desk publishes through the keeper, and the keeper
    // passes requests to the desk. The callback therefore names a constant that is set only below,
    // and may run only after that.
    const keeper = keepDeskPart<DirectorState, DirectorRequest>('autoDirector', (request) =>
      running.answer(request),
    );
    const running = createAutoDirectorDesk({
      send: sendDirectorCommand,
      publish: keeper.publish,
      now: serviceNow,
    });
    setDesk(running);
    let newestIncident: number | undefined;
    const stops = [
      // Only read, but nobody sends what nobody wants.
      client.on('session', () => {}),
      client.on('liveData', () => {}),
      client.on('director', () => {}),
      // Its frames keep the time: the browser slows down the timers of a window that is covered by others.
      client.on('standings', () => look(running)),
      client.on('incidents', ({ rows }) => {
        // The first row is taken for the newest. A new id there makes the desk look at once and
        // not wait for the next standings. A list that is empty from the start changes nothing, as
        // both sides are undefined.
        const newest = rows[0]?.id;
        if (newest !== newestIncident) look(running);
        newestIncident = newest;
      }),
      onManualCamera(() => running.makeRoom()),
    ];
    // Subscriptions end first, so no message can make the desk publish through a closed keeper.
    return () => {
      for (const stop of stops) stop();
      keeper.close();
    };
  }, []);
}

/** Null until everything is known. */
function readView(finalLap: boolean): DeskView | null {
  const client = getOverlayHubClient();
  const session = client.lastPayload('session');
  const standings = client.lastPayload('standings');
  const live = client.lastPayload('liveData');
  const director = client.lastPayload('director');
  const incidents = client.lastPayload('incidents');
  // Each of the five topics must have arrived once. Until then the desk is not asked to look, so
  // it neither cuts nor tells anything.
  if (!session || !standings || !live || !director || !incidents) return null;
  // The same key picks the incidents below, so those of another session in the list cannot draw
  // the camera.
  const key = sessionKey(session) ?? historySessionKey(session);
  // Every replay state other than 'live' counts as a replay, and the white flag alone is enough
  // for the final lap, even without the cue.
  return {
    standings: standings.cars,
    focusedCarIdx: director.focusedCarIdx,
    inReplay: director.replay.state !== 'live',
    externalOverrideUntil: director.externalOverrideUntil,
    sessionKind: session.sessionKind,
    flag: live.flag,
    startLight: live.startLight !== 'none',
    oneToGreen: session.oneToGreen,
    radioTransmitCarIdx: live.radioTransmitCarIdx,
    lapsRemaining: session.sessionLapsRemaining,
    timeRemainingSec: session.sessionTimeRemainingSec,
    finalLap: live.flag === 'white' || finalLap,
    incidents: incidents.rows.filter(isIncidentOf(key)),
    fastestLaps: fastestLapTracker.getEvents(),
    fastestSectors: fastestSectorTracker.getEvents(),
  };
}

/** The list also marks cautions and the ends of sessions. */
const isIncidentOf =
  (key: string) =>
  (row: IncidentRow): row is Exclude<IncidentRow, IncidentMarker> =>
    row.sessionKey === key && row.kind !== 'caution' && row.kind !== 'checkered';
