import { useEffect, useEffectEvent, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { showToast } from '../../../core/ui/toasts.ts';
import { designs, reloadDesigns, versionOnAir } from '../../graphic/designs.ts';
import { coverText, insteadText, NAMED, namesOf } from '../../publish/coverText.ts';
import '../checkTexts.ts';
import '../sheet/checks.css';
import { overlaysIn } from './board.ts';
import { coversOnceOn } from './coversOnceOn.ts';
import { OverlayRuler, useMeasuredOverlays } from './OverlayRuler.tsx';
import { useOnScreen } from './useOnScreen.ts';

/** What is found by then is told; measuring all that is switched on can take longer. */
const TELL_MS = 2000;
/** A computer that is too busy to measure the others has a show to draw. */
const GIVE_UP_MS = 20_000;

interface Props {
  readonly docIds: readonly string[];
  /** The built-in overlays that were switched on beside them; without any they were. */
  readonly pressed?: readonly string[];
  readonly onDone: () => void;
}

/** Says what own graphics get in the way of, once one of the two has been switched on in a running show. */
export function CoverNotice({ docIds, pressed, onDone }: Props) {
  const [docs, setDocs] = useState<readonly GraphicDoc[]>([]);
  const load = useEffectEvent(async (isWanted: () => boolean) => {
    await reloadDesigns();
    if (!isWanted()) return;
    const onAir = docIds.flatMap((docId) => versionOnAir(docId)(designs.get()) ?? []);
    setDocs(onAir);
    if (onAir.length === 0) onDone();
  });
  useEffect(() => {
    let isWanted = true;
    void load(() => isWanted);
    return () => {
      isWanted = false;
    };
  }, []);
  const [doc] = docs;
  if (!doc) return null;
  const onNext = () => (docs.length > 1 ? setDocs(docs.slice(1)) : onDone());
  return <Notice key={doc.id} doc={doc} pressed={pressed} onDone={onNext} />;
}

interface NoticeProps extends Pick<Props, 'pressed' | 'onDone'> {
  readonly doc: GraphicDoc;
}

function Notice({ doc, pressed, onDone }: NoticeProps) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const board = useOnScreen(doc, null);
  const all = coversOnceOn(doc, board);
  const isAsked = ({ key }: { key: string }) => !pressed || pressed.includes(key);
  const found = { covers: all.covers.filter(isAsked), hiddenBy: all.hiddenBy.filter(isAsked) };
  const hasFound = found.covers.length > 0;
  const tell = useEffectEvent(() => {
    // It is on by now: what it covers isn't a question any more.
    const isGrown = found.covers.some(({ grown }) => grown);
    const names = namesOf(
      found.covers.map(({ name }) => name),
      t,
    );
    const text =
      found.hiddenBy.length > 0
        ? coverText(found, t)
        : t(`control.te.preflight.overlap${isGrown ? 'Grown' : ''}`, { names });
    const instead = {
      label: insteadText(t),
      onPress: () => void actions.takeOff(found.covers.map(({ key }) => key)),
    };
    // Nothing goes off air that isn't named, or that was pressed just now.
    const action = pressed || found.covers.length > NAMED ? undefined : instead;
    if (hasFound) showToast({ text: `${doc.name}: ${text}`, isWarning: true, ...(action && { action }) });
    onDone();
  });
  // Beside the show nothing is measured that nobody asks for.
  const inside = overlaysIn(doc);
  const asked = board.overlays.filter((key) => isAsked({ key }) || inside.includes(key));
  const known = useMeasuredOverlays();
  const isMeasured = asked.every((key) => known[key] !== undefined);
  useEffect(() => {
    if (isMeasured) return tell();
    const timer = setTimeout(() => tell(), hasFound ? TELL_MS : GIVE_UP_MS);
    return () => clearTimeout(timer);
  }, [isMeasured, hasFound]);
  return <OverlayRuler keys={asked} />;
}
