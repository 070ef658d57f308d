import { useEffect, useState, useSyncExternalStore } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { overlayBaseUrl, resolveMediaPath } from '../../core/server/serverAddress.ts';
import { hearGraphics, readGraphics } from './usePublishedGraphics.ts';

const TIMEOUT_MS = 12_000;
const RETRY_MS = 2000;

/**
 * The document of a published graphic in its latest revision, with addresses for pictures, which are at hand. null: there
 * is none, or it can't be had now; undefined: it is on its way. The revision before stays until then.
 */
export function useGraphicDoc(id: string | undefined): GraphicDoc | null | undefined {
  const graphic = useSyncExternalStore(hearGraphics, () => {
    const graphics = readGraphics();
    return graphics ? (graphics.find((one) => one.id === id) ?? null) : undefined;
  });
  const revision = graphic?.revision;
  const [doc, setDoc] = useState<GraphicDoc | null | undefined>(() => graphic && knownDoc(graphic));
  useEffect(() => {
    if (id === undefined || revision === undefined) {
      setDoc(undefined);
      return;
    }
    let request = new AbortController();
    let timer: ReturnType<typeof setTimeout>;
    let isLeaving = false;
    async function load(wanted: Revision) {
      request = new AbortController();
      timer = setTimeout(() => request.abort(), TIMEOUT_MS);
      const loaded = knownDoc(wanted) ?? (await fetchDoc(wanted, request.signal));
      clearTimeout(timer);
      if (isLeaving) return;
      // While the service is away, what is on air stays.
      setDoc((before) => loaded ?? before ?? null);
      if (!loaded) timer = setTimeout(load, RETRY_MS, wanted);
    }
    void load({ id, revision });
    return () => {
      isLeaving = true;
      clearTimeout(timer);
      request.abort();
    };
  }, [id, revision]);
  if (id === undefined) return null;
  return graphic && doc;
}

/** The same, fetched ahead: `useGraphicDoc` then has it at once. */
export async function fetchPublishedDoc(id: string): Promise<GraphicDoc | undefined> {
  await graphicsKnown();
  const graphic = readGraphics()?.find((one) => one.id === id);
  return graphic && (knownDoc(graphic) ?? fetchDoc(graphic, AbortSignal.timeout(TIMEOUT_MS)));
}

let knownOnce: Promise<void> | undefined;

/** From then on the page goes on hearing of them, through one listener: this is asked with every move of a setting. */
function graphicsKnown(): Promise<void> {
  knownOnce ??= new Promise((resolve) => {
    hearGraphics(resolve);
  });
  return knownOnce;
}

type Revision = Pick<PublishedGraphic, 'id' | 'revision'>;

/** The last revision of each graphic that this page has shown: it comes back at once. */
const known = new Map<string, { readonly revision: string; readonly doc: GraphicDoc }>();

function knownDoc({ id, revision }: Revision): GraphicDoc | undefined {
  const last = known.get(id);
  return last?.revision === revision ? last.doc : undefined;
}

async function fetchDoc({ id, revision }: Revision, signal: AbortSignal): Promise<GraphicDoc | undefined> {
  try {
    const query = new URLSearchParams({ id, revision });
    const response = await fetch(`${overlayBaseUrl()}/api/overlays/document?${query}`, { signal });
    const answer: unknown = response.ok ? await response.json() : null;
    if (!isRecord(answer) || !isRecord(answer.document)) return undefined;
    // The service lists only what is a graphic.
    const { assets, ...others } = answer.document as unknown as GraphicDoc;
    const doc = {
      ...others,
      ...(assets && {
        assets: assets.map((asset) => ({ ...asset, dataUrl: resolveMediaPath(asset.dataUrl) })),
      }),
    };
    // All parts come in together.
    await Promise.all((doc.assets ?? []).map(({ dataUrl }) => decodePicture(dataUrl)));
    known.set(id, { revision, doc });
    return doc;
  } catch {
    return undefined;
  }
}

function decodePicture(address: string): Promise<void> {
  const image = new Image();
  image.src = address;
  return image.decode().catch(() => {});
}
