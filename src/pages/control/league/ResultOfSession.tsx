import equal from 'fast-deep-equal';
import type { ReportKey } from '#common/domain/bridge/reports.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { LastResultConfirm } from './LastResultConfirm.tsx';

interface Props extends ReportKey {
  /** Of a session that is over: only for as long as its league waits for somebody's yes. */
  onClose?: (() => void) | undefined;
}

/** The finish of this session as its league got it; nothing where it didn't. */
export function ResultOfSession({ subSessionId, sessionNum, onClose }: Props) {
  const sent = useTopic(
    'championship',
    ({ championshipId, cloudSource }) => {
      const submit = cloudSource?.lastSubmit;
      if (!championshipId || submit?.captureKey !== `${subSessionId}-${sessionNum}`) return null;
      return { championshipId, submit, lastSyncAt: cloudSource?.lastSuccessAt ?? null };
    },
    equal,
  );
  return sent && <LastResultConfirm {...sent} variant="popup" onClose={onClose} />;
}
