// Draws one overlay where the operator wants it, in its theme, and decides whether it may be seen. A hidden overlay
// stays mounted: it goes on counting and comes back as it is.
import equal from 'fast-deep-equal';
import { type CSSProperties, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import { fillsPicture, findOverlay, hiddenInReplay, isFullStage } from '#common/domain/overlays/lookup.ts';
import { regionRule } from '#common/domain/regions.ts';
import { effectiveCameraRule, isHiddenByCamera } from '#common/domain/scene/cameraRules.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { hasHideRule, isSuppressed, staysUnderTakeover } from '#common/domain/scene/visibility.ts';
import { isPylonFamilyTheme, marksSingleClass, themeFamily } from '#common/domain/themes/lookup.ts';
import { pictureOfSession } from '#common/race/sceneMoment.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useCameraGroupName } from '../cameras/cameraGroups.ts';
import { measureOverlay } from '../edit/measureOverlayBox.ts';
import { useLayoutEdit } from '../edit/useLayoutEdit.ts';
import { type OverlayMove, useSequenceMove } from '../edit/useSequenceMove.ts';
import { useTopic } from '../live/topicHooks.ts';
import { lazyPage } from '../page/lazyPage.ts';
import { isGuessedScene } from '../scene/firstScene.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { loadThemeSheet } from '../theme/loadThemeSheet.ts';
import { useOverlayThemeId } from '../theme/useOverlayThemeId.ts';
import { TimersPausedContext } from '../timers/TimersPausedContext.ts';
import { CommonMost } from './CommonMost.tsx';
import { useCovered, useRoomBelowTower } from './covers.tsx';
import { fieldFacts } from './fieldFacts.ts';
import { FrameRootContext, KeptOffContext, LayoutOffsetContext, UnseenContext } from './frameContexts.ts';
import { HideContext } from './HideContext.ts';
import { LayerGoneContext, LayerOffContext } from './LayerOffContext.ts';
import { layoutBoxStyle } from './layoutBoxStyle.ts';
import { OverlayKeyContext } from './OverlayKeyContext.ts';
import { pinnedBox } from './pinnedBox.ts';
import { RegionWaitingContext } from './RegionWaitingContext.ts';
import { ShowingOverlaysContext } from './ShowingOverlaysContext.ts';
import { FrameCueContext, useOverlayCue } from './useOverlayCue.ts';
import { useRegionGate } from './useRegionGate.ts';
import { useYieldsTo } from './yielding.ts';

const LayoutEditor = lazyPage(() => import('../edit/LayoutEditor.tsx').then((m) => m.LayoutEditor));

interface Props {
  /**
   * Finds the overlay's layout, feature switch and cue in the scene. `findOverlay` may not know
   * it, so what is read from its entry is optional.
   */
  overlayKey: string;
  /** In the operator's monitor, where overlays are moved and called up. */
  interactive?: boolean;
  /** Of a custom graphic, which names its place on the screen. */
  regionDoc?: { readonly region?: unknown };
  children: ReactNode;
}

/**
 * Gathers theme, place, visibility and cover into the style and data attributes of one fixed root.
 * The children sit in the same providers whether it is seen or not, so hiding it never unmounts
 * them.
 */
export function OverlayFrame({ overlayKey: key, interactive = false, regionDoc, children }: Props) {
  // State and not a ref: the hooks that need the element get null in the first pass and must run
  // again once it is there.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const entry = findOverlay(key);
  const fullStage = entry !== undefined && isFullStage(entry);
  const pinned = entry?.suite === 'takeover';

  const stored = useSceneValue((config) => config.layout[key]) ?? noBox;
  // Keeps its identity between renders, as the effect in `useSequenceMove` and the offset below
  // depend on it.
  const box = useMemo(() => (pinned ? pinnedBox(stored) : stored), [pinned, stored]);
  // Undefined, not null, for a guessed scene: null counts as nonce 0 there, and the first real
  // configuration would then look like a new fire and move the overlay.
  const fire = useSceneValue((config) => (isGuessedScene(config) ? undefined : config.sequenceFire));
  const move = useSequenceMove(key, box, fire);
  const theme = useFrameTheme(key);
  const hide = useHideSettings(theme.id);
  const { isKeptOff, takenBy, waiting, killWatch } = useHidden(key, { interactive, regionDoc, root });
  // Hidden removes the layout with `display: none`; covered, further down, only makes it
  // transparent, so it keeps its size and can fade back.
  const hidden = isKeptOff || takenBy !== null;
  // One that is off waits unseen: there is nothing to take hold of.
  const isEdited = !use(LayerOffContext) && interactive;
  // An overlay without an entry can be covered; one that fills the picture can't.
  const canBe = !(entry && fillsPicture(entry));
  const cover = useCovered(key, root, { canBe, hidden, box }, measureOverlay);
  const own = useYieldsTo(key);
  // It comes back while the graphic still leaves.
  const isOwnOn = useSceneValue((config) => own !== null && isOverlayOn(config, own));
  // Who moves graphics must see them.
  const yieldsTo = useLayoutEdit().editing || !isOwnOn ? null : own;
  // Yielding to another graphic looks the same as being covered by one, and fades the same way.
  const covered = cover.covered || yieldsTo !== null;
  const fades = cover.fades || yieldsTo !== null;
  const below = useRoomBelowTower();

  // The vertical scale falls back to the common one, then to 1: a box with only `scale: 1.5` gives
  // y 0 and scaleY 1.5. Memoized, so that readers of the context render again only with a new box.
  const offset = useMemo(() => ({ y: box.y ?? 0, scaleY: box.scaleY ?? box.scale ?? 1 }), [box]);
  return (
    <>
      {killWatch}
      <div
        ref={setRoot}
        className="layout-root lay-themed"
        style={
          hidden
            ? hiddenStyle
            : frameStyle(box, move, { covered, fades, below, behind: interactive && fullStage }, theme.glow)
        }
        data-overlay={key}
        data-theme={theme.family}
        data-theme-id={theme.id === theme.family ? undefined : theme.id}
        data-flag={theme.flag}
        data-single-class={hide.isSingleClass ? '' : undefined}
        data-hide-class={hide.context.hideClass ? '' : undefined}
        data-covered={covered ? '' : undefined}
        data-covered-by={takenBy ?? cover.by ?? yieldsTo ?? undefined}
        data-yields={yieldsTo ?? undefined}
      >
        <OverlayKeyContext value={key}>
          <FrameRootContext value={root}>
            <RegionWaitingContext value={waiting}>
              <TimersPausedContext value={use(TimersPausedContext) || waiting}>
                <FrameCue overlayKey={key}>
                  <LayoutOffsetContext value={offset}>
                    <HideContext value={hide.context}>
                      <UnseenContext value={hidden || covered}>
                        <KeptOffContext value={isKeptOff || box.hidden === true}>
                          <CommonMost>{children}</CommonMost>
                        </KeptOffContext>
                      </UnseenContext>
                    </HideContext>
                  </LayoutOffsetContext>
                </FrameCue>
              </TimersPausedContext>
            </RegionWaitingContext>
          </FrameRootContext>
        </OverlayKeyContext>
      </div>
      {isEdited && root && (
        <LayoutEditor overlayKey={key} box={box} root={root} fullStage={fullStage} pinned={pinned} />
      )}
    </>
  );
}

/**
 * One shared object: a fresh one in each render would change `box` each time and run all that
 * depends on it again.
 */
const noBox: LayoutBox = {};
const hiddenStyle: CSSProperties = { position: 'fixed', inset: 0, display: 'none' };

function frameStyle(
  box: LayoutBox,
  move: OverlayMove | null,
  {
    covered,
    fades,
    below,
    behind,
  }: Record<'covered' | 'fades' | 'behind', boolean> & { below: ReturnType<typeof useRoomBelowTower> },
  glow: string | undefined,
): CSSProperties {
  // The order decides, as later entries win. The transition of a sequence replaces that of the
  // cover, and the cover's opacity of 0 comes after the sequence's own, so a move can't bring a
  // covered overlay into view.
  return {
    position: 'fixed',
    inset: 0,
    ...layoutBoxStyle(move?.layout ?? box),
    ...(fades && { transition: 'opacity 0.2s ease' }),
    ...(move && { transition: move.transition }),
    ...(move?.opacity !== undefined && { opacity: move.opacity }),
    ...(behind && { zIndex: -1 }),
    ...(covered && { opacity: 0, pointerEvents: 'none' }),
    // Below a short tower they have the picture's own edge.
    ...(below === 'cards' && { '--machine-left': '48px' }),
    ...(below && { '--strap-left': '48px' }),
    ...(glow !== undefined && { '--pylon-glow-i': glow }),
  };
}

/** Inside the frame's own timers, which its cue runs on. */
export function FrameCue({ overlayKey, children }: { overlayKey: string; children: ReactNode }) {
  // Selects both whole maps but compares this overlay's entries alone, so a cue for another
  // overlay doesn't render this one again.
  const config = useSceneValue(
    ({ features, overlayCues }) => ({ features, overlayCues }),
    sameCues(overlayKey),
  );
  return <FrameCueContext value={useOverlayCue(overlayKey, config)}>{children}</FrameCueContext>;
}

type CueConfig = Pick<SceneConfig, 'features' | 'overlayCues'>;

/** Whether nothing has changed for this overlay. */
function sameCues(key: string) {
  return (a: CueConfig, b: CueConfig) =>
    a.features[key] === b.features[key] &&
    (!isOverlayCueKey(key) || a.overlayCues[key] === b.overlayCues[key]);
}

export function useFrameTheme(key: string) {
  const id = useOverlayThemeId(key);
  // `void` drops what the loader returns, since an effect may return nothing but a cleanup
  // function.
  useEffect(() => void loadThemeSheet(id), [id]);

  const isPylon = isPylonFamilyTheme(id);
  // Undefined outside the pylon family, and then `frameStyle` leaves the property out altogether.
  const glow = useSceneValue(({ ovalPylon }) => (isPylon ? glowOf(ovalPylon.overlayGlow[key]) : undefined));
  const followsFlag = useSceneValue(({ ovalPylon }) => isPylon && ovalPylon.raceStateGlow[key] === true);
  const flag = useTopic('liveData', (live) => live.flag, Object.is, followsFlag);
  return { id, family: themeFamily(id), glow, flag };
}

/** Stored in per cent. */
function glowOf(percent: number | undefined): string {
  // Missing counts as 100 and gives '1'; 250 is held at 150 and gives '1.5'; anything below zero
  // gives '0'.
  return String(Math.min(150, Math.max(0, percent ?? 100)) / 100);
}

export function useHideSettings(themeId: string) {
  const { classLabels, nationFlags } = useSceneValue(
    (config) => ({ classLabels: config.classLabels, nationFlags: config.nationFlags }),
    equal,
  );
  const marks = marksSingleClass(themeId);
  // The standings matter only if the theme marks a single class or one of the two settings is left
  // to the field.
  const asksField = marks || classLabels === 'auto' || nationFlags === 'auto';
  const field = useTopic('standings', fieldFacts, equal, asksField);
  const isSingleClass = field?.isSingleClass ?? false;
  const hideClass = classLabels === 'hide' || (classLabels === 'auto' && isSingleClass);
  // Until the field is known, 'auto' hides nothing: flags need `field` to be there, and class
  // labels take a missing one for several classes.
  const hideFlags =
    nationFlags === 'hide' || (nationFlags === 'auto' && field !== undefined && !field.hasSeveralCountries);
  // A new object in each render would make every reader of `HideContext` render again.
  const context = useMemo(() => ({ hideClass, hideFlags }), [hideClass, hideFlags]);
  // The field may have one class while the theme doesn't mark it; labels are hidden by the first
  // fact, the attribute needs both.
  return { context, isSingleClass: marks && isSingleClass };
}

/** Whether something keeps the overlay off the picture, and whether it waits for its place there. */
function useHidden(
  key: string,
  {
    interactive,
    regionDoc,
    root,
  }: { interactive: boolean; regionDoc: Props['regionDoc']; root: HTMLElement | null },
) {
  const edit = useLayoutEdit();
  const isOff = use(LayerOffContext);
  const isGone = use(LayerGoneContext);
  const { showing } = use(ShowingOverlaysContext);
  // Read ahead of the other settings, because `suppressed` below needs the session's picture,
  // which is asked for only with such a rule.
  const isRuled = useSceneValue((config) => hasHideRule(config, key));
  const picture = useTopic('session', pictureOfSession, equal, isRuled);
  const settings = useSceneValue(
    (config) => ({
      isOn: isOverlayOn(config, key),
      allHidden: config.overlaysHidden,
      suppressed: isRuled && isSuppressed(config, key, picture),
      staysUp: staysUnderTakeover(config, key),
      /** The operator wants it beside whatever has the screen. */
      isPinned: config.takeoverKeepUp.includes(key),
      hasCameraRule: effectiveCameraRule(config, key) !== null,
      rule: regionRule(config, key, regionDoc),
    }),
    equal,
  );
  // Set from below by `CameraWatch`, which the frame draws beside its root and not inside it, so
  // it goes on reporting while the overlay is hidden.
  const [wrongCamera, setWrongCamera] = useState(false);
  const inReplay = useTopic(
    'director',
    ({ replay }) => replay.state !== 'live',
    Object.is,
    hiddenInReplay.has(key),
  );
  // The rule is checked again here: when it is removed, `CameraWatch` goes with it and leaves its
  // last answer behind in the state.
  const isKilled = (settings.hasCameraRule && wrongCamera) || inReplay === true;
  // In the operator's monitor an overlay without a session stays, so that it can still be placed.
  const isIdle = useIdle(key) && !interactive;
  const isHiddenByEditor = interactive && edit.editing && edit.hiddenKeys.includes(key);
  // The operator may call it up from here; then it needs no place on the screen. One that leaves has it still.
  const isCalled = !settings.isOn && !isOff;
  // A called-up cue overlay that is switched off is reported to the gate as suppressed, and the
  // gate's answer is then passed over in `isKeptOff`.
  const isOffCue = isOverlayCueKey(key) && isCalled;
  // Forced by the editor or called up while off, it goes to the gate without a rule.
  const isPlaced = interactive && ((edit.editing && edit.forcedKeys.includes(key)) || isCalled);
  const region = useRegionGate({
    overlayKey: key,
    rule: isPlaced ? null : settings.rule,
    host: root,
    suppressed: isGone || isHiddenByEditor || isKilled || isIdle || settings.suppressed || isOffCue,
  });
  // This overlay is itself one of those that have the screen.
  const hasScreen = showing.some((other) => other.key === key);
  const isLeftUp = hasScreen || showing.some((other) => other.keepUp.includes(key));
  // One with windows comes before the rest, and it takes even an overlay that has the screen
  // itself or that another one keeps up.
  const windowed = showing.find((other) => other.hasWindows && other.key !== key);
  // The rule for staying under a takeover doesn't help an overlay that has the screen itself; the
  // operator's pin does.
  const staysUp = settings.isPinned || (settings.staysUp && !hasScreen);
  // With A and B showing, no windows and nothing kept up, B, the last, takes all ordinary
  // overlays, while A and B are left alone. If A has windows, it takes B as well, unless B is
  // pinned.
  const taker = staysUp ? undefined : (windowed ?? (isLeftUp ? undefined : showing.at(-1)));

  // `allHidden` spares the monitor, where the operator goes on working with what is off the
  // picture. A takeover is told apart as `takenBy`, so that the root can name what took the place.
  return {
    takenBy: taker?.key ?? null,
    isKeptOff:
      isHiddenByEditor ||
      (settings.allHidden && !interactive) ||
      isKilled ||
      isIdle ||
      settings.suppressed ||
      (!region.allowed && !isOffCue),
    waiting: region.waiting,
    killWatch: settings.hasCameraRule && <CameraWatch overlayKey={key} onChange={setWrongCamera} />,
  };
}

/** Whether it would have to tell of a session while there is none: frames and headings would stand there empty. */
function useIdle(key: string): boolean {
  // An overlay without an entry, or one that doesn't list the session among its needs, doesn't
  // ask.
  const asks = findOverlay(key)?.needs?.includes('session') ?? false;
  const isUnknown = useTopic('session', (session) => sessionKey(session) === null, Object.is, asks);
  const isEmpty = useTopic('standings', ({ cars }) => cars.length === 0, Object.is, isUnknown === true);
  // Both must be plainly true: cars without a session key are enough to show something, and an
  // answer that is still undefined doesn't hide the overlay.
  return isUnknown === true && isEmpty === true;
}

/** Asks for the names of the cameras, which only overlays with a rule need. */
function CameraWatch({ overlayKey, onChange }: { overlayKey: string; onChange: (wrong: boolean) => void }) {
  const camera = useCameraGroupName();
  const isWrong = useSceneValue((config) => isHiddenByCamera(config, overlayKey, camera));
  // Reported in an effect, as a component mustn't set its parent's state while it renders.
  // `onChange` has to keep its identity, or each render would report again.
  useEffect(() => onChange(isWrong), [isWrong, onChange]);
  return null;
}
