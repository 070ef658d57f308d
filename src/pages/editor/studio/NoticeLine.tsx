import { useEffect } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { problemText } from '../doc/problem.ts';
import { notice, notify } from '../state/notice.ts';
import { useStore } from '../state/store.ts';
import './notice.css';

/** Long enough to read two lines. */
const showMs = 8000;

/** What could not be done, or what has just happened. */
export function NoticeLine() {
  const t = useTranslate();
  const shown = useStore(notice, (now) => now);
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(() => notify(null), showMs);
    return () => clearTimeout(timer);
  }, [shown]);
  return (
    <div role="status" className="studio-notice">
      {shown && (
        <p>
          {problemText(shown, t)}
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.studio.notice.close')}
            onClick={() => notify(null)}
          />
        </p>
      )}
    </div>
  );
}
