import { useEffect, useState } from 'react';

const BLUR_GRACE_MS = 1500;

/** Whether somebody looks: the picture costs as much as a whole broadcast page. Also what wakes it up. */
export function useMonitorActive(alwaysActive: boolean): [active: boolean, resume: () => void] {
  const [active, setActive] = useState(isWatched);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        // The focus may be in the picture itself, from where it leaves without a word.
        if (document.hasFocus()) wait();
        else setActive(false);
      }, BLUR_GRACE_MS);
    };
    const wake = () => {
      clearTimeout(timer);
      setActive(true);
    };
    const onVisibility = () => {
      clearTimeout(timer);
      setActive(document.visibilityState === 'visible');
    };
    addEventListener('focus', wake);
    addEventListener('blur', wait);
    document.addEventListener('visibilitychange', onVisibility);
    return () => {
      clearTimeout(timer);
      removeEventListener('focus', wake);
      removeEventListener('blur', wait);
      document.removeEventListener('visibilitychange', onVisibility);
    };
  }, []);
  return [alwaysActive || active, () => setActive(true)];
}

function isWatched(): boolean {
  return typeof document === 'undefined' || (document.visibilityState === 'visible' && document.hasFocus());
}
