import { useEffect, useRef, useState } from 'react';
import { isCustomCellValue } from '#common/document/data/cells.ts';
import { useFileReading } from '../../../core/ui/useFileReading.ts';
import { logoToPng } from '../../../forms/kit/logoToPng.ts';

/** All pages that show own data load every picture: it may be seen, not printed. */
const limits = { maxW: 512, maxH: 512, maxBytes: 120_000 } as const;

/** Makes a picture for a table of a file. */
export function useTablePicture(onPicture: (dataUrl: string) => void) {
  const { isReading, read, stop } = useFileReading();
  const [hasFailed, setFailed] = useState(false);
  const take = useRef(onPicture);
  useEffect(() => {
    take.current = onPicture;
  });
  const choose = async (file: File) => {
    setFailed(false);
    const picture = await read(logoToPng(file, limits).catch(() => null));
    const isFit =
      picture !== null && picture.length <= limits.maxBytes && isCustomCellValue('image', picture);
    setFailed(!isFit);
    if (isFit) take.current(picture);
  };
  return {
    isReading,
    hasFailed,
    choose,
    stop() {
      stop();
      setFailed(false);
    },
  };
}
