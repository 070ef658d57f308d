// The end of a sequence while later ones are still on: what they hold waits for their end.
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Sequence } from '#common/domain/scene/sequences.ts';

/** What was fired together, and how it was before. */
export interface LaterFire {
  readonly sequences: readonly Sequence[];
  readonly frame: LayoutSnapshot;
}

interface End {
  /** What can be put back now. */
  readonly undo: LayoutSnapshot;
  /** For each of the later ones, to what it now goes back. */
  readonly frames: readonly LayoutSnapshot[];
}

export function endUnder(config: SceneConfig, ended: LayoutSnapshot, later: readonly LaterFire[]): End {
  const frames = later.map(({ frame }) => frame);
  const features: Record<string, boolean> = {};
  for (const [key, before] of Object.entries(ended.features)) {
    const wishes = later.map(({ sequences }) => wishFor(key, sequences));
    const heir = wishes.findIndex((wish) => wish !== undefined);
    const frame = frames[heir];
    if (frame) {
      const { [key]: _old, ...others } = frame.features;
      frames[heir] = { ...frame, features: wishes[heir] === before ? others : { ...others, [key]: before } };
    }
    const wish = wishes.findLast((one) => one !== undefined);
    if (wish !== (config.features[key] ?? false)) features[key] = before;
  }

  const layout: Record<string, LayoutSnapshot['layout'][string]> = {};
  for (const [key, box] of Object.entries(ended.layout)) {
    const heir = frames.findIndex((frame) => Object.hasOwn(frame.layout, key));
    const frame = frames[heir];
    if (!frame) {
      layout[key] = box;
      continue;
    }
    const moves = frame.moves.map((move) => (move.key === key ? { ...move, ...box } : move));
    frames[heir] = { ...frame, layout: { ...frame.layout, [key]: box }, moves };
  }

  const undo = {
    features,
    layout,
    moves: ended.moves.filter(({ key }) => Object.hasOwn(layout, key)),
    commands: ended.commands.filter((id) => !later.some(({ frame }) => frame.commands.includes(id))),
  };
  return { undo, frames };
}

/** Whether they want that overlay on or off; undefined: they leave it as it is. */
function wishFor(key: string, sequences: readonly Sequence[]): boolean | undefined {
  if (sequences.some(({ shows }) => shows.includes(key))) return true;
  return sequences.some(({ hides, hideOthers }) => hideOthers || hides.includes(key)) ? false : undefined;
}
