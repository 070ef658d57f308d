/*
 * Places a built-in overlay inside an element's box and gives it the contexts that it reads.
 * EmbeddedOverlay finds the loader and the place, then draws the lazily loaded overlay within
 * Surroundings. The root element of Surroundings comes back through onRoot into state, and whether
 * it has content decides if the box is marked as empty or, in editors, if a ghost is drawn. While
 * the arming context is set, EngineArm stands between the surroundings and the overlay.
 */
import { type CSSProperties, type ReactNode, use, useMemo, useState } from 'react';
import { defaultCanvas } from '#common/document/format/canvas.ts';
import type { BuiltinSceneElement, SceneElement } from '#common/document/format/elements.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import {
  FrameRootContext,
  LayoutOffsetContext,
  PartOfGraphicContext,
} from '../../../core/frame/frameContexts.ts';
import { HideContext } from '../../../core/frame/HideContext.ts';
import { layoutBoxStyle } from '../../../core/frame/layoutBoxStyle.ts';
import { FrameCue, useFrameTheme, useHideSettings } from '../../../core/frame/OverlayFrame.tsx';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { EMPTY_ATTRIBUTE, useHasContent } from '../../../core/frame/overlayContent.ts';
import { ShowingOverlaysContext } from '../../../core/frame/ShowingOverlaysContext.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { GraphicIdContext } from '../contexts.ts';
import { EngineArmingContext } from '../EngineArmingContext.ts';
import type { ElementProps } from '../elements/registry.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { ENGINE_MARGIN_PX, type EngineTypeInfo } from './engineTypes.ts';
import { overlayLoader } from './overlayLoaders.ts';
import './engine.css';

interface Props extends Omit<ElementProps<'engine'>, 'el'>, Pick<EngineTypeInfo, 'scene' | 'frame' | 'arm'> {
  el: SceneElement | BuiltinSceneElement;
  testId: string;
}

/** A built-in overlay in the frame of an element. */
export function EmbeddedOverlay({ scene, frame, arm, testId, ...props }: Props) {
  // The rest still holds el, which useElementBox needs along with the other element props.
  const { el } = props;
  const { box, layers } = useElementBox(props);
  const graphicId = use(GraphicIdContext);
  const isArmed = use(EngineArmingContext);
  // State instead of a ref: the element exists only after mounting, and setting it renders again,
  // so that useHasContent gets to see it.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const hasContent = useHasContent(root, true);
  const load = overlayLoader(scene);
  // The hooks of this component stand above this return, so their order is the same for a scene
  // that has no loader.
  if (!load) return null;

  const Overlay = lazyPage(load);
  const place = placeOf(scene, frame, el.frame.y);
  const Arm = isArmed ? lazyPage(loadArm) : null;
  // The ghost goes as soon as the overlay has content. The overlay itself stays mounted beside it,
  // or its content could never be noticed.
  const Ghost = isArmed && !hasContent ? lazyPage(loadGhost) : null;
  // Layout containment makes the box the containing block even for fixed descendants, so they are
  // placed against the element and not the screen. With the frame 'position' the box shrinks to a
  // point, and the overlay hangs from the element's corner at its own size.
  return (
    <div
      {...box}
      {...(hasContent || isArmed ? {} : { [EMPTY_ATTRIBUTE]: '' })}
      style={{ ...box.style, contain: 'layout', ...(frame === 'position' && { width: 0, height: 0 }) }}
      data-engine-el={el.id}
      data-engine-graphic={graphicId}
      data-testid={testId}
    >
      <div
        className="engine-place"
        data-frame={frame}
        data-small={el.frame.w < defaultCanvas.w || el.frame.h < defaultCanvas.h ? '' : undefined}
        style={place.style}
      >
        <Surroundings scene={scene} offset={place.offset} onRoot={setRoot}>
          {Arm ? (
            <Arm scene={scene} arm={arm}>
              <Overlay />
            </Arm>
          ) : (
            <Overlay />
          )}
        </Surroundings>
      </div>
      {Ghost && <Ghost el={el} scene={scene} />}
      {layers}
    </div>
  );
}

// Only editors need them.
const loadArm = () => import('./EngineArm.tsx').then((m) => m.EngineArm);
const loadGhost = () => import('./EngineGhost.tsx').then((m) => m.EngineGhost);

/** Overlays are drawn for the place that they have at first, and stand where they do on their own page. */
function placeOf(scene: OverlayKey, frame: Props['frame'], top: number) {
  // Read from the default config, not from the running one: moving the overlay in the scene's
  // settings doesn't shift it inside a graphic.
  const usual = defaultSceneConfig.layout[scene] ?? {};
  const scaleY = usual.scale ?? 1;
  if (frame === 'plane') return { style: layoutBoxStyle(usual), offset: { y: usual.y ?? 0, scaleY } };
  // A full 1920 by 1080 picture, pulled up and left by the margin, so that an overlay drawn at
  // that margin lands on the element's corner.
  const corner: CSSProperties = {
    left: -ENGINE_MARGIN_PX,
    top: -ENGINE_MARGIN_PX,
    width: 1920,
    height: 1080,
  };
  // Entries of the usual layout win over those of the corner. The offset is where the picture's
  // top lies in the graphic: with a top of 500 and a margin of, say, 40 it is 460.
  return { style: { ...corner, ...layoutBoxStyle(usual) }, offset: { y: top - ENGINE_MARGIN_PX, scaleY } };
}

interface SurroundingsProps {
  scene: OverlayKey;
  offset: { y: number; scaleY: number };
  /**
   * Serves as a ref: it gets the element on mounting and null on unmounting. Pass a function that
   * stays the same, such as a state setter, or React calls it again after each render.
   */
  onRoot?: (root: HTMLElement | null) => void;
  children: ReactNode;
}

/** What the overlay has around it on its own page: its theme, its cue, what it leaves out. */
export function Surroundings({ scene, offset, onRoot, children }: SurroundingsProps) {
  const theme = useFrameTheme(scene);
  const hide = useHideSettings(theme.id);
  const page = use(ShowingOverlaysContext);
  // A design that draws the overlay in its own place has the screen as the overlay would have it. As a part of another
  // graphic it would send that graphic off air, and contradict the overlay itself about what lies below it.
  const isAtHome = use(OverlayKeyContext) === scene;
  // Read from outside, like the overlay key above; the providers below replace both for the
  // children. Only an overlay at home keeps this root, any other gets null.
  const frameRoot = use(FrameRootContext);
  // Only report is replaced; the rest of the page's value still reaches the overlay. The memo
  // keeps the object the same between renders, so that readers of the context don't render again
  // for nothing.
  const showing = useMemo(() => (isAtHome ? page : { ...page, report: unheard }), [isAtHome, page]);
  return (
    <div
      ref={onRoot}
      className="engine-overlay lay-themed"
      style={theme.glow === undefined ? undefined : ({ '--pylon-glow-i': theme.glow } as CSSProperties)}
      data-overlay={scene}
      data-theme={theme.family}
      data-theme-id={theme.id === theme.family ? undefined : theme.id}
      data-flag={theme.flag}
      data-single-class={hide.isSingleClass ? '' : undefined}
      data-hide-class={hide.context.hideClass ? '' : undefined}
    >
      <OverlayKeyContext value={scene}>
        <FrameRootContext value={isAtHome ? frameRoot : null}>
          <ShowingOverlaysContext value={showing}>
            <FrameCue overlayKey={scene}>
              <LayoutOffsetContext value={offset}>
                <HideContext value={hide.context}>
                  <PartOfGraphicContext value={!isAtHome}>
                    <CommonMost>{isAtHome ? children : <CoverProvider>{children}</CoverProvider>}</CommonMost>
                  </PartOfGraphicContext>
                </HideContext>
              </LayoutOffsetContext>
            </FrameCue>
          </ShowingOverlaysContext>
        </FrameRootContext>
      </OverlayKeyContext>
    </div>
  );
}

/**
 * Stands outside of the component and drops whatever is reported to it.
 */
const unheard = () => {};
