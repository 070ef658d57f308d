/*
 * Shows one entry of the race control log as a strip, with the buttons that its status allows. The
 * parent picks the entry; this component only counts down to its time and passes the entry's key
 * to the veto, confirm or dismiss action.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import {
  type AutoRaceControlLogEntry,
  confirmAction,
  dismissAction,
  vetoAction,
} from '../../race-control/actionLog.ts';
import { actionText } from '../../race-control/actionTexts.ts';
import { useSecondsTo } from './useSecondsTo.ts';

/** What race control is about to do, asks for or has just done. */
export function AutoRaceControlNarrator({ item }: { item: AutoRaceControlLogEntry }) {
  const t = useTranslate();
  const { key, status, carNumber, driverName, reason, line } = item;
  // An entry without a time counts as 0, long past, and gives 0 seconds. The number is drawn only
  // for 'armed' entries.
  const sec = useSecondsTo(item.fireAt ?? 0);
  const waits = status === 'armed' || status === 'pending';
  // An 'armed' entry can be vetoed, a 'pending' one confirmed or dismissed, and a 'suggested' one
  // only confirmed. With other statuses just the badge is left.
  return (
    <div className={`ck-place ck-strip ${waits ? 'wait' : ''}`} title={[reason, line].join('\n')}>
      {carNumber && (
        <b className="ui-cut">
          #{carNumber} {driverName}
        </b>
      )}
      <span className="ck-text ui-cut">{actionText(item, t)}</span>
      {status === 'armed' ? (
        <b className="ck-sec">{t('control.cp.rc.actsIn', { sec })}</b>
      ) : (
        <Badge tone={status === 'refused' ? 'warn' : 'plain'}>{t(`control.arc.st.${status}`)}</Badge>
      )}
      {status === 'armed' && (
        <Button size="s" onClick={() => vetoAction(key)}>
          {t('control.arc.feed.veto')}
        </Button>
      )}
      {(status === 'pending' || status === 'suggested') && (
        <Button size="s" onClick={() => confirmAction(key)}>
          {t('control.arc.feed.confirm')}
        </Button>
      )}
      {status === 'pending' && (
        <Button
          size="s"
          kind="quiet"
          icon="x"
          label={t('control.arc.feed.dismiss')}
          onClick={() => dismissAction(key)}
        />
      )}
    </div>
  );
}
