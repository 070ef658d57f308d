import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../shellTexts.ts';

/** Where the race comes from. */
export function SimulatorPill() {
  const t = useTranslate();
  const status = useTopic('session', ({ health }) => health?.status ?? null) ?? 'searching';
  const isSample = useTopic('session', ({ source }) => source === 'mock') ?? false;
  const words: Readonly<Record<string, string | undefined>> = {
    connected: t('control.cp.status.connected'),
    searching: t('control.cp.status.searching'),
    stale: t('control.cp.status.stale'),
    reconnecting: t('control.cp.status.reconnecting'),
  };
  const isTrouble = status === 'stale' || status === 'reconnecting';
  return (
    <span
      className={`cp-pill ${isTrouble ? 'warn' : ''}`}
      title={isSample ? t('control.top.sampleTip') : undefined}
    >
      {t('control.top.simulator')} <b>{isSample ? t('control.top.sample') : (words[status] ?? status)}</b>
    </span>
  );
}
