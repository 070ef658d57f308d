import { useEffect, useRef, useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { Rect } from '#common/lib/rects.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { followDrawn } from '../../../overlays/followDrawn.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { raceForOverlay } from '../../preview/race/overlayMoments.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import { createStore, type Store, useStore } from '../../state/store.ts';

type Rects = Readonly<Partial<Record<OverlayKey, Rect | null>>>;

/** By theme and overlay: what it takes of the picture in its usual place; null: it has drawn nothing. */
const measured: Store<Readonly<Record<string, Rects>>> = createStore<Readonly<Record<string, Rects>>>({});

const none: Rects = {};

/** What had nothing to show may have got it until the next graphic is opened: a sponsor, a league's table. */
function forgetEmpty() {
  const drawn = Object.entries(measured.get()).map(([themeId, rects]) => [
    themeId,
    Object.fromEntries(Object.entries(rects).filter(([, rect]) => rect !== null)),
  ]);
  measured.set(Object.fromEntries(drawn));
}

export function useMeasuredOverlays(): Rects {
  const { themeId } = useTheme().theme;
  return useStore(measured, (all) => all[themeId] ?? none);
}

/** So many are drawn at a time: one that shows nothing at all doesn't hold up the others. */
const AT_A_TIME = 3;

/** Draws them unseen and each once, to find out how much of the picture they take. */
export function OverlayRuler({ keys }: { keys: readonly OverlayKey[] }) {
  const { themeId } = useTheme().theme;
  const known = useMeasuredOverlays();
  const note = (key: OverlayKey, rect: Rect | null) =>
    measured.set({ ...measured.get(), [themeId]: { ...measured.get()[themeId], [key]: rect } });
  useEffect(() => forgetEmpty, []);
  return keys
    .filter((key) => known[key] === undefined)
    .slice(0, AT_A_TIME)
    .map((key) => (
      <Ruler key={`${themeId} ${key}`} overlayKey={key} onMeasured={(rect) => note(key, rect)} />
    ));
}

/** On a busy computer it begins all the same: the check waits for it. */
const LATEST_MS = 1000;
/** What hasn't come by then needs a moment that the race here doesn't have. */
const GIVE_UP_MS = 4000;

interface Props {
  overlayKey: OverlayKey;
  onMeasured: (rect: Rect | null) => void;
}

function Ruler({ overlayKey, onMeasured }: Props) {
  const plane = useRef<HTMLDivElement>(null);
  const [isDrawn, draw] = useState(false);
  const tell = useRef(onMeasured);
  useEffect(() => {
    const idle = requestIdleCallback(() => draw(true), { timeout: LATEST_MS });
    return () => cancelIdleCallback(idle);
  }, []);
  useEffect(() => {
    if (!isDrawn || !plane.current) return;
    const timer = setTimeout(() => tell.current(null), GIVE_UP_MS);
    const leave = followDrawn(plane.current, (rect) => tell.current(rect));
    return () => {
      clearTimeout(timer);
      leave();
    };
  }, [isDrawn]);
  return (
    isDrawn && (
      <div ref={plane} className="chk-ruler" aria-hidden="true" inert>
        <LiveDataOverrideContext value={raceForOverlay(inventedRace(), overlayKey)}>
          <OffAir overlayKey={overlayKey} />
        </LiveDataOverrideContext>
      </div>
    )
  );
}
