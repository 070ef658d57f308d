/*
 * Turns graphics into PNG files, one after another. A request waits for the one before it, then
 * mounts a stage for each doc in a React root outside the page and counts what was saved and what
 * failed. The queue and the busy flag belong to the module, so all users of the hook share them.
 */
import { use } from 'react';
import { createRoot } from 'react-dom/client';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { saveFile } from '../../core/storage/saveFile.ts';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { createStore, useStore } from '../state/store.ts';
import { ExportStage } from './ExportStage.tsx';
import { pictureOf } from './pictureOf.ts';

export interface ImageExport {
  /** Saves each as a picture of exactly its size, one after another. */
  readonly exportImages: (docs: readonly GraphicDoc[]) => Promise<{ exported: number; failed: number }>;
  readonly busy: boolean;
}

const isRunning = createStore(false);
/** What was asked for last. */
let latest: Promise<unknown> = Promise.resolve();

/** The pictures have the look of the page that asks for them. */
export function useImageExport(): ImageExport {
  // Handed along by value, since a separate root inherits no context from the page.
  const look = use(ThemeStateContext);
  const busy = useStore(isRunning, (runs) => runs);
  const exportImages: ImageExport['exportImages'] = (docs) => {
    // Two requests in the same tick still follow each other. A rejection would hold up all later
    // ones, so a doc that fails is counted and not thrown.
    const pictures = latest.then(() => exportAll(docs, look));
    latest = pictures;
    return pictures;
  };
  return { exportImages, busy };
}

async function exportAll(docs: readonly GraphicDoc[], look: ThemeState | null) {
  const result = { exported: 0, failed: 0 };
  isRunning.set(true);
  for (const doc of docs) result[(await exportOne(doc, look)) ? 'exported' : 'failed'] += 1;
  isRunning.set(false);
  return result;
}

/** Beside all pages: whoever goes to another one meanwhile gets his pictures all the same. */
async function exportOne(doc: GraphicDoc, look: ThemeState | null): Promise<boolean> {
  let end = () => {};
  // Several of the callbacks may fire, but a promise keeps only its first answer.
  const isSaved = await new Promise<boolean>((onEnd) => {
    const onFailed = () => onEnd(false);
    const root = createRoot(document.createElement('div'), { onUncaughtError: onFailed });
    end = () => root.unmount();
    root.render(
      <ThemeStateContext value={look}>
        <ExportStage
          doc={doc}
          onReady={(element) => void save(doc, element).then(onEnd, onFailed)}
          onFailed={onFailed}
        />
      </ThemeStateContext>,
    );
  });
  // Must wait for the answer: the picture is taken from the mounted element.
  end();
  return isSaved;
}

async function save({ name }: GraphicDoc, element: HTMLElement): Promise<boolean> {
  const picture = await pictureOf(element);
  if (picture) saveFile(`${nameSlug(name, 'graphic')}.png`, picture);
  return picture !== null;
}
