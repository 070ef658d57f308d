// Has the operator's designs at hand, so that they can play at once.
import { useEffect, useState } from 'react';
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useGraphicDoc } from '../../custom/useGraphicDoc.ts';

export const designStingLoader = () => import('./DesignStingFx.tsx').then((m) => m.DesignStingFx);

/** Fonts and code of a graphic are fetched when it is first drawn; by then they are here. */
const WARM_UP_MS = 5000;

export interface StingDesignProps {
  id: string;
  /** Null when it can't play: it is gone, or was not made for the full picture. */
  onDoc: (id: string, doc: GraphicDoc | null) => void;
}

export function StingDesign({ id, onDoc }: StingDesignProps) {
  const found = useGraphicDoc(id);
  const doc = found && isDefaultCanvas(found) ? found : null;
  useEffect(() => onDoc(id, doc), [id, doc, onDoc]);
  useEffect(() => () => onDoc(id, null), [id, onDoc]);
  return doc && <WarmUp key={doc.id} doc={doc} />;
}

function WarmUp({ doc }: { doc: GraphicDoc }) {
  const [isWarm, setWarm] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setWarm, WARM_UP_MS, true);
    return () => clearTimeout(timer);
  }, []);
  if (isWarm) return null;
  const DesignSting = lazyPage(designStingLoader);
  return (
    <div hidden>
      <DesignSting def={doc} entry={unplayed} still />
    </div>
  );
}

const unplayed = { id: '', durationMs: 0, coverStartMs: 0, coverEndMs: 0 };
