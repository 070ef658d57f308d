/*
 * Puts a region status into a few words: waiting in the queue wins over an earlier skip, and no
 * status draws nothing.
 */
import { formatClock } from '../../core/texts/locale.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import type { RegionStatus } from './boardCell.ts';
import './boardTexts.ts';

interface Props {
  overlayKey: string;
  /**
   * `boardCell` gives null when the overlay neither queues nor has a skip on record.
   */
  status: RegionStatus | null;
}

/** Whether the overlay waits for its place in the picture, or went without one. */
export function RegionStatusChip({ overlayKey, status }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  if (!status) return null;
  // While `queued` is true an earlier skip isn't mentioned. Otherwise the skip's reason becomes
  // the text and its time goes into the tooltip.
  const { queued, lastSkip } = status;
  return (
    <span data-testid={`ob-region-${overlayKey}`}>
      {queued ? (
        <span data-testid={`ob-region-queued-${overlayKey}`}>{t('control.ob.region.queued')}</span>
      ) : (
        lastSkip && (
          <span
            data-testid={`ob-region-skip-${overlayKey}`}
            title={t('control.ob.region.skipTitle', {
              time: formatClock(locale, lastSkip.at),
            })}
          >
            {t('control.ob.region.skipped', { reason: t(`control.ob.region.reason.${lastSkip.reason}`) })}
          </span>
        )
      )}
    </span>
  );
}
