import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ElementProps } from '../elements/registry.ts';
import { EmbeddedOverlay } from './EmbeddedOverlay.tsx';

/** They cover the whole picture, and would play each of their clips and sounds twice. */
const neverEmbedded: ReadonlySet<OverlayKey> = new Set(['stings', 'flag-stings', 'bumper']);

/** Any built-in overlay as a part of the graphic. */
export function BuiltinSceneElement(props: ElementProps<'builtinScene'>) {
  const { id, scene } = props.el;
  if (!isOverlayKey(scene) || neverEmbedded.has(scene)) return null;
  return (
    <EmbeddedOverlay
      {...props}
      scene={scene}
      frame="plane"
      arm={isOverlayCueKey(scene) ? 'forced' : 'live'}
      testId={`builtin-scene-${id}`}
    />
  );
}
