import type { ElementProps } from '../elements/registry.ts';
import { EmbeddedOverlay } from './EmbeddedOverlay.tsx';
import { engineTypeInfo } from './engineTypes.ts';

/** The built-in overlay of the element's type, as a part of the graphic. */
export function EngineElement(props: ElementProps<'engine'>) {
  const { el } = props;
  const info = engineTypeInfo(el.type);
  return info && <EmbeddedOverlay {...props} {...info} testId={info.testId + el.id} />;
}
