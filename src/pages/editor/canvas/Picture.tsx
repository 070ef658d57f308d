/*
 * Draws the edited graphic with the program's own components and feeds them the editor's state
 * through contexts. `Picture` supplies the race and shares it through `shownRace`; `Shown` picks
 * the tried or the drafted graphic and sets filters, fires and the previewed state; `Played`
 * mounts the graphic and replays its entrance and exit. `Picture` and `Shown` are memoised and
 * take no props, so they render again only through their own stores and hooks.
 */
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { isExit } from '../../overlays/custom/core/isExit.ts';
import { DesignCanvasContext } from '../../overlays/custom/DesignCanvasContext.ts';
import { type ElementFilter, ElementFilterContext } from '../../overlays/custom/ElementFilterContext.ts';
import { EngineArmingContext } from '../../overlays/custom/EngineArmingContext.ts';
import { stateKey } from '../../overlays/custom/look/activeStates.ts';
import { ManualFiresContext } from '../../overlays/custom/ManualFiresContext.ts';
import { RevealHiddenContext } from '../../overlays/custom/RevealHiddenContext.ts';
import { type StatePreview, StatePreviewContext } from '../../overlays/custom/StatePreviewContext.ts';
import { walkElements } from '../doc/walk.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { dragged } from '../graphic/canvasView.ts';
import { shownRace } from '../graphic/shownRace.ts';
import { InItsLook } from '../preview/InItsLook.tsx';
import { PreviewLanguage } from '../preview/PreviewLanguage.tsx';
import { useCanvasRace } from '../preview/race/useCanvasRace.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { useStore } from '../state/store.ts';
import { HeldPopout } from './HeldPopout.tsx';
import { HiddenWatch } from './HiddenWatch.tsx';
import { useKeptBack } from './useKeptBack.ts';

/** So long an exit has left the picture empty before the graphic comes back, in ms. */
const EMPTY_MS = 500;
/** Longer than between two letters or two presses of a key, in ms. */
const REST_MS = 400;

/** The graphic as the program draws it, with what is tried out at this moment. */
export const Picture = memo(function Picture() {
  const { race } = useCanvasRace(useResting());
  useEffect(() => shownRace.set(race), [race]);
  // Apart from the effect above, which has no clean-up for this: clearing there would put null
  // between one race and the next.
  useEffect(() => () => shownRace.set(null), []);
  return (
    <LiveDataOverrideContext value={race}>
      <InItsLook>
        <Shown />
      </InItsLook>
    </LiveDataOverrideContext>
  );
});

/**
 * False while something is dragged or typed: the race waits, or with many values on the graphic it would take whole
 * pictures from the hand.
 */
function useResting(): boolean {
  const builder = useBuilder();
  const isDragged = useStore(dragged, (frames) => frames !== null);
  const [isChanging, setChanging] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let seen = builder.draft;
    const leave = builder.subscribe(() => {
      // A notice that leaves the draft the same object doesn't count as typing.
      if (builder.draft === seen) return;
      seen = builder.draft;
      setChanging(true);
      clearTimeout(timer);
      // Each change starts the wait again: after changes at 0 and 300 ms the race goes on at 700
      // ms.
      timer = setTimeout(() => setChanging(false), REST_MS);
    });
    return () => {
      leave();
      // Otherwise the timer would still set state after the builder is exchanged or the picture is
      // gone.
      clearTimeout(timer);
    };
  }, [builder]);
  return !isDragged && !isChanging;
}

function conditionOf({ elementId, state }: StatePreview, doc: GraphicDoc): string | undefined {
  const found = walkElements(doc).find(({ element }) => element.id === elementId)?.element;
  // The key is made from the rule and its position in the list, so the index has to be passed
  // along.
  const rule = found?.states?.find((one, at) => stateKey(one, at) === state);
  // As text, conditions can be compared by value; without a matching rule the result is undefined.
  return rule && JSON.stringify(rule.when);
}

const Shown = memo(function Shown() {
  const shown = useGraphic((draft, { tried }) => tried ?? draft);
  const hiddenIds = useGraphic((_, state) => state.hiddenIds);
  const onAir = useStore(canvasShows, (shows) => shows.onAir);
  const fires = useStore(canvasShows, (shows) => shows.fires);
  const held = useStore(canvasShows, (shows) => shows.state);
  // Depends on `shown` too, so that an edit to the rule's condition reaches the preview while its
  // state is held.
  const state = useMemo(() => held && { ...held, when: conditionOf(held, shown) }, [held, shown]);
  const back = useKeptBack();
  // A new filter only when one of the two sets changes; otherwise each edit of the draft would
  // hand a new context value to the whole graphic.
  const filter = useMemo<ElementFilter>(
    () => ({
      excludes: ({ id }) => hiddenIds.has(id),
      adjust: (element) => element,
      keepsBack: ({ id }) => back.has(id),
    }),
    [hiddenIds, back],
  );
  return (
    <DesignCanvasContext value={true}>
      <ElementFilterContext value={filter}>
        <EngineArmingContext value={!onAir}>
          <RevealHiddenContext value={!onAir}>
            <ManualFiresContext value={fires}>
              <StatePreviewContext value={state}>
                <PreviewLanguage>
                  <HeldPopout def={shown}>{(def) => <Played def={def} />}</HeldPopout>
                </PreviewLanguage>
              </StatePreviewContext>
            </ManualFiresContext>
          </RevealHiddenContext>
        </EngineArmingContext>
      </ElementFilterContext>
    </DesignCanvasContext>
  );
});

/** Comes in anew, or goes and comes back, when it is asked to. */
function Played({ def }: { def: GraphicDoc }) {
  const played = useStore(canvasShows, (shows) => shows.played);
  const { replays, showsExit, isStill } = usePreviewSettings((settings) => ({
    replays: settings.replays,
    showsExit: settings.showsExit,
    isStill: settings.reducedMotion,
  }));
  const [goneAt, setGoneAt] = useState<number | null>(null);
  const stage = useRef<HTMLDivElement>(null);
  // `goneAt` remembers the exit that is over. An exit asked for at 5 gives 5 here until `goneAt`
  // becomes 5, then null, and the graphic comes back; a request with another time starts the next
  // one.
  const exitAt = played?.kind === 'exit' && played.at !== goneAt ? played.at : null;
  useEffect(() => {
    if (exitAt === null) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // A promise can't be called off, so this flag keeps a late one from starting a timer after the
    // clean-up.
    let isLeaving = false;
    // Collected in an effect, after the render that set `previewExit`. If no exit animation is
    // found, the list is empty and only the pause of `EMPTY_MS` remains.
    const exits = (stage.current?.getAnimations({ subtree: true }) ?? []).filter(isExit);
    // `finished` rejects when an animation is cancelled; with `Promise.all` one such case would
    // leave the graphic away for good.
    void Promise.allSettled(exits.map(({ finished }) => finished)).then(() => {
      if (!isLeaving) timer = setTimeout(() => setGoneAt(exitAt), EMPTY_MS);
    });
    return () => {
      isLeaving = true;
      clearTimeout(timer);
    };
  }, [exitAt]);
  // Part of the key below: a new time makes React mount the boundary and the graphic afresh, which
  // plays the entrance from its start and also drops an error that was caught.
  const entrance = played?.kind === 'entrance' ? played.at : 0;
  return (
    <div ref={stage} className="cv-picture" inert aria-hidden>
      <SceneErrorBoundary
        key={`${def.id} ${replays} ${entrance}`}
        label={`graphic ${def.id}`}
        source="canvas"
      >
        <Graphic
          def={def}
          anchored={false}
          previewExit={showsExit || exitAt !== null}
          suppressExitIds={everything}
          previewObserver={<HiddenWatch elements={def.elements} />}
          {...(isStill && { motion: 'reduced' })}
        />
      </SceneErrorBoundary>
    </div>
  );
}

/** What is taken out while it is edited is gone at once: nobody waits for it to leave. */
const everything: ReadonlySet<string> = Object.assign(new Set<string>(), { has: () => true });
