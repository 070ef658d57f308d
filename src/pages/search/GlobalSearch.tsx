/*
 * A button and a key listener on the window set the same state, and the dialog is mounted only
 * while it is true. Each opening thus starts with an empty field and the first row selected; the
 * key pressed again leaves an open dialog as it is.
 */
import { useEffect, useState } from 'react';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Icon } from '../core/ui/Icon.tsx';
import { SearchDialog } from './SearchDialog.tsx';
import './searchTexts.ts';
import './search.css';

/** Opens the search, by a press or by its key. */
export function GlobalSearch() {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      // With Caps Lock the key arrives as "K".
      const isKey = event.key.toLowerCase() === 'k' && (event.ctrlKey || event.metaKey);
      if (!isKey || event.altKey || event.shiftKey || event.defaultPrevented) return;
      // Keeps the browser from using the same keys for itself.
      event.preventDefault();
      setOpen(true);
    };
    addEventListener('keydown', onKeyDown);
    return () => removeEventListener('keydown', onKeyDown);
  }, []);
  return (
    <>
      <button
        type="button"
        className="ui-well gs-open"
        title={t('control.gsearch.open')}
        aria-label={t('control.gsearch.open')}
        aria-haspopup="dialog"
        onClick={() => setOpen(true)}
      >
        <Icon name="search" />
        <span className="gs-open-words">{t('control.gsearch.open')}</span>
        <kbd>{t('control.gsearch.keys')}</kbd>
      </button>
      {isOpen && <SearchDialog onClose={() => setOpen(false)} />}
    </>
  );
}
