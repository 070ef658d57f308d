import { useEffect, useEffectEvent, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { showToast } from '../../../core/ui/toasts.ts';
import { designs, reloadDesigns, versionOnAir } from '../../graphic/designs.ts';
import { coverText } from '../../publish/coverText.ts';
import '../sheet/checks.css';
import { coversOnceOn } from './coversOnceOn.ts';
import { OverlayRuler } from './OverlayRuler.tsx';
import { useOnScreen } from './useOnScreen.ts';

/** What is found by then is told; measuring all that is switched on can take longer. */
const TELL_MS = 2000;
/** A computer that is too busy to measure the others has a show to draw. */
const GIVE_UP_MS = 20_000;

interface Props {
  readonly docId: string;
  readonly onDone: () => void;
}

/** Says what the graphic gets in the way of, once it has been switched on in a running show. */
export function CoverNotice({ docId, onDone }: Props) {
  const [doc, setDoc] = useState<GraphicDoc>();
  const load = useEffectEvent(async (isWanted: () => boolean) => {
    await reloadDesigns();
    if (!isWanted()) return;
    const onAir = versionOnAir(docId)(designs.get());
    if (onAir) setDoc(onAir);
    else onDone();
  });
  useEffect(() => {
    let isWanted = true;
    void load(() => isWanted);
    return () => {
      isWanted = false;
    };
  }, []);
  return doc && <Notice doc={doc} onDone={onDone} />;
}

function Notice({ doc, onDone }: { doc: GraphicDoc; onDone: () => void }) {
  const t = useTranslate();
  const board = useOnScreen(doc, null);
  const found = coversOnceOn(doc, board);
  const hasFound = found.covers.length > 0;
  const tell = useEffectEvent(() => {
    if (hasFound) showToast({ text: `${doc.name}: ${coverText(found, t)}`, isWarning: true });
    onDone();
  });
  const { isMeasured } = board;
  useEffect(() => {
    if (isMeasured) return tell();
    const timer = setTimeout(() => tell(), hasFound ? TELL_MS : GIVE_UP_MS);
    return () => clearTimeout(timer);
  }, [isMeasured, hasFound]);
  return <OverlayRuler keys={board.overlays} />;
}
