/*
 * Shows a single graphic, either its published document or a draft that is polled for. Both ways
 * report the canvas and box to the page through `useCanvas` and draw inside an error boundary. The
 * published one also follows the scene's on/off switch, while a draft is shown as soon as it has
 * been fetched.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { canvasOffAir, defaultCanvas, docCanvas, isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { SceneErrorBoundary } from '../../../core/frame/SceneErrorBoundary.tsx';
import { useGraphicBoxes } from '../../../core/page/OverlayStage.tsx';
import { isStillRender } from '../../../core/page/pageKind.ts';
import { useOwnSource } from '../../../core/page/useOwnSource.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { MovingLayer } from '../../program/MovingLayer.tsx';
import { Graphic } from '../core/Graphic.tsx';
import { fetchGraphicDoc } from '../fetchGraphicDoc.ts';
import { LiveGraphic } from '../live/LiveGraphic.tsx';
import { useGraphicDoc } from '../useGraphicDoc.ts';

/** One graphic at its own address: as published for OBS, or as it stands in the editor. */
export function GraphicPage({ id, draft = false }: { id: string; draft?: boolean }) {
  return draft ? <DraftGraphic id={id} /> : <PublishedGraphic id={id} />;
}

function PublishedGraphic({ id }: { id: string }) {
  const key = graphicKey(id);
  const doc = useGraphicDoc(id);
  // A graphic that serves as a sting design counts as off here, even when its overlay is switched
  // on.
  const isOn = useSceneValue(
    (config) => isOverlayOn(config, key) && !config.stings.designs?.some((design) => design.id === id),
  );
  const fits = doc ? !canvasOffAir(doc) : false;
  // Called before the early return, since hooks must run in the same order at each render. With
  // `null` neither a canvas nor a box of its own is reported.
  useCanvas(fits ? doc : null);
  if (!doc || !fits) return null;
  return (
    // A picture for the editors shows it at any time.
    <MovingLayer overlayKey={key} isGraphic shown={isOn || isStillRender()}>
      <OverlayFrame overlayKey={key} regionDoc={doc}>
        <Alone id={id}>
          <LiveGraphic def={doc} />
        </Alone>
      </OverlayFrame>
    </MovingLayer>
  );
}

function DraftGraphic({ id }: { id: string }) {
  const doc = useDraft(id);
  useCanvas(doc);
  return (
    doc && (
      <Alone id={id}>
        <Graphic def={doc} />
      </Alone>
    )
  );
}

function Alone({ id, children }: { id: string; children: ReactNode }) {
  return (
    <SceneErrorBoundary label={`graphic ${id}`} source="overlay-scene">
      {children}
    </SceneErrorBoundary>
  );
}

function useCanvas(doc: GraphicDoc | null | undefined): void {
  const canvas = useMemo(() => (doc && !isDefaultCanvas(doc) ? docCanvas(doc) : null), [doc]);
  // Only width and height are compared, and with the default canvas even if the document has
  // another one.
  const fillsCanvas = doc?.box.w === defaultCanvas.w && doc.box.h === defaultCanvas.h;
  const alone = useOwnSource(doc && !fillsCanvas ? doc.box : null);
  useGraphicBoxes({ canvas, alone });
}

const POLL_MS = 5000;
const TIMEOUT_MS = 12_000;

/** Drafts aren't announced: the page asks for them. What can't be had now leaves the one before. */
function useDraft(id: string): GraphicDoc | null {
  const [draft, setDraft] = useState<{ id: string; raw: string; doc: GraphicDoc } | null>(null);
  useEffect(() => {
    const leave = new AbortController();
    let timer: ReturnType<typeof setTimeout>;
    async function poll() {
      // The request ends when the component leaves or after 12 seconds, whichever comes first.
      const answer = await fetchGraphicDoc(
        id,
        true,
        AbortSignal.any([leave.signal, AbortSignal.timeout(TIMEOUT_MS)]),
      );
      // Without this return, an answer that comes after the cleanup would still set state and
      // start a timer that nobody clears.
      if (leave.signal.aborted) return;
      if (answer.kind === 'missing') setDraft(null);
      if (answer.kind === 'found') {
        const { raw, def } = answer;
        // Returning the same object for unchanged text lets React skip the update, and `doc` keeps
        // its identity for the memos that depend on it.
        setDraft((before) =>
          before?.id === id && before.raw === raw ? before : { id, raw, doc: def as unknown as GraphicDoc },
        );
      }
      // Set only after an answer has been handled, so polls don't overlap: a request of 2 seconds
      // makes the next one start 7 seconds after it began.
      timer = setTimeout(poll, POLL_MS);
    }
    void poll();
    return () => {
      leave.abort();
      clearTimeout(timer);
    };
  }, [id]);
  // After a change of `id` the state still holds the former draft until the first answer; the
  // comparison hides it meanwhile.
  return draft?.id === id ? draft.doc : null;
}
