/*
 * Tells in words why a graphic doesn't show and puts the matching remedy beside it. The block
 * decides text, style and fix button, while the callbacks decide what else is offered: no
 * `onIgnore` means no ignore button, and no `onClose` means no close button.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { type BlockReason, explainBlock } from '../availability/reasons.ts';
import { FixButton } from './FixButton.tsx';
import './boardTexts.ts';
import './board.css';

interface Props {
  overlayKey: string;
  /** The overlay's name. */
  label: string;
  /**
   * The one source for reason and remedy, so the text and `FixButton` speak of the same cause.
   */
  block: BlockReason;
  /** Absent where the overlay's settings can't be opened. */
  onOpenSettings?: () => void;
  onClose?: () => void;
  onIgnore?: () => void;
}

/** Why a graphic that was called up doesn't show, and what helps. */
export function WhyCard({ overlayKey, label, block, onOpenSettings, onClose, onIgnore }: Props) {
  const t = useTranslate();
  const { reason, fix } = explainBlock(t, block);
  return (
    <div
      role="note"
      className={`air-why air-why--${block.kind}`}
      aria-label={t('control.air.why.aria', { label })}
      onKeyDown={(event) => {
        // A card that can't be closed lets Escape through, so something around it can still act on
        // the key.
        if (event.key !== 'Escape' || !onClose) return;
        // Keeps the Escape that closes the card from also closing what lies around it.
        event.stopPropagation();
        onClose();
      }}
    >
      <Icon name="alert-triangle" size={18} />
      <p className="air-why-text">
        <b>{t('control.air.why.head', { label })}.</b> {reason} <b>{t('control.air.why.fixHead')}</b> {fix}
      </p>
      <FixButton
        overlayKey={overlayKey}
        label={label}
        block={block}
        onOpenSettings={onOpenSettings}
        onClose={onClose}
      />
      {onIgnore && (
        <Button kind="quiet" title={t('control.air.ignore.title')} onClick={onIgnore}>
          {t('control.air.ignore')}
        </Button>
      )}
      {onClose && <Button kind="quiet" icon="x" label={t('control.air.why.close')} onClick={onClose} />}
    </div>
  );
}
