/*
 * Turns the part styles of a graphic's elements into CSS rules that reach only the overlay within
 * each element. Elements that bring styles and lead to a scene get a style element of their own,
 * which is filled from enginePartRules. The children follow the sheets unchanged.
 */
import equal from 'fast-deep-equal';
import { use, useLayoutEffect, useRef } from 'react';
import type { GraphicElement, PartStyles } from '#common/document/format/elements.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { type CssRule, writeCssRules } from '../../../core/theme/cssRules.ts';
import { themedCssRules } from '../../../core/theme/sceneRules.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { GraphicIdContext } from '../contexts.ts';
import type { SurroundingProps } from '../surroundings.ts';
import { engineTypeInfo } from './engineTypes.ts';

/** How the graphic wants parts of its built-in overlays to look, whatever their theme says. */
export function EnginePartStyles({ def, children }: SurroundingProps) {
  return (
    <>
      {def.elements.map((el) => {
        const restyled = restyledScene(el);
        return restyled && <PartStyleSheet key={el.id} id={el.id} {...restyled} />;
      })}
      {children}
    </>
  );
}

interface Restyled {
  scene: string;
  partStyles: PartStyles;
}

function restyledScene(el: GraphicElement): Restyled | null {
  if (!('partStyles' in el) || !el.partStyles) return null;
  // A builtinScene element names its scene itself; for other types the engine entry does. Without
  // a scene there is no sheet.
  const scene = el.type === 'builtinScene' ? el.scene : engineTypeInfo(el.type)?.scene;
  return scene ? { scene, partStyles: el.partStyles } : null;
}

function PartStyleSheet({ id, scene, partStyles }: Restyled & { id: string }) {
  const style = useRef<HTMLStyleElement>(null);
  const graphicId = use(GraphicIdContext);
  const themeId = useOverlayThemeId(scene);
  // Compared by content, so a new list with the same rules doesn't count as a change.
  const rules = useSceneValue(
    (config) => enginePartRules({ id, graphicId, scene, partStyles }, { themeId, config }),
    equal,
  );
  // A layout effect writes the rules before the browser paints, so the overlay isn't seen without
  // them first.
  useLayoutEffect(() => {
    if (style.current?.sheet) writeCssRules(style.current.sheet, rules);
  }, [rules]);
  return <style ref={style} data-engine-part-styles={id} data-empty="" />;
}

/** Other graphics on the page may have elements of the same id. */
export function enginePartRules(
  { id, graphicId, scene, partStyles }: Restyled & { id: string; graphicId: string },
  drawing: { themeId: string; config: SceneConfig },
): readonly CssRule[] {
  // Matches the two attributes that EmbeddedOverlay sets on its box. Escaping keeps an id with a
  // quote in it from ending the selector early.
  const element = `[data-engine-el="${CSS.escape(id)}"][data-engine-graphic="${CSS.escape(graphicId)}"]`;
  const scopePrefix = `.custom-overlay.lay-themed ${element}`;
  return themedCssRules({ [scene]: partStyles }, { ...drawing, scopePrefix });
}
