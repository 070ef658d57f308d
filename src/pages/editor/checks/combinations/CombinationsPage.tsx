import { useEffect, useMemo, useRef, useState } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { ForcedOverlayContext } from '../../../core/frame/ForcedOverlay.tsx';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { OffAir, Overlay } from '../../../overlays/OverlayPicture.tsx';
import type { Race } from '../../preview/race/field.ts';
import { raceForOverlay } from '../../preview/race/overlayMoments.ts';
import { findSituation } from '../../preview/race/situations.ts';
import { raceTopics } from '../../preview/race/usePreviewRace.ts';
import { LookPicture } from '../../preview/sheet/LookPicture.tsx';
import { ThemeScope } from '../../preview/ThemeScope.tsx';
import { useLiveSnapshot } from '../../values/liveSnapshot.ts';
import { type Field, hardRace } from './hardRace.ts';

/** One look, and the overlays that are drawn in it. */
export interface Combination {
  readonly theme: ThemeState;
  readonly overlays: readonly OverlayKey[];
  /** In place of the one that all are drawn with; an overlay whose moment it isn't shows nothing. */
  readonly race?: Race;
}

export interface PicturePlace {
  readonly overlay: OverlayKey;
  /** Of the combinations, in their order. */
  readonly combination: number;
  /** Where its part of the page begins, px. */
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface Combinations {
  /** Whether the race is there. */
  readonly isReady: () => boolean;
  /** `situation`: of the race, as previews have them. */
  readonly draw: (all: readonly Combination[], field: Field, situation?: string) => void;
  /** With the race as it runs. */
  readonly drawLive: (all: readonly Combination[]) => void;
  /** Moves the pictures together, each as large as what is drawn in it. Without one: nothing is. */
  readonly shelve: () => readonly PicturePlace[];
  /** Of the race that the overlay is drawn with, what texts are held against. */
  readonly raceOf: (overlay: OverlayKey) => { cars: readonly StandingsCar[]; session: SessionPayload | null };
}

declare global {
  var combinations: Combinations | undefined;
}

interface Drawn {
  readonly all: readonly Combination[];
  /** Null: the live one. */
  readonly race: Race | null;
  readonly id: number;
}

const WIDTH = 1920;
const HEIGHT = 1080;
/** Around each picture, so that no shadow lies on its neighbour. */
const AIR = 24;

/** For the tool that looks at overlays in all combinations of looks: it has them drawn side by side. */
export function CombinationsPage() {
  const live = useLiveSnapshot(raceTopics);
  const latest = useRef(live);
  const [drawn, setDrawn] = useState<Drawn>();
  useEffect(() => {
    latest.current = live;
  }, [live]);
  useEffect(() => {
    let race: Race = {};
    const show = (all: readonly Combination[], shown: Race | null) =>
      setDrawn((last) => ({ all, race: shown, id: (last?.id ?? 0) + 1 }));
    globalThis.combinations = {
      isReady: () => !isDemoStandings(latest.current.standings?.cars ?? []),
      draw(all, field, situation = 'normal') {
        race = findSituation(situation).apply(hardRace(latest.current, field), 0);
        show(all, race);
      },
      drawLive: (all) => show(all, null),
      shelve: shelvePictures,
      raceOf(overlay) {
        const { standings, session } = raceForOverlay(race, overlay);
        return { cars: standings?.cars ?? [], session: session ?? null };
      },
    };
    return () => {
      globalThis.combinations = undefined;
    };
  }, []);
  // The race that runs on must not draw them anew.
  return useMemo(() => <Pictures drawn={drawn} />, [drawn]);
}

function Pictures({ drawn }: { drawn: Drawn | undefined }) {
  return (
    <main id="drawn" style={{ position: 'absolute', inset: '0 auto auto 0', width: WIDTH, overflow: 'clip' }}>
      {drawn && (
        <LiveDataOverrideContext value={drawn.race}>
          {drawn.all.map(({ theme, overlays, race }, index) => (
            <ThemeScope key={`${drawn.id} ${index}`} theme={theme}>
              {overlays.map((overlay) => (
                <div
                  key={overlay}
                  className="picture-canvas"
                  style={{ width: WIDTH, height: HEIGHT, transform: 'none', pointerEvents: 'auto' }}
                  data-picture={overlay}
                  data-combination={index}
                >
                  {race ? (
                    <LiveDataOverrideContext value={race}>
                      <OffAir overlayKey={overlay}>
                        <ForcedOverlayContext value={null}>
                          <Overlay overlayKey={overlay} />
                        </ForcedOverlayContext>
                      </OffAir>
                    </LiveDataOverrideContext>
                  ) : (
                    <LookPicture overlayKey={overlay} />
                  )}
                </div>
              ))}
            </ThemeScope>
          ))}
        </LiveDataOverrideContext>
      )}
    </main>
  );
}

function shelvePictures(): readonly PicturePlace[] {
  const places: PicturePlace[] = [];
  let [left, top, high] = [0, 0, 0];
  const pictures = [...document.querySelectorAll<HTMLElement>('[data-picture]')].flatMap((canvas) => {
    const seen = measureOverlay(canvas);
    // Else it would lie over the others until its turn comes.
    canvas.style.visibility = seen ? '' : 'hidden';
    if (!seen) return [];
    const { x, y } = canvas.getBoundingClientRect();
    const from = { x: Math.max(0, seen.x - x - AIR), y: Math.max(0, seen.y - y - AIR) };
    const w = Math.min(WIDTH, seen.x - x + seen.w + AIR) - from.x;
    const h = Math.min(HEIGHT, seen.y - y + seen.h + AIR) - from.y;
    return w > 0 && h > 0 ? [{ canvas, from, w, h }] : [];
  });
  for (const { canvas, from, w, h } of pictures.sort((a, b) => Math.round(b.h) - Math.round(a.h))) {
    if (left > 0 && left + w > WIDTH) [left, top, high] = [0, top + high, 0];
    canvas.style.transform = `translate(${left - from.x}px, ${top - from.y}px)`;
    canvas.style.clipPath = `inset(${from.y}px ${WIDTH - from.x - w}px ${HEIGHT - from.y - h}px ${from.x}px)`;
    const { picture, combination } = canvas.dataset;
    places.push({
      ...{ overlay: picture as OverlayKey, combination: Number(combination) },
      ...{ x: left, y: top, w, h },
    });
    left += w;
    high = Math.max(high, h);
  }
  const page = document.getElementById('drawn');
  if (page) page.style.height = `${top + high}px`;
  return places;
}
