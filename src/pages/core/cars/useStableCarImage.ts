import { useEffect, useState } from 'react';
import { onServiceBack } from '../live/pageClient.ts';

interface Shown {
  key: string;
  /** Null after a picture that failed. */
  src: string | null;
}

/**
 * The picture to show for a car. When the same car gets another one, the old one stays until that has loaded; another
 * car's picture comes at once. Null when the picture can't be had; one that the service has owed comes once it is back.
 */
export function useStableCarImage(src: string | null, carKey: string): string | null {
  const [shown, setShown] = useState<Shown>({ key: carKey, src });
  useEffect(() => {
    if (!src) {
      setShown({ key: carKey, src: null });
      return;
    }
    const image = new Image();
    let stopWaiting: (() => void) | undefined;
    image.onload = () => {
      stopWaiting?.();
      setShown({ key: carKey, src });
    };
    image.onerror = () => {
      setShown({ key: carKey, src: null });
      stopWaiting ??= onServiceBack(() => {
        image.src = src;
      });
    };
    image.src = src;
    return () => {
      stopWaiting?.();
      image.onload = image.onerror = null;
    };
  }, [src, carKey]);
  return shown.key === carKey ? shown.src : src;
}
