import { useEffect, useRef, useState } from 'react';
import { isCustomCellValue } from '#common/document/data/cells.ts';
import { logoToPng } from '../../../forms/kit/logoToPng.ts';

/** All pages that show own data load every picture: it may be seen, not printed. */
const limits = { maxW: 512, maxH: 512, maxBytes: 120_000 } as const;

/** Makes a picture for a table of a file. Of several files that are chosen quickly the last one counts. */
export function useTablePicture(onPicture: (dataUrl: string) => void) {
  const latest = useRef(0);
  const [isReading, setReading] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const take = useRef(onPicture);
  useEffect(() => {
    take.current = onPicture;
  });
  const stop = () => {
    latest.current += 1;
    setReading(false);
    setFailed(false);
  };
  const choose = async (file: File) => {
    stop();
    const mine = latest.current;
    setReading(true);
    const picture = await logoToPng(file, limits).catch(() => null);
    if (mine !== latest.current) return;
    setReading(false);
    const isFit =
      picture !== null && picture.length <= limits.maxBytes && isCustomCellValue('image', picture);
    setFailed(!isFit);
    if (isFit) take.current(picture);
  };
  return { isReading, hasFailed, choose, stop };
}
