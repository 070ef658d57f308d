/*
 * Draws the boards for a run of pit stops from a fixed cycle and a log derived from it. PitStops
 * puts both into a demo session and provides it as live data. Foot then draws the wide board with
 * different settings, under the 'stayed-out' key and forced, while Dock holds the two narrow
 * boards, which get neither the key nor the force.
 */
import { type ReactNode, use } from 'react';
import type { PitCycleView, PitLogEntry } from '#common/domain/live/raceRecords.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StayedOut as Settings } from '#common/domain/scene/stayedOut.ts';
import { ForcedOverlayContext } from '../../core/frame/ForcedOverlay.tsx';
import { OverlayKeyContext } from '../../core/frame/OverlayKeyContext.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { StayedOut } from '../../overlays/graphics/flags/StayedOut.tsx';
import { PitStopsDocked, StayedOutDocked } from '../../overlays/graphics/flags/StayedOutDocked.tsx';

/**
 * The lists must agree: stopped and stayedOut share no car and together make up eligible, here 5
 * and 3 of 8. The numbers are carIdx values, so those cars should be in the standings in use.
 */
const pitCycle: PitCycleView = {
  seq: 2,
  state: 'closed',
  openedAtLap: 20,
  closedAtLap: 24,
  eligible: [0, 1, 2, 3, 4, 5, 6, 7],
  stopped: [0, 1, 2, 3, 4],
  stayedOut: [5, 6, 7],
  thresholdPct: 40,
  manual: false,
  openedUnderCaution: false,
};

/**
 * One entry for each stopped car, so the log follows when the list above changes.
 */
const pitLog = pitCycle.stopped.map((carIdx): PitLogEntry => {
  // Gives every car another time: carIdx 0 gets 31.2 s in the lane and 11.4 s in the box, carIdx 4
  // gets 34.0 s and 14.2 s.
  const laneSec = 31.2 + 0.7 * carIdx;
  return {
    carIdx,
    custId: carIdx,
    carNumber: String(carIdx),
    entryLap: 21,
    exitLap: 21,
    laneSec,
    boxSec: laneSec - 19.8,
    green: true,
    cycleSeq: 1,
  };
});

/** The boards of a run of pit stops: over the foot of the picture, and as narrow as the dock of a tower. */
export function PitStops() {
  // Other topics come from the chosen data, or from the demo payload if there are none.
  const data = use(LiveDataOverrideContext) ?? demoTopicPayload;
  // Replaces the session of the chosen data as a whole, so the pit stops show whichever data kind
  // is picked.
  const session = { ...demoTopicPayload.session, pitCycle, pitLog };
  return (
    <LiveDataOverrideContext value={{ ...data, session }}>
      <OverlayKeyContext value="stayed-out">
        <ForcedOverlayContext value="stayed-out">
          <Foot settings={{ content: 'names' }} />
          <Foot settings={{ content: 'stops' }} />
          <Foot settings={{ content: 'stops', maxRows: 20, stopsMetric: 'laneTime' }} />
        </ForcedOverlayContext>
      </OverlayKeyContext>
      <div style={{ display: 'flex', gap: 24 }}>
        <Dock>
          <StayedOutDocked />
        </Dock>
        <Dock>
          <PitStopsDocked />
        </Dock>
      </div>
    </LiveDataOverrideContext>
  );
}

function Foot({ settings }: { settings: Partial<Settings> }) {
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  // stayedOut starts from the defaults and not from the surrounding config, so each board differs
  // from them only by its own settings. The relative box is what absolutely placed content inside
  // is measured against.
  return (
    <SceneConfigOverrideContext
      value={{ ...config, stayedOut: { ...defaultSceneConfig.stayedOut, ...settings } }}
    >
      <div style={{ position: 'relative', width: 1000, height: 210 }}>
        <StayedOut />
      </div>
    </SceneConfigOverrideContext>
  );
}

function Dock({ children }: { children: ReactNode }) {
  return (
    <div className="air-card" style={{ width: 300 }}>
      {children}
    </div>
  );
}
