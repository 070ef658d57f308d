/*
 * Tells in the header how the data connection stands: a plain note for the demo, else a lamp, a
 * word and sometimes a hint, each looked up by the reader's state. isReading sums up the same
 * telemetry for RallyLab, which uses it to choose between the keys for connecting and
 * disconnecting.
 */
import type { RallyReaderStatus, RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Lamp, type LampState } from '../core/ui/Lamp.tsx';

type Telemetry = RallyWorkspaceState['telemetry'];
type State = RallyReaderStatus['state'];

/**
 * Stale shares its lamp with searching, and conflict with unavailable, so the word beside the lamp
 * has to tell them apart.
 */
const lamps: Readonly<Record<State, LampState>> = {
  stopped: 'off',
  searching: 'wait',
  connected: 'ready',
  stale: 'wait',
  conflict: 'warn',
  unavailable: 'warn',
};

/** How the connection to the simulator stands, and what helps. */
export function ReaderStatus({ telemetry }: { telemetry: Telemetry }) {
  const t = useTranslate();
  const { source, status } = telemetry;
  if (source === 'demo') return <p className="rally-status">{t('control.rally.isDemo')}</p>;
  // Hints belong to a native connection; with no source chosen the state stands alone.
  const hint = source === 'native' ? hintFor(t, status.state) : '';
  return (
    <p className="rally-status" role="status">
      <Lamp state={lamps[status.state]} />
      <b>{stateWord(t, status.state)}</b>
      {hint && <span className="ui-cut">{hint}</span>}
    </p>
  );
}

/** Also after a failure, as long as it is tried again by itself. */
export function isReading({ source, status }: Telemetry): boolean {
  // Without a source, or with the demo, this is false whatever the status says.
  return source === 'native' && (status.state !== 'unavailable' || status.reason === 'reader-unavailable');
}

function stateWord(t: Translate, state: State): string {
  const words: Readonly<Record<State, string>> = {
    stopped: t('control.rally.status.stopped'),
    searching: t('control.rally.status.searching'),
    connected: t('control.rally.status.connected'),
    stale: t('control.rally.status.stale'),
    conflict: t('control.rally.status.conflict'),
    unavailable: t('control.rally.status.unavailable'),
  };
  return words[state];
}

function hintFor(t: Translate, state: State): string {
  if (state === 'searching') return t('control.rally.hint.searching');
  if (state === 'stale') return t('control.rally.hint.stale');
  if (state === 'conflict') return t('control.rally.hint.conflict');
  return '';
}
