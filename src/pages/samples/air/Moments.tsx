/*
 * Draws timing graphics in boxes of a fixed size: pop-ups for recent events, hot lap cards and the
 * strips along the foot. Each one sits in a Place, which provides the key of its overlay, forces
 * that overlay and lays the case's settings over the surrounding scene config. The graphics read
 * the topics themselves; only MomentOfData picks a car and hands it to its card.
 */
import { type ReactNode, use } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { ForcedOverlay } from '../../core/frame/ForcedOverlay.tsx';
import { OverlayKeyContext } from '../../core/frame/OverlayKeyContext.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { DraftPacks } from '../../overlays/timing/draftPacks/DraftPacks.tsx';
import { HorizontalLeaderboard } from '../../overlays/timing/horizontal/HorizontalLeaderboard.tsx';
import { HotLapCards } from '../../overlays/timing/hotLap/HotLapCards.tsx';
import { LapsLed } from '../../overlays/timing/lapsLed/LapsLed.tsx';
import { FastestLap } from '../../overlays/timing/popups/FastestLap.tsx';
import { FastestSector } from '../../overlays/timing/popups/FastestSector.tsx';
import { MomentCard } from '../../overlays/timing/popups/MomentCard.tsx';

/** What has just happened, and the list of the fastest laps. */
export function Moments() {
  // 'fastest-lap' is used three times: the plain pop-up, a card filled from the standings, and the
  // pop-up in 'board' mode, which gets a box of 230 instead of 112.
  return (
    <>
      <Place overlay="fastest-lap" height={112}>
        <FastestLap />
      </Place>
      <Place overlay="fastest-sector" height={112}>
        <FastestSector />
      </Place>
      <Place overlay="fastest-lap" height={112}>
        <MomentOfData />
      </Place>
      <Place
        overlay="fastest-lap"
        height={230}
        settings={{ fastestLaps: { mode: 'board', showTrack: true } }}
      >
        <FastestLap />
      </Place>
      <Place overlay="laps-led" height={120}>
        <LapsLed />
      </Place>
    </>
  );
}

/** The ones above always tell of the same driver. */
function MomentOfData() {
  // Takes the second car in the standings, which is undefined when there are fewer than two.
  const car = useTopic('standings', ({ cars }) => cars[1]);
  // The card needs a number for timeSec, so a car without a best lap gets 0. Without a car the
  // card is null.
  const card = car ? { ...car, timeSec: car.bestLapTimeSec ?? 0 } : null;
  return <MomentCard overlayKey="fastest-lap" cardKey="" title="Fastest lap" card={card} />;
}

export function HotLaps() {
  return (
    <Place overlay="hot-lap-cards" width={1824} height={250}>
      <HotLapCards />
    </Place>
  );
}

/** Along the foot of the picture. */
export function Strips() {
  // The leaderboard comes twice, first with the settings of the surrounding config and then with
  // tenCells.
  return (
    <>
      <Place overlay="horizontal-leaderboard" width={1824} height={130}>
        <HorizontalLeaderboard />
      </Place>
      <Place overlay="horizontal-leaderboard" width={1824} height={130} settings={tenCells}>
        <HorizontalLeaderboard />
      </Place>
      <Place
        overlay="draft-packs"
        width={1824}
        height={250}
        settings={{ draftPacks: { showOnAllTracks: true, minPackSize: 1, closenessSec: 0.4 } }}
      >
        <DraftPacks />
      </Place>
    </>
  );
}

/**
 * May stand below Strips, since that reads it only when it renders, after the whole module has
 * run.
 */
const tenCells: Settings = { horizontalLeaderboard: { topCount: 10, bottomCount: 8, metric: 'gap' } };

/**
 * Only these three sections can be changed by a case. Each must also be merged by hand in Place,
 * or its settings would be accepted by the types and then have no effect.
 */
type Settings = {
  readonly [K in 'fastestLaps' | 'draftPacks' | 'horizontalLeaderboard']?: Partial<SceneConfig[K]>;
};

interface PlaceProps {
  /**
   * Must be the key of the overlay that is drawn inside, as it is both provided as context and
   * forced.
   */
  overlay: OverlayKey;
  height: number;
  width?: number;
  settings?: Settings;
  children: ReactNode;
}

/** Holds a graphic that looks for its place on the whole picture. */
function Place({ overlay, height, width = 640, settings = {}, children }: PlaceProps) {
  // Takes the nearest override, so the language picked for the page stays in force inside the box.
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  // Each section is merged one level deep. A section that the case leaves out is undefined, and
  // spreading undefined adds nothing, so the surrounding values remain.
  const shown = {
    ...config,
    fastestLaps: { ...config.fastestLaps, ...settings.fastestLaps },
    draftPacks: { ...config.draftPacks, ...settings.draftPacks },
    horizontalLeaderboard: { ...config.horizontalLeaderboard, ...settings.horizontalLeaderboard },
  };
  return (
    <SceneConfigOverrideContext value={shown}>
      <OverlayKeyContext value={overlay}>
        <ForcedOverlay overlayKey={overlay}>
          <div className="kit-place" style={{ width, height }}>
            {children}
          </div>
        </ForcedOverlay>
      </OverlayKeyContext>
    </SceneConfigOverrideContext>
  );
}
