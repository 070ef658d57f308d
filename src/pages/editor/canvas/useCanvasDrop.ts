import { type DragEvent, useEffect, useState } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { carried } from '../graphic/carried.ts';
import { useAddPictureFile } from '../media/useAddPictureFile.ts';

/** Takes what panels let go over the canvas, and pictures from other programs. */
export function useCanvasDrop(toStage: (client: Point) => Point) {
  const [isOver, setOver] = useState(false);
  const addFile = useAddPictureFile();
  useStrayFiles();
  return {
    isOver,
    handlers: {
      onDragOver(event: DragEvent) {
        if (!carried.get() && !hasFiles(event)) return;
        event.preventDefault();
        event.dataTransfer.dropEffect = 'copy';
        setOver(true);
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (!currentTarget.contains(relatedTarget as Node | null)) setOver(false);
      },
      onDrop(event: DragEvent) {
        const drop = carried.get();
        const [file] = event.dataTransfer.files;
        setOver(false);
        if (!drop && !file) return;
        event.preventDefault();
        carried.set(null);
        const at = toStage({ x: event.clientX, y: event.clientY });
        if (drop) drop(at);
        else if (file) void addFile(file, at);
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
