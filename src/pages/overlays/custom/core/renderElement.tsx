import { type ComponentType, memo } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import {
  type Assets,
  type DrawElement,
  type ElementProps,
  elementKind,
  elementLoaders,
} from '../elements/registry.ts';
import { AroundCut, isCutFromSurroundings } from '../look/AroundCut.tsx';
import { ElementKeyframes } from '../look/ElementKeyframes.tsx';
import { ElementStates } from '../look/ElementStates.tsx';
import { EmphasisWrapper, emphasisNeedsWrapper } from '../look/emphasis.tsx';
import { VisibilityGate } from './VisibilityGate.tsx';

type AnyLoader = () => Promise<ComponentType<Omit<ElementProps<'text'>, 'el'> & { el: GraphicElement }>>;

/** What is drawn of the element, whatever its type; nothing for a type without code. */
export const renderElement: DrawElement = (el, assets, staggerMs = 0, exiting = false) => {
  if (el.off) return null;
  const render = (next: GraphicElement) => renderElement(next, assets, staggerMs, exiting);
  if (!exiting && emphasisNeedsWrapper(el)) {
    const { emphasis: _, ...rest } = el;
    return <EmphasisWrapper el={el}>{render(rest as GraphicElement)}</EmphasisWrapper>;
  }
  if (isCutFromSurroundings(el)) return <AroundCut el={el} assets={assets} render={render} />;
  if (el.states?.length) return <ElementStates el={el} render={render} />;
  if (el.keyframes?.length) return <ElementKeyframes el={el} exiting={exiting} render={render} />;

  // Each line of the table draws the elements that its own key names.
  const load = elementLoaders[elementKind(el.type)] as AnyLoader | undefined;
  if (!load) return null;
  const Element = lazyPage(load);
  return <Element el={el} assets={assets} staggerMs={staggerMs} exiting={exiting} drawChild={renderGated} />;
};

/**
 * The same for as long as the element's condition holds, alone with its errors: what graphics, stacks and lists draw of
 * what is in them.
 */
export const renderGated: DrawElement = (el, assets, staggerMs = 0, exiting = false) => (
  <Gated key={el.id} el={el} assets={assets} staggerMs={staggerMs} exiting={exiting} />
);

interface GatedProps {
  el: GraphicElement;
  assets: Assets;
  staggerMs: number;
  exiting: boolean;
}

/** Whoever edits one element has the others left as they are drawn. */
const Gated = memo(function Gated({ el, assets, staggerMs, exiting }: GatedProps) {
  return (
    <SceneErrorBoundary label={`element ${el.id}`} source="graphic">
      <VisibilityGate el={el} draw={(leaving) => renderElement(el, assets, staggerMs, exiting || leaving)} />
    </SceneErrorBoundary>
  );
});
