/*
 * Draws what saveStateView makes of saving and publishing: words, a reason if something failed,
 * and whether trying again makes sense. The reason decides the look, the icon and the title; the
 * words stay the visible text.
 */
import { useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import type { SaveState } from '../state/saving.ts';
import { type PublishState, saveStateView } from './saveStateView.ts';

interface Props {
  saving: SaveState;
  published: PublishState;
  changes?: number | null;
  pristine?: boolean;
  /**
   * Without it there is no key to try again, even where the state would allow one.
   */
  onRetry?: () => void;
}

/** How what is edited stands with the service, and with what viewers have. */
export function SaveChip({ saving, published, changes = null, pristine = false, onRetry }: Props) {
  const t = useTranslate();
  // The span takes the keyboard when the retry key is pressed; its tabIndex of -1 allows that
  // without making it a stop for Tab.
  const status = useRef<HTMLSpanElement>(null);
  const { words, reason, canRetry } = saveStateView(saving, published, changes, pristine);
  // An unknown number of changes counts as 0 in the text only; saveStateView gets the null itself.
  // Without words the icon is left out, but the status element stays in the page for later
  // messages.
  const label = words && t(words, { count: changes ?? 0 });
  return (
    <>
      <span
        ref={status}
        role="status"
        tabIndex={-1}
        className={`studio-save ${reason ? 'bad' : ''}`}
        title={reason ? t(reason) : (label ?? undefined)}
      >
        {label && <Icon name={reason ? 'cloud-off' : 'cloud'} />}
        <span>{label}</span>
      </span>
      {canRetry && onRetry && (
        <Button
          size="s"
          aria-label={t('control.studio.save.retryAria')}
          onClick={() => {
            // The key goes as soon as it works: the keyboard stays here.
            status.current?.focus();
            onRetry();
          }}
        >
          {t('control.studio.save.retry')}
        </Button>
      )}
    </>
  );
}
