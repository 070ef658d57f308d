/*
 * Draws the rally window from the one state that useRally holds: a header with the reader's status
 * and the keys, a banner for an error, and a body that depends on how far things have come.
 * Presses go back through run, whose answer becomes the next state unless a newer one is already
 * held. Apart from what useRally holds, the components here keep no state.
 */
import type { RallyWorkspaceState as State } from '#common/domain/bridge/rally.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { AppWindow } from '../core/ui/AppWindow.tsx';
import { Button } from '../core/ui/Button.tsx';
import { Empty, Loading } from '../core/ui/Empty.tsx';
import { useControlPage } from '../core/windows/useControlPage.ts';
import { RallyError } from './RallyError.tsx';
import { RallyResults } from './RallyResults.tsx';
import { isReading, ReaderStatus } from './ReaderStatus.tsx';
import { SaveFile } from './SaveFile.tsx';
import { Telemetry } from './Telemetry.tsx';
import { type Rally, useRally } from './useRally.ts';
import './rallyTexts.ts';
import './rally.css';

/** Rallies: one car's live data, or the results of an event. It stands in place of the control window. */
export function RallyLab() {
  useControlPage();
  const t = useTranslate();
  const rally = useRally();
  const { state, hasFailed, run } = rally;
  // After a failed call useRally still holds the last state, so hasFailed has to be tested as
  // well; otherwise the keys would stand above the body's failure text.
  const shown = state?.enabled === true && !hasFailed ? state : null;
  return (
    <AppWindow className="rally">
      <header className="rally-head" data-region>
        <h1>{t('control.rally.title')}</h1>
        {shown && <ReaderStatus telemetry={shown.telemetry} />}
        {shown && (
          <div className="rally-keys">
            {!isEmpty(shown) && <SourceKeys state={shown} run={run} />}
            <Button icon="trophy" busy={shown.busy} onClick={() => run('importResults')}>
              {t('control.rally.import')}
            </Button>
            <Button
              kind="quiet"
              icon="file-text"
              disabled={shown.busy}
              title={t('control.rally.saveTip')}
              onClick={() => run('inspectSave')}
            >
              {t('control.rally.inspect')}
            </Button>
          </div>
        )}
      </header>
      {shown?.error && <RallyError error={shown.error} status={shown.telemetry.status} />}
      <main className="rally-body" data-region>
        <Body {...rally} />
      </main>
      <footer className="rally-foot">{t('control.rally.wayBack')}</footer>
    </AppWindow>
  );
}

function Body({ state, hasFailed, run }: Rally) {
  const t = useTranslate();
  // Comes before the test for state: when the first call fails, state stays null and Loading would
  // show in place of the message.
  if (hasFailed) {
    return (
      <Empty isError fact={t('control.rally.elsewhere')}>
        {t('control.rally.elsewhereFix')}
      </Empty>
    );
  }
  if (!state) return <Loading />;
  if (!state.enabled) {
    return <Empty fact={t('control.rally.error.disabled')}>{t('control.rally.switchOn')}</Empty>;
  }
  // The source keys stand here while nothing is loaded, and the header leaves them out then, so
  // they appear once.
  if (isEmpty(state)) {
    return (
      <Empty
        icon="steering-wheel"
        fact={t('control.rally.empty')}
        action={
          <div className="rally-keys">
            <SourceKeys state={state} run={run} isFirst />
          </div>
        }
      >
        {t('control.rally.emptyNext')}
      </Empty>
    );
  }
  // Past the test above at least one card shows. The three are independent: demo telemetry, a
  // results file and a save file can stand together.
  const { telemetry, results, save } = state;
  return (
    <>
      {telemetry.source && <Telemetry snapshot={telemetry.snapshot} />}
      {results && <RallyResults {...results} />}
      {save && <SaveFile {...save} />}
    </>
  );
}

/** Where the car's data comes from. */
function SourceKeys({ state, run, isFirst }: { state: State; run: Rally['run']; isFirst?: boolean }) {
  const t = useTranslate();
  const { telemetry, busy } = state;
  // Disconnecting stays possible while the service is busy; the keys below are disabled then.
  if (isReading(telemetry)) {
    return (
      <Button icon="player-stop" onClick={() => run('stop')}>
        {t('control.rally.stop')}
      </Button>
    );
  }
  return (
    <>
      {telemetry.source !== 'demo' && (
        <Button kind={isFirst ? 'primary' : 'key'} disabled={busy} onClick={() => run('demo')}>
          {t('control.rally.demo')}
        </Button>
      )}
      <Button icon="plug-connected" disabled={busy} onClick={() => run('start')}>
        {t('control.rally.start')}
      </Button>
    </>
  );
}

/** Also after a connection that has failed. */
function isEmpty({ telemetry, results, save }: State): boolean {
  // A native source that is unavailable because of 'windows-x64-required' counts as empty if no
  // file is loaded, so the start keys move to the body; with 'reader-unavailable' isReading holds
  // and the telemetry card stays.
  return telemetry.source !== 'demo' && !isReading(telemetry) && !results && !save;
}
