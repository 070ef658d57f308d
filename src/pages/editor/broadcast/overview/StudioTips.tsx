/*
 * Shows short tips one after the other and remembers how far the operator has read. The stored
 * position is an index into `tips`, and one past the last means that all are read.
 */
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useGuidanceSlot } from '../../state/guidance.ts';
import '../broadcastTexts.ts';

/**
 * The order matters, as positions are stored as numbers: a tip inserted at the front would shift
 * every reader by one.
 */
const tips = ['page', 'part', 'undo', 'preview', 'air', 'areas'] as const;
/**
 * Nothing stored, or text that is no number, starts at the first tip.
 */
const readPlace = (stored: string | null) => Number(stored) || 0;

/** One tip at a time, until all are read. */
export function StudioTips() {
  const t = useTranslate();
  const [at, setAt] = useStoredState('qor.look.tips.v1', readPlace, String);
  // Undefined from position 6 on, which is where both skipping and dismissing lead.
  const tip = tips[at];
  const isShown = useGuidanceSlot('tips', tip !== undefined);
  if (!isShown || !tip) return null;
  const isLast = at === tips.length - 1;
  return (
    <aside className="ov-tip" aria-label={t('control.te.studio.hint.aria')}>
      <small aria-hidden>
        {at + 1} / {tips.length}
      </small>
      <p>{t(`control.te.studio.tip.${tip}`)}</p>
      {!isLast && (
        <Button size="s" onClick={() => setAt(at + 1)}>
          {t('control.te.studio.hint.next')}
        </Button>
      )}
      <Button kind="quiet" size="s" onClick={() => setAt(tips.length)}>
        {t(`control.te.studio.hint.${isLast ? 'dismiss' : 'skip'}`)}
      </Button>
    </aside>
  );
}
