import { type ReactNode, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { saveFile } from '../../core/storage/saveFile.ts';
import { ExportStage } from './ExportStage.tsx';
import { pictureOf } from './pictureOf.ts';

interface Job {
  readonly doc: GraphicDoc;
  /** Each gets a stage of its own. */
  readonly number: number;
  readonly onEnd: (isSaved: boolean) => void;
}

export interface ImageExport {
  /** Saves each as a picture of exactly its size, one after another. While that runs, another call does nothing. */
  readonly exportImages: (docs: readonly GraphicDoc[]) => Promise<{ exported: number; failed: number }>;
  readonly busy: boolean;
  /** To be drawn by whoever exports. */
  readonly stage: ReactNode;
}

export function useImageExport(): ImageExport {
  const isRunning = useRef(false);
  const count = useRef(0);
  const [job, setJob] = useState<Job | null>(null);
  const [busy, setBusy] = useState(false);

  const exportImages: ImageExport['exportImages'] = async (docs) => {
    const result = { exported: 0, failed: 0 };
    if (isRunning.current) return result;
    isRunning.current = true;
    setBusy(true);
    for (const doc of docs) {
      count.current += 1;
      const number = count.current;
      const isSaved = await new Promise<boolean>((onEnd) => setJob({ doc, number, onEnd }));
      result[isSaved ? 'exported' : 'failed'] += 1;
    }
    setJob(null);
    setBusy(false);
    isRunning.current = false;
    return result;
  };

  const save = async ({ doc, onEnd }: Job, element: HTMLElement) => {
    const picture = await pictureOf(element);
    if (picture) saveFile(`${nameSlug(doc.name, 'graphic')}.png`, picture);
    onEnd(picture !== null);
  };
  const stage = job && (
    <ExportStage
      key={job.number}
      doc={job.doc}
      onReady={(element) => void save(job, element)}
      onFailed={() => job.onEnd(false)}
    />
  );
  return { exportImages, busy, stage };
}
