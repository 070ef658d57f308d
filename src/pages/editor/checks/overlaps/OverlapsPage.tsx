/*
 * Draws pictures of overlays on request and lets a tool outside React measure them through
 * `globalThis.overlaps`. `draw` puts a request into state, and the page renders one `Picture` for
 * each entry, with every built-in overlay in a scene and race made for it. The other functions
 * read the DOM afresh at each call, by the class names and data attributes of the frames. So a
 * caller waits for `isReady`, draws, waits until `state` settles, and only then asks for `shown`,
 * `grounds` or `only`.
 */
import { use, useEffect, useMemo, useRef, useState } from 'react';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { isDrawn } from '../../../core/frame/overlayContent.ts';
import { type Letters, lettersIn, paintedIn } from '../../../core/frame/painted.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { ShowingOverlaysProvider } from '../../../core/frame/ShowingOverlaysProvider.tsx';
import { FrameCueContext, idleCue, type OverlayCueState } from '../../../core/frame/useOverlayCue.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { isFetchingPages, lazyPage } from '../../../core/page/lazyPage.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { OnlyShown } from '../../../overlays/OnlyShown.tsx';
import { overlayTable } from '../../../overlays/overlayTable.ts';
import { raceForOverlay } from '../../preview/race/overlayMoments.ts';
import { sceneForOverlay } from '../../preview/race/overlayScenes.ts';
import { raceForPurpose } from '../../preview/race/purposeRace.ts';
import { findSituation } from '../../preview/race/situations.ts';
import { raceTopics } from '../../preview/race/usePreviewRace.ts';
import { ThemeScope } from '../../preview/ThemeScope.tsx';
import { useLiveSnapshot } from '../../values/liveSnapshot.ts';
import { type Field, hardField, hardRace } from '../combinations/hardRace.ts';
import { ReadyGraphic } from './ReadyGraphic.tsx';
import './overlaps.css';

/** Overlays that are on air together. */
export interface AirPicture {
  /** From below: built-in ones, and "custom:" with the id of a ready graphic. */
  readonly overlays: readonly string[];
  /**
   * Merged into the scene of each built-in overlay in the picture; ready graphics don't get it.
   */
  readonly settings: ScenePatch;
}

/**
 * `draw` returns before anything is rendered. What is read right after it still belongs to the
 * pictures before.
 */
export interface Overlaps {
  /** Whether the race is there. */
  readonly isReady: () => boolean;
  /**
   * All at the same place, each with its own rules of who gives way to whom. `situation`: of the race, as previews have them;
   * `field`: who drives, those with the hardest names without it.
   */
  readonly draw: (
    theme: ThemeState,
    pictures: readonly AirPicture[],
    situation: string,
    field?: Field,
  ) => void;
  /** Stays the same while nothing moves; null while code is on its way. */
  readonly state: () => string | null;
  /** Of each picture the overlays that give way to none. */
  readonly shown: () => readonly (readonly string[])[];
  /** Where each picture is painted, roughly. */
  readonly grounds: () => readonly (readonly Rect[])[];
  /** Leaves nothing to be seen but one overlay, or one picture. Answers what is written in it. */
  readonly only: (picture: number, overlay?: string) => readonly Letters[];
}

declare global {
  // Undefined while the page isn't mounted, so callers have to wait for it.
  var overlaps: Overlaps | undefined;
}

/**
 * One request to draw. `id` goes up with each, so asking for the same pictures twice still mounts
 * them anew.
 */
interface Drawn {
  readonly id: number;
  readonly theme: ThemeState;
  readonly pictures: readonly AirPicture[];
  readonly situation: string;
  readonly field: Field | undefined;
}

/** For the tool that looks for graphics which lie over each other: it has them drawn as the program page does. */
export function OverlapsPage() {
  const live = useLiveSnapshot(raceTopics);
  // Holds the newest race without being a dependency: the functions below and the next drawing
  // read it when they need it.
  const latest = useRef(live);
  const [drawn, setDrawn] = useState<Drawn>();
  useEffect(() => {
    latest.current = live;
  }, [live]);
  // Registered once. That works because nothing in it closes over changing values: the race comes
  // from the ref and the last request from the updater of `setDrawn`.
  useEffect(() => {
    globalThis.overlaps = {
      isReady: () => !isDemoStandings(latest.current.standings?.cars ?? []),
      draw: (theme, pictures, situation, field) =>
        setDrawn((last) => ({ id: (last?.id ?? 0) + 1, theme, pictures, situation, field })),
      state: stateOfPage,
      shown: () => pictures().map(shownIn),
      grounds: () =>
        pictures().map((picture) => framesIn(picture).flatMap((frame) => paintedIn(frame, stage, isDrawn))),
      only: showOnly,
    };
    return () => {
      globalThis.overlaps = undefined;
    };
  }, []);
  // The race that runs on must not draw them anew.
  return useMemo(() => {
    // Only a new request gets past this memo. The race is taken from the ref at that moment and
    // then stands still; with `live` as a dependency every update would move the frames, and
    // `state` might not settle.
    if (!drawn) return null;
    const { id, theme, pictures, situation, field } = drawn;
    // Without a field the id of the request picks it, so the first request uses `hardField(1)` and
    // the second `hardField(2)`.
    const usual = hardRace(latest.current, field ?? hardField(id));
    const race =
      situation === 'qualifying'
        ? raceForPurpose(usual, 'qualifying')
        : findSituation(situation).apply(usual, 0);
    // The key throws away the whole tree of the last request, so no overlay carries its state over
    // into the next one.
    return (
      <LiveDataOverrideContext value={race}>
        <ThemeScope key={id} theme={theme}>
          <OnlyShown>
            {pictures.map((picture, index) => (
              <Picture key={index} {...picture} />
            ))}
          </OnlyShown>
        </ThemeScope>
      </LiveDataOverrideContext>
    );
  }, [drawn]);
}

/**
 * The providers stand inside each picture, so pictures drawn at the same time share neither covers
 * nor the list of showing overlays. The key decides who draws: built-in keys go to `OnAir`, all
 * others to `ReadyGraphic`.
 */
function Picture({ overlays, settings }: AirPicture) {
  return (
    <div className="olp-picture">
      <CoverProvider>
        <ShowingOverlaysProvider>
          {overlays.map((key) =>
            isOverlayKey(key) ? (
              <OnAir key={key} overlayKey={key} overlays={overlays} settings={settings} />
            ) : (
              <ReadyGraphic key={key} overlayKey={key} />
            ),
          )}
        </ShowingOverlaysProvider>
      </CoverProvider>
    </div>
  );
}

/**
 * For overlays that wait for a cue: without it they would get `idleCue` like the rest.
 */
const calledUp: OverlayCueState = { on: true, held: true, shot: 0 };

/** As the program page has it, at its moment. */
function OnAir({ overlayKey, overlays, settings }: AirPicture & { overlayKey: OverlayKey }) {
  const race = use(LiveDataOverrideContext);
  const themeId = useSessionThemeId();
  const around = useSceneValue((config) => config);
  // The order of merging matters: first the scene that suits the overlay, then the settings of the
  // picture, and last what must hold in any case. `features` names all overlays of the picture,
  // not just this one, so each of them finds its neighbours switched on as well.
  const config = useMemo(() => {
    const filled = race ? sceneForOverlay(overlayKey, around, race, themeId) : around;
    return mergeSceneConfig(mergeSceneConfig(filled, settings), {
      features: Object.fromEntries(overlays.map((key) => [key, true])),
      // Whatever camera the race has just now.
      cameraRules: { [overlayKey]: { mode: 'off', match: [] } },
    });
  }, [overlayKey, overlays, settings, around, race, themeId]);
  // While its code is being fetched, `isFetchingPages` keeps `state` at null.
  const Overlay = lazyPage(overlayTable[overlayKey]);
  // The scene above was made from the race of the page; the overlay itself gets that race turned
  // to its own moment.
  return (
    <LiveDataOverrideContext value={race && raceForOverlay(race, overlayKey)}>
      <SceneConfigOverrideContext value={config}>
        <OverlayFrame overlayKey={overlayKey}>
          <SceneErrorBoundary label={`overlap of ${overlayKey}`} source="overlaps">
            <FrameCueContext value={isOverlayCueKey(overlayKey) ? calledUp : idleCue}>
              <ForcedOverlay overlayKey={overlayKey}>
                <Overlay />
              </ForcedOverlay>
            </FrameCueContext>
          </SceneErrorBoundary>
        </OverlayFrame>
      </SceneConfigOverrideContext>
    </LiveDataOverrideContext>
  );
}

/**
 * The picture in px, which `paintedIn` gets along with each frame.
 */
const stage: Rect = { x: 0, y: 0, w: 1920, h: 1080 };

const pictures = () => [...document.querySelectorAll<HTMLElement>('.olp-picture')];
const framesIn = (picture: Element) => [...picture.querySelectorAll<HTMLElement>('.layout-root')];

/**
 * One entry per frame, in the order of the document: a covered frame at x 100.4, y 50, 300.2 wide
 * and 80 high gives [100,50,300,80,1]. Rounding hides movements of a fraction of a pixel. A frame
 * without a box counts as zeros, so its appearing later changes the string. Before the first
 * drawing the answer is "[]", not null.
 */
function stateOfPage(): string | null {
  if (isFetchingPages()) return null;
  const places = pictures().flatMap((picture) =>
    framesIn(picture).map((frame) => {
      const { x, y, w, h } = measureOverlay(frame) ?? { x: 0, y: 0, w: 0, h: 0 };
      return [x, y, w, h].map(Math.round).concat(isGone(frame) ? 1 : 0);
    }),
  );
  return JSON.stringify(places);
}

/**
 * Covered or hidden frames stay in the DOM, so each reader has to ask for this itself.
 */
const isGone = (frame: HTMLElement) => frame.hasAttribute('data-covered') || frame.style.display === 'none';

const shownIn = (picture: Element) =>
  framesIn(picture).flatMap((frame) =>
    !isGone(frame) && measureOverlay(frame) ? (frame.dataset.overlay ?? '') : [],
  );

/**
 * The marks of the last call go first, or two selections would add up. An index without a picture
 * leaves nothing marked. The picture is marked as well as its frames, and covered frames are never
 * marked, even when asked for by name.
 */
function showOnly(index: number, overlay?: string): readonly Letters[] {
  for (const one of document.querySelectorAll('[data-olp-seen]')) one.removeAttribute('data-olp-seen');
  const picture = pictures()[index];
  if (!picture) return [];
  picture.dataset.olpSeen = '';
  const frames = framesIn(picture).filter(
    (frame) => !isGone(frame) && (!overlay || frame.dataset.overlay === overlay),
  );
  for (const frame of frames) frame.dataset.olpSeen = '';
  return frames.flatMap(lettersIn);
}
