// What else is switched on, and where it stands on the picture.
import { defaultCanvas, isDefaultCanvas } from '#common/document/format/canvas.ts';
import { popoutCardDefaults } from '#common/document/format/defaults.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { findOverlay, graphicKey, isFullStage } from '#common/domain/overlays/lookup.ts';
import { type OverlayKey, overlayRegistry } from '#common/domain/overlays/registry.ts';
import { type RegionClaim, regionRule } from '#common/domain/regions.ts';
import { isCalledUp, isOverlayOn } from '#common/domain/scene/features.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import type { Rect } from '#common/lib/rects.ts';
import { engineTypeInfo } from '../../../overlays/custom/engine/engineTypes.ts';
import { builtinDesign } from '../../doc/builtinDesign.ts';
import { contentBounds } from '../../doc/place/contentBounds.ts';
import { showsFocusedDriver } from './showsFocusedDriver.ts';
import { showConditionsOf } from './together.ts';

export interface OnScreenGraphic {
  /** Of an overlay, or "custom:" and the id of a graphic. */
  readonly key: string;
  readonly name: string;
  /** What it takes of the picture: much may lie free between its layers. */
  readonly parts: readonly Rect[];
  readonly region: RegionClaim | null;
  /** Those parts are what it takes at its largest; mostly it takes less. */
  readonly grown?: boolean;
  /** It always tells of the driver in the picture. */
  readonly driver: boolean;
  /** Null: always, or nobody knows. */
  readonly when: readonly VisibilityCondition[] | null;
}

export interface Board {
  readonly config: SceneConfig;
  /** The graphics that the look puts in the place of built-in overlays, by the overlay. */
  readonly linked: Readonly<Record<string, GraphicDoc | undefined>>;
  readonly published: readonly GraphicDoc[];
  /** What the program draws itself, by the overlay; without those whose place isn't known. */
  readonly builtIn: Readonly<Record<string, Rect | undefined>>;
  readonly nameOf: (key: string) => string | null;
}

/** Built-in overlays that are about the driver in the picture. */
const driverOverlays: ReadonlySet<string> = new Set(['driver-card']);

/** `current`: the graphic that is edited, and the overlay whose place it takes. */
export function onScreenGraphics(
  { config, linked, published, builtIn, nameOf }: Board,
  current: { readonly id: string; readonly overlayKey: string | null },
): readonly OnScreenGraphic[] {
  const overlays = overlayRegistry.flatMap(({ key }): OnScreenGraphic[] => {
    const entry = findOverlay(key);
    const own = linked[key];
    const isOther = key !== current.overlayKey && own?.id !== current.id;
    if (!entry || isFullStage(entry) || !isOther || !isCalledUp(config, key)) return [];
    const measured = builtIn[key];
    const parts = own ? drawnParts(own, builtIn) : measured ? [measured] : [];
    const placement = placementOf(config, key);
    if (parts.length === 0 || placement.isHidden) return [];
    return [
      {
        key,
        parts: parts.map(placement.place),
        region: regionRule(config, key),
        name: nameOf(key) ?? own?.name ?? key,
        grown: !own,
        driver: own ? showsFocusedDriver(own) : driverOverlays.has(key),
        when: own ? showConditionsOf(own) : null,
      },
    ];
  });
  const standIns = new Set(Object.values(linked).map((doc) => doc?.id));
  const graphics = published.flatMap((doc): OnScreenGraphic[] => {
    const key = graphicKey(doc.id);
    // One of another size goes on air in a source of its own.
    const isOther = doc.id !== current.id && !standIns.has(doc.id) && isDefaultCanvas(doc);
    const placement = placementOf(config, key);
    if (!isOther || !isOverlayOn(config, key) || placement.isHidden) return [];
    return [
      {
        key,
        name: doc.name || doc.id,
        parts: drawnParts(doc, builtIn).map(placement.place),
        ...{
          region: regionRule(config, key, doc),
          driver: showsFocusedDriver(doc),
          when: showConditionsOf(doc),
        },
      },
    ];
  });
  return [...overlays, ...graphics];
}

/**
 * On the picture, before anybody has moved the graphic. An overlay in it takes what it draws, however large its frame is.
 */
export function drawnParts(
  { elements, anchor }: Pick<GraphicDoc, 'elements' | 'anchor'>,
  builtIn: Board['builtIn'],
): readonly Rect[] {
  return elements
    .flatMap((element) => [withDrawnFrame(element, builtIn), ...cardsBeside(element)])
    .flatMap((element) => contentBounds({ elements: [element], ...(anchor && { anchor }) }) ?? []);
}

/** Built-in overlays in the graphic, by their keys. */
export const overlaysIn = ({ elements }: Pick<GraphicDoc, 'elements'>): readonly OverlayKey[] =>
  elements.flatMap(({ type, off }) => (off ? [] : (engineTypeInfo(type)?.scene ?? [])));

function withDrawnFrame(element: GraphicElement, builtIn: Board['builtIn']): GraphicElement {
  const { scene: overlayKey = '' } = engineTypeInfo(element.type) ?? {};
  const drawn = builtIn[overlayKey];
  if (!drawn) return element;
  const { frame } = element;
  // In this frame it stands where it does on the picture.
  const { box = defaultCanvas, anchor } = builtinDesign(recommendedTheme, overlayKey) ?? {};
  const { x = 0, y = 0 } = anchor ?? {};
  return {
    ...element,
    frame: {
      ...drawn,
      x: frame.x + startIn(frame.w, [x, box.w, defaultCanvas.w], [drawn.x, drawn.w]),
      y: frame.y + startIn(frame.h, [y, box.h, defaultCanvas.h], [drawn.y, drawn.h]),
    },
  };
}

type Side = readonly [start: number, length: number];

/** In a frame of another size it keeps its way to the edge of the picture from which it takes its place, or to the middle. */
function startIn(
  length: number,
  [home, usual, picture]: readonly [...Side, picture: number],
  [start, drawn]: Side,
): number {
  const before = start - home;
  const more = length - usual;
  const after = usual - before - drawn;
  const [isAtStart, isAtEnd] = [home === 0, home + usual === picture];
  if (isAtStart !== isAtEnd) return isAtStart ? before : before + more;
  if (!isAtStart || Math.abs(before - after) < MIDDLE) return before + more / 2;
  return before < after ? before : before + more;
}

/** What stands so near to the middle is centred, px. */
const MIDDLE = 8;

/** Where the card of any row of a list can come out: it is part of the graphic, and nothing else may lie there. */
function cardsBeside(list: GraphicElement): readonly GraphicElement[] {
  const card = list.type === 'repeater' ? list.popout?.card : undefined;
  const { placement = popoutCardDefaults.placement, gap = 0, w = 0 } = card ?? {};
  if (!card || list.off || (placement !== 'left' && placement !== 'right')) return [];
  const { frame } = list;
  const x = placement === 'left' ? frame.x - gap - w : frame.x + frame.w + gap;
  return [{ id: `${list.id}-cards`, type: 'panel', frame: { ...frame, x, w } }];
}

export interface Placement {
  readonly isHidden: boolean;
  /** Pixels of the picture for one of the graphic. */
  readonly scale: Point;
  readonly place: (rect: Rect) => Rect;
}

/**
 * Where the operator has put it. A design stands where it is drawn: of an overlay that is usually drawn smaller or
 * elsewhere, only what the operator has changed counts.
 */
export function placementOf({ layout }: Pick<SceneConfig, 'layout'>, key: string): Placement {
  const box: LayoutBox = layout[key] ?? {};
  const usual: LayoutBox = defaultSceneConfig.layout[key] ?? {};
  const { scale = 1, scaleX = scale, scaleY = scale } = box;
  const by = { x: scaleX / (usual.scale ?? 1), y: scaleY / (usual.scale ?? 1) };
  return {
    isHidden: box.hidden === true,
    scale: by,
    place: ({ x, y, w, h }) => ({
      x: (box.x ?? 0) + (x - (usual.x ?? 0)) * by.x,
      y: (box.y ?? 0) + (y - (usual.y ?? 0)) * by.y,
      w: w * by.x,
      h: h * by.y,
    }),
  };
}
