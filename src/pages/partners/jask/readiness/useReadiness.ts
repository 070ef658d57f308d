/*
 * Gathers the facts for `readinessRows` from the live topics, the scene and the state of the
 * cameras, and has the cameras looked at. The two jobs are kept apart: `useReadinessRows` only
 * reads what is known now and so starts no probe, while `useChecking` runs the probes as long as
 * it is mounted. What these find reaches the rows through `useCamProbes`, not through what
 * `useChecking` returns.
 */
import equal from 'fast-deep-equal';
import { useEffect, useMemo, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { stageLaps } from '#common/race/stages.ts';
import { lacksVideoRelay } from '../../../core/cameras/camViewLink.ts';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import '../../../core/texts/enums/enumTexts.ts';
import { programOutputs } from '../../../control/monitor/obsSources.ts';
import { useHealth } from '../../../control/shell/health/healthRecord.ts';
import { localCamWord, useLocalCamStatus } from '../../../core/cameras/localCams.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapsPerTank } from '../../../logic/tower/fuel.ts';
import { isEntryReport } from '../../../settings/championship/season/EntryCheck.tsx';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { useTowerLook } from '../useTowerLook.ts';
import { probeCams, useCamProbes } from './camProbes.ts';
import { type FormatFacts, type ReadinessRow, readinessRows } from './readinessRows.ts';
import { useStudioCams } from './useStudioCams.ts';

const CLOCK_MS = 5000;
/** Who only looks in again needn't wait for all cameras. */
const CHECK_HOLDS_MS = 60_000;

/** All checks, from what is known now: cameras are looked at by `useChecking` alone. */
export function useReadinessRows({ loaded, state }: LeagueSetups): readonly ReadinessRow[] {
  const t = useTranslate();
  const { lost: isLost } = useSocketState();
  const isUnsaved = useHealth(({ saveFailure }) => saveFailure !== null);
  // `sessionFacts` builds a new record on each call, so it is compared by content; by identity the
  // rows below would be built anew each time.
  const session = useTopic('session', sessionFacts, equal);
  const entries = useTopic('championship', ({ entryCheck }) => entryCheck, equal);
  const features = useSceneValue((config) => config.features);
  const partners = useSceneValue((config) => config.partners);
  const boardTakeover = useSceneValue((config) => config.boardTakeover);
  const onAirOverrides = useSceneValue((config) => config.onAirOverrides);
  const cams = useStudioCams();
  const probeOf = useCamProbes();
  const format = useFormatFacts();
  // What was said last: the service is asked only while the checks are in sight.
  const { status: usb } = useLocalCamStatus(false);
  // Each input has to keep its identity while nothing changes, or the memo is of no use. The kind
  // of session is translated here because `readinessRows` knows no language; an empty one stays
  // empty and is shown as `-`.
  return useMemo(
    () =>
      readinessRows({
        isLost,
        isUnsaved,
        session: session
          ? { ...session, kind: session.kind && t(`overlay.enum.sessionKind.${session.kind}`) }
          : null,
        config: { features, partners, boardTakeover, onAirOverrides },
        cams: cams.map((cam) =>
          cam.isUsb
            ? { ...cam, usb: localCamWord(usb, Number(cam.id), cam.link.local) }
            : { ...cam, probe: lacksVideoRelay(cam.link) ? 'noRelay' : probeOf(cam.link) },
        ),
        setup: loaded && { name: loaded.name, state },
        entries: isEntryReport(entries) ? entries : null,
        format,
      }),
    // biome-ignore format: a list
    [t, isLost, isUnsaved, session, entries, features, partners, boardTakeover, onAirOverrides, cams, probeOf, usb, loaded, state, format],
  );
}

function useFormatFacts(): FormatFacts {
  const { isPylon } = useTowerLook();
  const trackId = useTopic('session', (session) => session.trackId);
  const lapsTotal = useTopic('session', (session) => session.sessionLapsTotal) ?? null;
  const hasStages = useSceneValue(
    ({ ovalPylon }) => ovalPylon.stageMode !== 'manual' || stageLaps(ovalPylon, null, lapsTotal).length > 0,
  );
  const knowsTank = useSceneValue(({ strategy }) => lapsPerTank(strategy.fuel, trackId) !== null);
  // Fuel counts as known also where there is nothing to ask for: without the pylon, or while no
  // track is known.
  const hasFuel = knowsTank || !isPylon || !trackId;
  // The record is an input of the memo in `useReadinessRows`, so it must not be new on each
  // render.
  return useMemo(() => ({ hasStages, hasFuel }), [hasStages, hasFuel]);
}

function sessionFacts(session: SessionPayload) {
  const { health, source, trackName, sessionKind, obsSources } = session;
  const kind = sessionKind === 'unknown' ? '' : sessionKind;
  const program = programOutputs(session);
  return { health: health?.status, source, trackName, kind, program, overlays: obsSources?.overlays ?? [] };
}

/** Looks at the cameras while the caller is in sight, and once more when it is asked to. */
export function useChecking() {
  const cams = useStudioCams();
  const [checkedAt, setCheckedAt] = useState(Date.now);
  /** A new record for each time that the operator asks. */
  const [request, setRequest] = useState<{ readonly maxAgeMs: number }>({ maxAgeMs: CHECK_HOLDS_MS });
  const [isProbing, setProbing] = useState(false);

  // The answer isn't used here: the call only has the service asked while there is a USB camera,
  // and `useReadinessRows` reads what it said.
  useLocalCamStatus(cams.some(({ isUsb }) => isUsb));
  // This moves only `checkedAt`; it starts no probe.
  useEffect(() => {
    const clock = setInterval(() => setCheckedAt(Date.now()), CLOCK_MS);
    return () => clearInterval(clock);
  }, []);

  // As a text it stays the same while only names change.
  const streams = JSON.stringify(cams.filter(({ isUsb }) => !isUsb).map(({ link }) => link));
  // Runs again when a link changes or the operator asks. The cleanup aborts the run before, and an
  // aborted run must not touch `isProbing`: by then the next one has set it for itself, or the
  // caller is gone.
  useEffect(() => {
    const links: CamLink[] = JSON.parse(streams);
    const leaving = new AbortController();
    const { signal } = leaving;
    setProbing(links.length > 0);
    void probeCams(links, request.maxAgeMs, signal).then(() => !signal.aborted && setProbing(false));
    return () => leaving.abort();
  }, [streams, request]);

  return {
    checkedAt,
    isProbing,
    // An age of 0 in place of 60 seconds means that earlier results aren't to be reused. The
    // record is new on a second request too, so the effect runs again.
    recheck() {
      setCheckedAt(Date.now());
      setRequest({ maxAgeMs: 0 });
    },
  };
}
