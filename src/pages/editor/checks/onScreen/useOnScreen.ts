/*
 * Gathers what stands on the picture beside the edited graphic, from the scene, the theme's
 * overrides, the published graphics and the measured boxes of built-in overlays. It first decides
 * which built-in overlays are drawn, alone or inside graphics, and then hands their boxes to
 * `onScreenGraphics`, which answers the others. Until each of those overlays has been measured the
 * result is provisional, and `isMeasured` says so.
 */
import { useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { findOverlay, graphicKey, isFullStage } from '#common/domain/overlays/lookup.ts';
import { type OverlayKey, overlayRegistry } from '#common/domain/overlays/registry.ts';
import { isCalledUp, isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { designs, graphicsOnAir } from '../../graphic/designs.ts';
import { useStore } from '../../state/store.ts';
import { type Board, type OnScreenGraphic, onScreenGraphics, overlaysIn } from './board.ts';
import { useMeasuredOverlays } from './OverlayRuler.tsx';

export interface Around {
  readonly config: SceneConfig;
  readonly others: readonly OnScreenGraphic[];
  /** What built-in overlays take of the picture, alone and within graphics. */
  readonly drawn: Board['builtIn'];
  /** Those whose place has to be measured. */
  readonly overlays: readonly OverlayKey[];
  /** False while the place of one of them isn't known: nobody can tell then where there is room. */
  readonly isMeasured: boolean;
}

/** All that is switched on beside the graphic. `overlayKey`: the overlay whose place it takes. */
export function useOnScreen(doc: GraphicDoc, overlayKey: string | null): Around {
  const t = useTranslate();
  const config: SceneConfig = useSceneValue((now) => now);
  const { theme } = useTheme();
  const published = useStore(designs, graphicsOnAir);
  const measured = useMeasuredOverlays();
  const { id } = doc;
  // Joined to one string so that the memo below compares it by value: an edit that leaves the
  // overlays within the graphic alone doesn't compute everything again.
  const own = overlaysIn(doc).join();
  return useMemo(() => {
    const byId = new Map(published.map((doc) => [doc.id, doc]));
    const links = Object.entries(sceneAndPageOverrides(theme));
    // A link to a graphic that isn't published is left out, so its built-in overlay still counts
    // as drawn.
    const linked = Object.fromEntries(
      links.flatMap(([key, docId]) => (byId.has(docId) ? [[key, byId.get(docId)]] : [])),
    );
    // Built-in overlays that stand for themselves: not those over the full stage, not those
    // replaced by a linked graphic, and not the one whose place the edited graphic takes.
    const alone = overlayRegistry.flatMap(({ key }) => {
      const entry = findOverlay(key);
      const isDrawnHere = entry && !isFullStage(entry) && !linked[key] && key !== overlayKey;
      return isDrawnHere && isCalledUp(config, key) ? [key] : [];
    });
    // A graphic is on by its own switch, or because the theme puts it in the place of an overlay.
    const isOn = (one: GraphicDoc) =>
      isOverlayOn(config, graphicKey(one.id)) || links.some(([, docId]) => docId === one.id);
    const inGraphics = new Set([...own.split(','), ...published.filter(isOn).flatMap(overlaysIn)]);
    // Going through the registry gives each key once and in a fixed order, even if it is drawn
    // both alone and in a graphic.
    const overlays = overlayRegistry.flatMap(({ key }) =>
      alone.includes(key) || inGraphics.has(key) ? [key] : [],
    );
    // In `measured`, undefined means not measured yet, while null is an answer. Both become
    // undefined here, so `isMeasured` has to look at `measured` itself.
    const drawn = Object.fromEntries(overlays.map((key) => [key, measured[key] ?? undefined]));
    const nameOf = (key: string) => overlayDisplayName(key, undefined, t);
    const board = { config, linked, published, builtIn: drawn, nameOf };
    return {
      config,
      drawn,
      overlays,
      others: onScreenGraphics(board, { id, overlayKey }),
      isMeasured: overlays.every((key) => measured[key] !== undefined),
    };
  }, [config, theme, published, measured, id, own, overlayKey, t]);
}
