import equal from 'fast-deep-equal';
import { useEffect, useRef, useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { withoutLive, withoutPaths } from '#common/domain/scene/liveOnly.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { Rect } from '#common/lib/rects.ts';
import { FullSamplesContext } from '../../../core/frame/FullSamplesContext.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { isFetchingPages } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { followDrawn } from '../../../overlays/followDrawn.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { shownRace } from '../../graphic/shownRace.ts';
import { InItsLook } from '../../preview/InItsLook.tsx';
import type { Race } from '../../preview/race/field.ts';
import { fullestRace } from '../../preview/race/fullestRace.ts';
import { raceForOverlay } from '../../preview/race/overlayMoments.ts';
import { inventedRace, useShownLook, withLook } from '../../preview/race/stillRace.ts';
import { createStore, type Store, useStore } from '../../state/store.ts';

/** What decides how much of the picture overlays take. */
interface Circumstances {
  readonly look: ReturnType<typeof sizesOf>;
  readonly settings: ScenePatch;
  /** "GT3,GT4" */
  readonly classes: string;
}

type Rects = Readonly<Partial<Record<OverlayKey, Rect | null>>>;

interface Measured {
  readonly under: Circumstances | null;
  /** Each in its usual place; null: it has drawn nothing. */
  readonly rects: Rects;
}

const measured: Store<Measured> = createStore<Measured>({ under: null, rects: {} });

const none: Rects = {};

/** What had nothing to show may have got it until the next graphic is opened: a sponsor, a league's table. */
function forgetEmpty() {
  const { under, rects } = measured.get();
  const drawn = Object.entries(rects).filter(([, rect]) => rect !== null);
  measured.set({ under, rects: Object.fromEntries(drawn) });
}

/** All but what the show does by itself, and what moves or switches overlays: nothing of that makes them take more room. */
const settingsOf = oncePer((config: SceneConfig) =>
  withoutPaths(withoutLive(config), ['features', 'layout']),
);

/** Colours and pictures of a look take no room. */
const sizesOf = oncePer(
  ({ themeId, fontId, fontOverride, numberFontId, sceneStyles, pageStyles, sceneVariants }: ThemeState) => ({
    themeId,
    fonts: [fontId, fontOverride, numberFontId],
    sceneStyles,
    pageStyles,
    sceneVariants,
  }),
);

const classesIn = (race: Race | null) =>
  [...new Set(race?.standings?.cars.map(({ className }) => className))].sort().join();

function useCircumstances(): Circumstances {
  const look = sizesOf(useTheme().theme);
  const settings = useSceneValue(settingsOf, equal);
  const classes = useStore(shownRace, classesIn);
  const [same, setSame] = useState<Circumstances>({ look, settings, classes });
  if (equal(same.look, look) && same.settings === settings && same.classes === classes) return same;
  const next = { look, settings, classes };
  setSame(next);
  return next;
}

/** In the race and with the settings of this broadcast, at their fullest. */
export function useMeasuredOverlays(): Rects {
  const now = useCircumstances();
  const { under, rects } = useStore(measured, (all) => all);
  return equal(under, now) ? rects : none;
}

/** So many are drawn at a time: one that shows nothing at all doesn't hold up the others. */
const AT_A_TIME = 3;

/** Draws them unseen and each once, to find out how much of the picture they take. */
export function OverlayRuler({ keys }: { keys: readonly OverlayKey[] }) {
  const now = useCircumstances();
  const known = useMeasuredOverlays();
  const [turn, setTurn] = useState({ now, count: 0 });
  if (turn.now !== now) setTurn({ now, count: turn.count + 1 });
  const note = (key: OverlayKey, rect: Rect | null) => {
    const { under, rects } = measured.get();
    measured.set({ under: now, rects: { ...(equal(under, now) && rects), [key]: rect } });
  };
  useEffect(() => forgetEmpty, []);
  return keys
    .filter((key) => known[key] === undefined)
    .slice(0, AT_A_TIME)
    .map((key) => (
      <Ruler key={`${turn.count} ${key}`} overlayKey={key} onMeasured={(rect) => note(key, rect)} />
    ));
}

/** On a busy computer it begins all the same: the check waits for it. */
const LATEST_MS = 1000;
/** What hasn't come after so many quiet moments of the page needs a moment that the race here doesn't have. */
const QUIET_MOMENTS = 16;
const MOMENT_MS = 250;

/** A busy computer has no quiet moments: what it hasn't drawn yet may still come, and stays unknown. */
function afterQuietMoments(tell: () => void): () => void {
  let count = 0;
  let idle = 0;
  const timer = setInterval(() => {
    cancelIdleCallback(idle);
    idle = requestIdleCallback(() => {
      count = isFetchingPages() ? 0 : count + 1;
      if (count === QUIET_MOMENTS) tell();
    });
  }, MOMENT_MS);
  return () => {
    clearInterval(timer);
    cancelIdleCallback(idle);
  };
}

interface Props {
  overlayKey: OverlayKey;
  onMeasured: (rect: Rect | null) => void;
}

function Ruler({ overlayKey, onMeasured }: Props) {
  const plane = useRef<HTMLDivElement>(null);
  const [isDrawn, draw] = useState(false);
  const look = useShownLook();
  const [race] = useState(() => {
    const around = withLook(shownRace.get() ?? inventedRace(), look);
    return raceForOverlay(fullestRace(around), overlayKey);
  });
  const tell = useRef(onMeasured);
  useEffect(() => {
    const idle = requestIdleCallback(() => draw(true), { timeout: LATEST_MS });
    return () => cancelIdleCallback(idle);
  }, []);
  useEffect(() => {
    if (!isDrawn || !plane.current) return;
    const stopWaiting = afterQuietMoments(() => tell.current(null));
    const leave = followDrawn(plane.current, (rect) => tell.current(rect));
    return () => {
      stopWaiting();
      leave();
    };
  }, [isDrawn]);
  return (
    isDrawn && (
      <div ref={plane} className="chk-ruler" aria-hidden="true" inert>
        <LiveDataOverrideContext value={race}>
          <FullSamplesContext value={true}>
            <InItsLook>
              <OffAir overlayKey={overlayKey} />
            </InItsLook>
          </FullSamplesContext>
        </LiveDataOverrideContext>
      </div>
    )
  );
}
