// The entrances that people choose by their looks. Each stands for one of the ready-made motions.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type MotionPresetId, type MotionSpec, motionPresets } from '#common/document/format/motion.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { IconName } from '../../../core/ui/icons.ts';
import { type ExitChoice, withEnter } from '../../doc/exits.ts';
import { movesAlike } from '../../doc/motionSide.ts';
import './motionTexts.ts';

interface TileRow {
  readonly id: string;
  readonly icon: IconName;
  readonly preset: MotionPresetId;
}

/**
 * `as const` keeps each id as a literal, from which `EntranceTileId` is made, while `satisfies`
 * still checks the rows. The order counts too: it is that of the buttons, and it decides between
 * tiles that match equally well.
 */
export const entranceTiles = [
  { id: 'fade', icon: 'droplet-half', preset: 'fade-in' },
  { id: 'slide', icon: 'arrow-right', preset: 'slide-left' },
  { id: 'rise', icon: 'arrow-up', preset: 'slide-up' },
  { id: 'wipe', icon: 'transition-right', preset: 'wipe-right' },
  { id: 'pop', icon: 'arrows-maximize', preset: 'pop' },
  { id: 'sharpen', icon: 'focus-2', preset: 'blur-in' },
  { id: 'drive', icon: 'car', preset: 'drive-in' },
  { id: 'flip', icon: 'flip-vertical', preset: 'flip-down' },
] as const satisfies readonly TileRow[];
export type EntranceTileId = (typeof entranceTiles)[number]['id'];

export const entranceName = (id: EntranceTileId, t: Translate) => t(`control.studio.animate.tile.${id}`);

/**
 * Looked up once when the module loads. A preset that is not found, or has no `enter`, gives null.
 */
const tiles = entranceTiles.map(({ id, preset }) => {
  const found = motionPresets.find((one) => one.id === preset);
  return { id, enter: found && 'enter' in found ? found.enter : null };
});

/**
 * The given duration comes last and so wins over the one of the preset. A tile without a motion
 * becomes a plain fade.
 */
function entranceForTile(id: EntranceTileId, durationMs: number): MotionSpec {
  const enter = tiles.find((tile) => tile.id === id)?.enter;
  return { kind: 'fade', ...enter, durationMs };
}

/** It comes in when it did: its turn among the others stays. */
export function withEntrance(
  element: GraphicElement,
  id: EntranceTileId,
  durationMs: number,
  exit?: ExitChoice,
): GraphicElement {
  // An element that came in after 200 ms still does so with its new entrance. A delay of 0 or none
  // adds no field.
  const delayMs = element.enter?.delayMs;
  return withEnter(element, { ...entranceForTile(id, durationMs), ...(delayMs && { delayMs }) }, exit);
}

/** Whatever time it takes. Two tiles may differ in their pace alone: then that decides. */
export function tileOfEntrance(enter: MotionSpec | undefined): EntranceTileId | null {
  if (!enter) return null;
  // Tiles without a motion of their own can't match.
  const alike = tiles.filter((tile) => tile.enter && movesAlike(enter, tile.enter));
  const samePace = alike.find(
    (tile) => tile.enter && 'easing' in tile.enter && tile.enter.easing === enter.easing,
  );
  // With no tile of the same easing, the first that moves alike is taken; null means that none
  // does, as with a motion that no tile stands for.
  return (samePace ?? alike[0])?.id ?? null;
}
