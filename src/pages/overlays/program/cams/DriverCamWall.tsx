/*
 * Lays out several drivers' cameras as tiles, in a panel or full screen. Settings, standings,
 * focus and online flags rank the drivers; the first become tiles on air, and a few more are
 * connected unseen. Each tile tells whether its camera has a picture, and these flags feed back
 * into the next choice through the search state. Places are computed for the visible tiles only
 * and reached by CSS transforms, so the elements themselves can stay in order of driver id.
 */
import { type CSSProperties, use, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import {
  driverCamWallConfig,
  type DriverCamWall as WallSettings,
} from '#common/domain/scene/cameras/camWall.ts';
import type { Rect } from '#common/lib/rects.ts';
import { isCamUsable } from '../../../core/cameras/crewCams.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSettled } from '../../../core/timers/useSettled.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { CamFallback } from './CamFallback.tsx';
import { autoCamPicks, battleNext, type CamPick, type PickContext } from './camPicks.ts';
import { type CamSearch, shareTiles, useCamSearch, useSearchSteps } from './camSearch.ts';
import { DriverCam } from './DriverCam.tsx';
import { Strap } from './Strap.tsx';
import { useLiveOutput } from './useLiveOutput.ts';
import { useStoryCars } from './useStoryCars.ts';
import { type TilePlace, WALL_PANEL_BOX, WALL_TAKEOVER_INSET, wallGround, wallPlaces } from './wallLayout.ts';
import { useRecentlyShown, useWarmCams } from './warmCams.ts';
import './cams.css';

export const DRIVER_CAM_WALL_KEY = 'driver-cam-wall';

/** Further picks that are kept ready. */
const WALL_WARM_NEXT = 2;
/** The relay counts quality downwards; "high" takes what comes. */
const WALL_QUALITY_CAP = { low: 2, medium: 1, high: undefined } as const;
const STRAP_HEIGHT = 40;
/**
 * The inset is taken off on both sides, hence twice.
 */
const FULL_BOX = { w: 1920 - 2 * WALL_TAKEOVER_INSET, h: 1080 - 2 * WALL_TAKEOVER_INSET };
const SETTLE_MS = 250;
/**
 * Stands in for held tiles and for those that never had a place; they aren't marked as placed.
 */
const unseenPlace: TilePlace = { x: 0, y: 0, w: 320 };

/** Several drivers' cameras at once, in a panel or over the whole picture. */
export function DriverCamWall() {
  const settings = useSceneValue(driverCamWallConfig);
  const isForced = useForcedShow();
  const isLiveOutput = useLiveOutput();
  const nameOf = useOverlayName(DRIVER_CAM_WALL_KEY);
  const { search, tell, setSearch } = useCamSearch();
  const { onAir, warm, focusedCarIdx, hasPicture } = useWallPicks(settings, isLiveOutput, search);
  // Sorted, so the list changes only when a camera joins or leaves, not when the picks change
  // rank.
  useSearchSteps(
    [...onAir.map(({ custId }) => custId), ...warm].sort((a, b) => a - b),
    setSearch,
  );

  const { layout, fullScreen, offline, showStraps, strapScale, quality } = settings;
  // Under 'hide', picks without a picture drop out of the layout, yet they stay in onAir and so
  // stay mounted; otherwise their camera could not come online and earn a place.
  const visible = wallOrder(
    offline === 'hide' ? onAir.filter(({ custId }) => isForced || hasPicture(custId)) : onAir,
    layout === 'hero',
    focusedCarIdx,
  );
  const isShown = visible.length > 0;
  useReportShowing(DRIVER_CAM_WALL_KEY, fullScreen && isShown);
  useCoverReport(DRIVER_CAM_WALL_KEY, use(FrameRootContext), !fullScreen && isShown);

  const area = fullScreen ? FULL_BOX : WALL_PANEL_BOX;
  // At a scale of 1.25 the strap is 40 × 1.25 = 50 px high; 0 keeps no room for straps.
  const strap = showStraps ? Math.round(STRAP_HEIGHT * strapScale) : 0;
  const places = wallPlaces(layout, visible.length, area, strap);
  const ground = fullScreen ? null : wallGround(places, strap);
  // The places run parallel to the visible tiles, so the index joins a driver to his place.
  const placeOf = useLastPlaces(
    onAir.map(({ custId }) => custId),
    new Map(visible.flatMap(({ custId }, index) => (places[index] ? [[custId, places[index]]] : []))),
  );

  // A tile that has just come stands at its place at once; later it moves.
  const settled = useSettled(visible.map(({ custId }) => custId).join(), SETTLE_MS).split(',');

  // Has to come after the last hook. Warm cameras alone are enough to keep the wall mounted,
  // hidden and held.
  if (onAir.length === 0 && !isForced && warm.length === 0) return null;
  // One list sorted by id: a warm camera that goes on air keeps its key and its order among the
  // siblings, so it isn't mounted anew.
  const tiles: readonly (CamPick & { held?: true })[] = [
    ...onAir,
    ...warm.map((custId) => ({ custId, held: true as const })),
  ].sort((a, b) => a.custId - b.custId);
  const cap = WALL_QUALITY_CAP[quality];
  return (
    <div
      className={fullScreen ? 'dcw-tko' : 'dcw-wrap'}
      data-hidden={isShown || isForced ? undefined : 'true'}
      {...(!isShown && !isForced && { [EMPTY_ATTRIBUTE]: '' })}
      data-held={onAir.length > 0 ? undefined : 'true'}
    >
      {ground && (
        <div
          className="air-card dcw-ground"
          style={{ left: ground.x, top: ground.y, width: ground.w, height: ground.h }}
        />
      )}
      <div
        className="dcw"
        data-layout={layout}
        data-placeholder={onAir.length === 0 && isForced ? 'true' : undefined}
        style={
          {
            width: area.w,
            height: area.h,
            clipPath: ground ? groundShape(ground, area) : undefined,
            '--dcw-strap-scale': strapScale,
          } as CSSProperties
        }
      >
        {onAir.length === 0 && isForced && (
          <div className="dcw-tile" data-placed="true" style={tileStyle(wallPlaces('grid', 1, area, 0)[0])}>
            <DriverCamFrame custId={null} />
          </div>
        )}
        {tiles.map(({ custId, car, held = false }) => {
          // Hidden and held differ: hidden is a pick on air that has no visible place, held is a
          // spare one that is only kept connected. Either way the tile is marked neither placed
          // nor settled.
          const isVisible = visible.some((pick) => pick.custId === custId);
          const place = placeOf(custId);
          const isOnAir = settings.highlightOnAir && car !== undefined && car.carIdx === focusedCarIdx;
          return (
            <div
              key={custId}
              className="dcw-tile"
              data-online={search.online.has(custId)}
              data-held={held ? 'true' : undefined}
              data-hidden={held || isVisible ? undefined : 'true'}
              data-placed={!held && isVisible && place ? 'true' : undefined}
              data-settled={!held && isVisible && settled.includes(String(custId)) ? 'true' : undefined}
              data-onair={!held && isOnAir ? 'true' : undefined}
              style={tileStyle(held ? undefined : place)}
            >
              <DriverCam
                custId={custId}
                held={held}
                {...(cap !== undefined && { qualityCap: cap })}
                fallback={
                  !held && (offline === 'photo' || offline === 'car') ? (
                    <CamFallback mode={offline} custId={custId} car={car} />
                  ) : undefined
                }
                onOnlineChange={(isOnline) => tell(custId, isOnline)}
              />
              {!held && showStraps && car && (
                <Strap
                  className="dcw"
                  car={car}
                  name={nameOf(car)}
                  showPosition
                  showNumber
                  showTeam={false}
                  width={place?.w ?? unseenPlace.w}
                  height={strap}
                />
              )}
            </div>
          );
        })}
      </div>
    </div>
  );
}

/** Pictures end where the corners of their ground do. */
function groundShape({ x, y, w, h }: Rect, area: Pick<Rect, 'w' | 'h'>): string {
  // CSS inset counts from the edges, in the order top, right, bottom, left. A ground at x 20, y 10
  // of 600 × 400 in an area of 640 × 420 gives 10, 20, 10 and 20 px.
  return `inset(${y}px ${area.w - x - w}px ${area.h - y - h}px ${x}px round var(--card-r))`;
}

function tileStyle({ x, y, w }: TilePlace = unseenPlace): CSSProperties {
  return { width: w, transform: `translate(${x}px, ${y}px)` };
}

/** The followed car takes the large place. */
export function wallOrder(
  tiles: readonly CamPick[],
  isHero: boolean,
  focusedCarIdx: number | null,
): readonly CamPick[] {
  // With tiles A, B, C and the focus on C, the hero wall gets C, A, B: the others keep their
  // order. Without a hero layout, a focus or a matching tile, the list comes back as it is.
  const focused = isHero && focusedCarIdx !== null && tiles.find(({ car }) => car?.carIdx === focusedCarIdx);
  return focused ? [focused, ...tiles.filter((tile) => tile !== focused)] : tiles;
}

const noCars: readonly StandingsCar[] = [];

function useWallPicks(settings: WallSettings, isLiveOutput: boolean, { online, tried }: CamSearch) {
  const { fill, count, custIds, layout, offline, highlightOnAir } = settings;
  const driverCams = useSceneValue((config) => config.driverCams);
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // Three settings need the focus: battle picks, the highlight and the hero place. Otherwise the
  // wall has no use for the director's cuts.
  const readsFocus = fill === 'battle' || highlightOnAir || layout === 'hero';
  const focusedCarIdx =
    useTopic('director', (director) => director.focusedCarIdx, Object.is, readsFocus) ?? null;
  const stories = useStoryCars(fill, cars);

  const hasCam = (custId: number) => isCamUsable(driverCams?.[custId]);
  const isLocal = (custId: number) => driverCams?.[custId]?.source === 'local';
  const context: PickContext = { cars, focusedCarIdx, hasCam, stories };
  // The two-up layout shows two, whatever the count says.
  const shownCount = layout === 'twoUp' ? 2 : count;
  const onlyWithCam = offline === 'hide';
  // Asks for as many as there can be, 44 with 40 cars and 4 listed ids, because the cut to the
  // shown count comes later and the rest serves as reserve.
  const picks = autoCamPicks({ fill, count: cars.length + custIds.length, custIds, onlyWithCam }, context);
  // Cameras of this machine stay closed in previews.
  const hasPicture = (custId: number) => online.has(custId) || (!isLiveOutput && isLocal(custId));
  const withPicture = new Set(picks.map(({ custId }) => custId).filter(hasPicture));
  // Where a picture matters, the tiles are shared out by what is online and what has been tried.
  // Otherwise rank alone decides: of 10 picks for 4 tiles, the first 4 are on air and the other 6
  // come next.
  const { onAir, next } =
    onlyWithCam || fill === 'live'
      ? shareTiles(picks, { online: withPicture, tried }, { count: shownCount, isHidden: onlyWithCam })
      : { onAir: picks.slice(0, shownCount), next: picks.slice(shownCount) };
  const shown = isLiveOutput ? onAir.map(({ custId }) => custId) : [];
  // Local cameras are filtered out before the cut, so they don't use up one of the two spare
  // places.
  const warm = useWarmCams({
    active: isLiveOutput,
    priority: useRecentlyShown(shown.filter((custId) => online.has(custId))),
    candidates: (fill === 'battle' ? battleNext(shownCount, onlyWithCam, context) : next)
      .map(({ custId }) => custId)
      .filter((custId) => !isLocal(custId))
      .slice(0, WALL_WARM_NEXT),
    excluded: shown,
    // A page may open only a few cameras of its machine: those are for the tiles that are seen.
    hasCam: (custId) => hasCam(custId) && !isLocal(custId),
  });
  return { onAir, warm, focusedCarIdx, hasPicture };
}

/** A tile whose camera has gone keeps its last place, unseen, as long as it is among the picks. */
function useLastPlaces(ids: readonly number[], places: ReadonlyMap<number, TilePlace>) {
  const [last, setLast] = useState<ReadonlyMap<number, TilePlace>>(new Map());
  const next = new Map(
    ids.flatMap((id) => {
      // A pick that has lost its visible place falls back on its last one; a driver who is no
      // longer among the ids gets no entry and is forgotten.
      const place = places.get(id) ?? last.get(id);
      return place ? [[id, place] as const] : [];
    }),
  );
  // The map is new in each render, so its contents are compared: by identity it would differ every
  // time, and setting state while rendering would never come to rest.
  const isSame =
    next.size === last.size &&
    [...next].every(([id, { x, y, w }]) => {
      const before = last.get(id);
      return before?.x === x && before.y === y && before.w === w;
    });
  if (!isSame) setLast(next);
  return (id: number) => next.get(id);
}
