import { type DragEvent, useEffect, useRef, useState } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { useBuilder } from '../graphic/builder.ts';
import { carried } from '../graphic/carried.ts';
import { useAddPictureFile } from '../media/useAddPictureFile.ts';

/** So far the pointer goes before the canvas shows anew what a drop would do, in pixels of the screen. */
const STEP_PX = 6;

/** Takes what panels let go over the canvas, and pictures from other programs. */
export function useCanvasDrop(toStage: (client: Point) => Point) {
  const builder = useBuilder();
  const [isOver, setOver] = useState(false);
  const triedAt = useRef<Point | null>(null);
  const addFile = useAddPictureFile();
  useStrayFiles();

  /** Where it would go, and what would make room for it. */
  function tryDrop({ clientX: x, clientY: y }: DragEvent) {
    const { drop, isTried } = carried.get() ?? {};
    const last = triedAt.current;
    if (!drop || !isTried || (last && Math.hypot(x - last.x, y - last.y) < STEP_PX)) return;
    triedAt.current = { x, y };
    builder.rehearse(() => drop(toStage({ x, y })));
  }
  function endTry() {
    if (triedAt.current) builder.rehearse(null);
    triedAt.current = null;
  }
  /** One after another: each finds its place beside the one before. */
  async function addFiles(files: readonly File[], at: Point) {
    for (const file of files) await addFile(file, at);
  }
  function accept(event: DragEvent) {
    if (!carried.get() && !hasFiles(event)) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'copy';
    setOver(true);
    tryDrop(event);
  }
  return {
    isOver,
    handlers: {
      // The ground changes under a pointer that rests: without another move browsers ask no more than this.
      onDragEnter: accept,
      onDragOver: accept,
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (currentTarget.contains(relatedTarget as Node | null)) return;
        setOver(false);
        endTry();
      },
      onDrop(event: DragEvent) {
        const drop = carried.get()?.drop;
        const files = [...event.dataTransfer.files];
        setOver(false);
        endTry();
        if (!drop && files.length === 0) return;
        event.preventDefault();
        carried.set(null);
        const at = toStage({ x: event.clientX, y: event.clientY });
        if (drop) drop(at);
        else void addFiles(files, at);
      },
    },
  };
}

const hasFiles = ({ dataTransfer }: Pick<DragEvent, 'dataTransfer'>) => dataTransfer.types.includes('Files');

/** A file that is let go beside the canvas would take the place of the whole page. */
function useStrayFiles(): void {
  useEffect(() => {
    const refuse = (event: globalThis.DragEvent) => {
      const { dataTransfer, defaultPrevented } = event;
      if (defaultPrevented || !dataTransfer || !hasFiles({ dataTransfer })) return;
      event.preventDefault();
      dataTransfer.dropEffect = 'none';
    };
    window.addEventListener('dragover', refuse);
    window.addEventListener('drop', refuse);
    return () => {
      window.removeEventListener('dragover', refuse);
      window.removeEventListener('drop', refuse);
    };
  }, []);
}
