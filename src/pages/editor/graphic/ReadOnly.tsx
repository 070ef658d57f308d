// The editors of somebody who may only look: all stays visible, and nothing can be changed.
import { type ReactNode, useEffect, useRef } from 'react';
import { roleLabel } from '../../core/texts/roles/roleLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { refusedWrites, studioAccess } from '../api/studioAccess.ts';
import { useStore } from '../state/store.ts';
import './graphicTexts.ts';

export function useReadOnly(): boolean {
  return useStore(studioAccess, ({ canEdit }) => !canEdit);
}

/** Says why, above content that takes neither pointer nor keyboard. */
export function ReadOnlyFrame({ onHome, children }: { onHome?: () => void; children: ReactNode }) {
  const isReadOnly = useReadOnly();
  const content = useRef<HTMLDivElement>(null);
  // The remover that holdKeys returns is the effect's cleanup, so keys are held only while the
  // frame is mounted and read only. The getter reads the ref anew at each key press.
  useEffect(() => (isReadOnly ? holdKeys(() => content.current) : undefined), [isReadOnly]);
  return (
    <>
      <ReadOnlyBanner onHome={onHome} />
      <div ref={content} className="ed-read-only" inert={isReadOnly}>
        {children}
      </div>
    </>
  );
}

export function ReadOnlyBanner({ onHome }: { onHome?: () => void }) {
  const t = useTranslate();
  const { canEdit, reason, role } = useStore(studioAccess, (access) => access);
  const hasRefused = useStore(refusedWrites, (count) => count > 0);
  if (canEdit) return null;
  return (
    <Banner
      level="warn"
      fact={t('control.studioAccess.banner.title')}
      actions={
        onHome && (
          <Button size="s" onClick={onHome}>
            {t('control.studioAccess.banner.home')}
          </Button>
        )
      }
    >
      {t(`control.studioAccess.banner.${reason ?? 'operatorMode'}`, { role: roleLabel(t, role) })}{' '}
      {t('control.studioAccess.banner.crew')} {hasRefused && t('control.studioAccess.refused')}
    </Banner>
  );
}

/** Keys that change something, wherever the page listens for them. */
function holdKeys(content: () => Element | null): () => void {
  const hold = (event: KeyboardEvent) => {
    const { target } = event;
    // Fields keep their keys: Backspace in a search field beside the frame must still delete a
    // letter.
    if (!changesSomething(event) || (target instanceof Element && target.closest(typed))) return;
    // Inert content cannot hold the focus, so keys pressed with nothing focused come from the body
    // and are held as well. A focused button outside the frame is neither page nor content, and
    // keeps its keys.
    const isPage =
      !(target instanceof Element) || target === document.body || target === document.documentElement;
    if (!isPage && !content()?.contains(target)) return;
    event.preventDefault();
    // Capturing on window comes before listeners on document or below it, so they never hear the
    // key.
    event.stopImmediatePropagation();
  };
  addEventListener('keydown', hold, { capture: true });
  // Removal needs the same capture flag, otherwise the listener would stay.
  return () => removeEventListener('keydown', hold, { capture: true });
}

const typed = 'input, textarea, select, [contenteditable]';

function changesSomething({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  if (altKey) return false;
  // Shift makes the key a capital, hence the i flag: Ctrl+Shift+Z is held like Ctrl+Z, while
  // Ctrl+C passes. Without Ctrl or Meta only the two deleting keys count.
  return ctrlKey || metaKey ? /^[zyd]$/i.test(key) : key === 'Delete' || key === 'Backspace';
}
