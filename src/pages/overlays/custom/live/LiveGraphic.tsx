import type { GraphicDoc } from '#common/document/format/document.ts';
import { Graphic } from '../core/Graphic.tsx';

/** A published graphic as it goes on air. */
export function LiveGraphic({ def }: { def: GraphicDoc }) {
  return <Graphic def={def} />;
}
