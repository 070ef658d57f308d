/*
 * Gives its children the graphic to draw, inside a scene override that holds the popout open.
 * While `canvasShows.popout` is set, both the scene config and the graphic are copied with
 * changes; otherwise both go through as they came. The copies serve the drawing alone, and the
 * draft is not written to.
 */
import { type ReactNode, use, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useStore } from '../state/store.ts';

interface Props {
  def: GraphicDoc;
  children: (def: GraphicDoc) => ReactNode;
}

/** The figure that pops out beside the rows of lists stays there while it is designed. */
export function HeldPopout({ def, children }: Props) {
  const held = useStore(canvasShows, ({ popout }) => popout);
  const config = useSceneValue((scene) => scene);
  const around = use(SceneConfigOverrideContext);
  const scene = useMemo(() => {
    // Setting the context to undefined here would cut off an override from further out.
    if (!held) return around;
    const { leaderboard } = config;
    // Each level is spread, so that only `held` differs from the config that was read.
    return { ...config, leaderboard: { ...leaderboard, popout: { ...leaderboard.popout, held } } };
  }, [around, config, held]);
  const shown = useMemo(() => (held ? withFollowingPopouts(def) : def), [def, held]);
  return <SceneConfigOverrideContext value={scene}>{children(shown)}</SceneConfigOverrideContext>;
}

/** Lists that don't follow the tower would hear nothing of it. */
function withFollowingPopouts(def: GraphicDoc): GraphicDoc {
  // Just an explicit false is turned round; a repeater without a popout, or with the setting left
  // out, stays the same object.
  const elements = mapSame(def.elements, (element) =>
    element.type === 'repeater' && element.popout?.followLeaderboard === false
      ? { ...element, popout: { ...element.popout, followLeaderboard: true } }
      : element,
  );
  return { ...def, elements };
}
