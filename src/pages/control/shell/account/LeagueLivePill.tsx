/*
 * Shows a small label while the league's live status is 'publishing', and nothing otherwise. The
 * status comes from the bridge, by a first query and then by updates.
 */
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import './accountTexts.ts';

/** The league's page shows this session now. */
export function LeagueLivePill() {
  const t = useTranslate();
  const { leagueLiveGetStatus, onLeagueLiveStatus } = getBridge();
  const [status] = useBridgeStatus(leagueLiveGetStatus, onLeagueLiveStatus);
  // The session's text key is built from sessionKind, so without one there is nothing to show.
  if (status?.state !== 'publishing' || !status.sessionKind) return null;
  // Either name may be missing: the filter drops it, so a league without an event label leaves no
  // stray space.
  const { leagueName, eventLabel, sessionKind } = status;
  return (
    <span className="cp-pill">
      {t('control.leagueLive.pill', {
        what: [leagueName, eventLabel].filter(Boolean).join(' '),
        session: t(`control.leagueLive.session.${sessionKind}`),
      })}
    </span>
  );
}
