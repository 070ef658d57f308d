/*
 * Draws a box of the element's size with the overlay's name and, if its type has one, a hint.
 * EmbeddedOverlay mounts it only while armed and without content.
 */
import type { BuiltinSceneElement, SceneElement } from '#common/document/format/elements.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { engineTypeInfo } from './engineTypes.ts';
import texts from './texts.en.json' with { type: 'json' };

// Runs once as the module loads, so the texts are there before the first ghost is drawn.
addTexts(texts);

/** In editors: stands for an overlay that shows nothing now, and says when it will. */
export function EngineGhost({ el, scene }: { el: SceneElement | BuiltinSceneElement; scene: OverlayKey }) {
  const t = useTranslate();
  const { w, h } = el.frame;
  // A type without an entry, or an entry without this key, leaves the ghost with its name alone.
  const armingKey = engineTypeInfo(el.type)?.armingKey;
  return (
    <div className="doc-engine-probe" style={{ width: w, height: h }} {...{ [EMPTY_ATTRIBUTE]: '' }}>
      <div className="doc-engine-ghost" data-testid={`engine-ghost-${el.id}`} data-engine-ghost={el.type}>
        <span className="doc-engine-ghost-label">{overlayDisplayName(scene, undefined, t)}</span>
        {armingKey && <span className="doc-engine-ghost-hint">{t(armingKey)}</span>}
      </div>
    </div>
  );
}
