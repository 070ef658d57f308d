import { computePosition, flip, offset, shift } from '@floating-ui/dom';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { followPresses, lastPressed } from '../../core/ui/lastPressed.ts';
import { problemText } from '../doc/problem.ts';
import { canvasRegionId } from '../graphic/canvasRegion.ts';
import { notice, notify } from '../state/notice.ts';
import { useStore } from '../state/store.ts';
import './notice.css';

/** What could not be done, or what has just happened: above dialogs, too, and beside the key that was pressed. */
export function NoticeLine() {
  const t = useTranslate();
  const shown = useStore(notice, (now) => now);
  const box = useRef<HTMLDivElement>(null);
  useEffect(followPresses, []);
  useLayoutEffect(() => {
    const element = box.current;
    if (!shown || !element) return;
    element.showPopover();
    void place(element);
    // What opened since then would lie above the next one.
    return () => element.hidePopover();
  }, [shown]);
  return (
    <div role="status" className="studio-notices">
      <div ref={box} popover="manual" className="studio-notice">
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
    </div>
  );
}

async function place(element: HTMLElement): Promise<void> {
  const key = lastPressed();
  const { x, y } = await computePosition(key ?? footOfWork(), element, {
    strategy: 'fixed',
    placement: key ? 'bottom' : 'top',
    middleware: [offset(8), flip({ padding: 8 }), shift({ padding: 8 })],
  });
  // Its menu has closed in the meantime.
  if (key && !key.checkVisibility()) return place(element);
  element.style.transform = `translate(${Math.round(x)}px, ${Math.round(y)}px)`;
}

/** The lower edge of what is edited, or of the page; what waits there for an answer stays free. */
function footOfWork() {
  const area =
    document.getElementById(canvasRegionId) ?? document.querySelector('.hub-main') ?? document.body;
  const { left, width, bottom } = area.getBoundingClientRect();
  const questions = [...document.querySelectorAll('.ed-save-notices > *, .pv-strip:popover-open')];
  const y = Math.min(bottom, ...questions.map((question) => question.getBoundingClientRect().top)) - 8;
  return { getBoundingClientRect: () => new DOMRect(left + width / 2, y, 0, 0) };
}
