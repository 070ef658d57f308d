/*
 * Draws one entry of race control's log as a row whose tag, look and buttons follow from its
 * status. An armed entry counts down and can be stopped, a pending or suggested one can be
 * confirmed or dismissed, and a refused one can be tried again. The buttons only pass the entry's
 * key to the action log; the row changes when the log hands down a new entry.
 */
import { clockText } from '#common/lib/timeText.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { LogRow } from '../../core/ui/LogRow.tsx';
import { type AutoRaceControlLogEntry, confirmAction, dismissAction, vetoAction } from './actionLog.ts';
import { actionText, refusalText } from './actionTexts.ts';
import { useClock } from './useClock.ts';

/** One thing that race control wants to do, waits with, or has done. */
export function ActionRow({ entry }: { entry: AutoRaceControlLogEntry }) {
  const t = useTranslate();
  const { key, status, carNumber, driverName, reason, line, wall, fireAt, lap, refusal } = entry;
  const now = useClock(status === 'armed');
  // Rounded up, so 2.1 seconds left read as 3, and 0 appears only when the time is up. An entry
  // without fireAt gives 0 too, and a moment already past never shows a negative number.
  const sec = Math.max(0, Math.ceil(((fireAt ?? now) - now) / 1000));
  const isWaiting = status === 'armed' || status === 'pending' || status === 'suggested';
  const why = refusal && refusalText(refusal, t);
  return (
    <LogRow
      time={clockText(entry.sessionTime)}
      lap={lap ? t('control.log.lap', { n: lap }) : undefined}
      carNumber={carNumber}
      name={driverName ?? t('control.arc.field')}
      tag={status === 'armed' ? t('control.arc.actsIn', { sec }) : t(`control.arc.st.${status}`)}
      warn={status === 'refused'}
      what={[actionText(entry, t), why].filter(Boolean).join(' · ')}
      title={[reason, line, why].filter(Boolean).join('\n')}
      state={isWaiting ? 'wait' : 'past'}
      runsOut={status === 'armed' && fireAt !== undefined ? { from: wall, to: fireAt } : undefined}
      tools={<Tools entryKey={key} status={status} />}
    />
  );
}

function Tools({ entryKey, status }: { entryKey: string; status: AutoRaceControlLogEntry['status'] }) {
  const t = useTranslate();
  if (status === 'armed') {
    return (
      <Button size="s" onClick={() => vetoAction(entryKey)}>
        {t('control.arc.feed.veto')}
      </Button>
    );
  }
  // Trying again goes through the same confirmAction as a first confirmation.
  if (status === 'refused') {
    return (
      <Button size="s" className="stays" onClick={() => confirmAction(entryKey)}>
        {t('control.arc.feed.again')}
      </Button>
    );
  }
  // What is done or over needs no answer, so its row has no buttons.
  if (status !== 'pending' && status !== 'suggested') return null;
  return (
    <>
      <Button size="s" onClick={() => confirmAction(entryKey)}>
        {t('control.arc.feed.confirm')}
      </Button>
      <Button
        size="s"
        kind="quiet"
        icon="x"
        label={t('control.arc.feed.dismiss')}
        onClick={() => dismissAction(entryKey)}
      />
    </>
  );
}
