import type { GraphicDoc } from '#common/document/format/document.ts';
import { AlwaysShowContext } from '../contexts.ts';
import { Graphic } from '../core/Graphic.tsx';
import { useLiveDocument } from './useGraphicLive.ts';

/** A published graphic as the operator has it on air. */
export function LiveGraphic({ def: published }: { def: GraphicDoc }) {
  const { def, always } = useLiveDocument(published);
  return (
    <AlwaysShowContext value={always}>
      <Graphic def={def} />
    </AlwaysShowContext>
  );
}
