/*
 * Gathers the sources of driver data besides the simulator: a CSV roster, the cleaning of names,
 * the league number and a refresh of the account's data. Import, template and removal go through
 * one useSteps, whose running state locks their buttons and whose note is drawn below them.
 * Replacing or removing a roster has to be confirmed first. Both then announce a roster change,
 * the kind on which useRosterCsv reads the list again. What the bridge doesn't offer is left out
 * or replaced by a hint.
 */
import { useEffect, useState } from 'react';
import { useAccountSession } from '../../core/account/useAccountSession.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { saveCsv } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { announceChange, onLeagueChange } from '../../core/windows/leagueChanges.ts';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import { isDiskFull } from '../isDiskFull.ts';
import { loadDriverCard } from '../pieces.ts';
import { BroadcastFallbackPicker } from './BroadcastFallbackPicker.tsx';
import { rosterRows, useRosterCsv } from './rosterCsv.ts';
import { StepNoteLine } from './StepNoteLine.tsx';
import { type StepNote, useSteps } from './useSteps.ts';
import './rosterTexts.ts';

/** Where the drivers' names, teams and classes come from besides the simulator. */
export function RosterSourcesSettings() {
  const t = useTranslate();
  const bridge = getBridge();
  const csv = useRosterCsv();
  const { note, running, run } = useSteps();
  // Null means that no dialog is open. The two words are also part of the text keys, as in
  // replaceConfirm, so a renamed one needs its texts renamed too.
  const [asked, ask] = useState<'replace' | 'remove' | null>(null);

  // Without an answer from the bridge there is no note at all, neither of success nor of failure.
  const take = async (): Promise<StepNote | null> => {
    const answer = await bridge.importRoster?.();
    if (!answer) return null;
    const { count: n, leftOut, lacksIdColumn, passedOver } = answer;
    // Returns before the tour step is completed and the change announced, since no driver was
    // loaded. A missing ID column gets its own reason, as it explains why no row could count.
    if (n === 0) {
      const reason = lacksIdColumn ? 'noIdColumn' : 'noRows';
      return { ok: false, text: t(`control.settings.roster.csv.${reason}`) };
    }
    completeTourStep('setup-roster');
    announceChange('roster');
    const drivers = t(`control.settings.roster.csv.${n === 1 ? 'loadedOne' : 'loadedMany'}`, { n });
    const columns =
      passedOver.length > 0 && t('control.settings.passedOver', { names: passedOver.join(', ') });
    // Rows left out make the note a failed one although the others are loaded: 30 drivers with 2
    // left out are announced, yet StepNoteLine shows a Message. Columns passed over don't do that
    // by themselves.
    const taken = leftOut > 0 ? t('control.settings.roster.csv.leftOut', { drivers, n: leftOut }) : drivers;
    // The plain text about the drivers gets a full stop before the sentence on the columns; the
    // text about left-out rows is joined as it is.
    return { ok: leftOut === 0, text: columns ? `${taken}${leftOut > 0 ? '' : '.'} ${columns}` : taken };
  };
  const runImport = () =>
    run('import', take, (error) => {
      // Errors arrive as text and are told apart by what they contain. The full disk is asked for
      // first, and whatever matches neither case is shown inside the general message.
      if (isDiskFull(error)) return t('control.settings.roster.csv.diskFull');
      return error.includes('roster too large')
        ? t('control.settings.roster.csv.importTooLarge')
        : t('control.settings.roster.csv.importFailed', { error });
    });
  // The announcement waits for the bridge: listeners read the list again when they hear it, and
  // could still get the old one if it came earlier.
  const remove = async (): Promise<StepNote> => {
    await bridge.editRoster?.('');
    announceChange('roster');
    return { ok: true, text: t('control.settings.roster.csv.removed') };
  };
  const saveTemplate = async (): Promise<StepNote | null> => {
    // No answer gives no note; otherwise the note names the path where the template was saved.
    const answer = await bridge.exportRosterTemplate?.();
    return answer
      ? { ok: true, text: t('control.settings.roster.csv.templateSaved', { path: answer.saved }) }
      : null;
  };

  return (
    <NestedSection
      title={t('control.settings.group.otherSources')}
      hint={t('control.settings.group.otherSources.hint')}
      defaultOpen
    >
      {/* In a plain browser none of these would work. */}
      {bridge.importRoster ? (
        <>
          <Line
            size="l"
            label={t('control.settings.roster.csv.label')}
            hint={t('control.settings.roster.csv.hint')}
          >
            <Button
              kind="primary"
              data-tour="set-roster-import"
              disabled={running !== null}
              onClick={() => (csv ? ask('replace') : runImport())}
            >
              {t(
                running === 'import'
                  ? 'control.settings.roster.csv.choosing'
                  : 'control.settings.roster.csv.import',
              )}
            </Button>
            <Button
              disabled={running !== null}
              onClick={() =>
                run('template', saveTemplate, (error) =>
                  t('control.settings.roster.csv.templateFailed', { error }),
                )
              }
            >
              {t('control.settings.roster.csv.template')}
            </Button>
            {csv && (
              <>
                <Button icon="download" onClick={() => saveCsv('roster.csv', csv)}>
                  {t('control.settings.roster.csv.save')}
                </Button>
                <Button icon="trash" disabled={running !== null} onClick={() => ask('remove')}>
                  {t('control.settings.roster.csv.remove')}
                </Button>
              </>
            )}
          </Line>
          {asked && (
            <ConfirmDialog
              title={t(`control.settings.roster.csv.${asked}Confirm`, { n: rosterRows(csv).length })}
              confirmWords={t(`control.settings.roster.csv.${asked === 'remove' ? 'remove' : 'import'}`)}
              onCancel={() => ask(null)}
              onConfirm={() => {
                // Closing the dialog first doesn't lose the choice. The setter only affects the
                // next render, so asked still holds the old value on the line below.
                ask(null);
                void (asked === 'replace' ? runImport() : run('remove', remove, (error) => error));
              }}
            />
          )}
          <StepNoteLine note={note} />
          <CleanNames />
          <SimulatorLeague />
        </>
      ) : (
        <p className="set-note">{t('control.settings.roster.elsewhere')}</p>
      )}
      {bridge.refreshIracingData && <RefreshData />}
      <NestedSection title={t('control.settings.group.broadcastExtras')}>
        <BroadcastFallbackPicker Editor={lazyPage(loadDriverCard)} />
      </NestedSection>
    </NestedSection>
  );
}

function CleanNames() {
  const t = useTranslate();
  const { getCleanNames, setCleanNames } = getBridge();
  // Shown as on until the bridge has answered, and left so if reading fails.
  const [on, setOn] = useState(true);
  useEffect(() => {
    getCleanNames?.().then(setOn, () => {});
  }, [getCleanNames]);
  return (
    <Line
      size="l"
      label={t('control.settings.roster.clean.label')}
      hint={t('control.settings.roster.clean.hint')}
    >
      <Toggle
        label={t('control.settings.roster.clean.toggle')}
        on={on}
        onChange={(next) => {
          // The toggle moves at once and goes back if saving is rejected, so the operator doesn't
          // wait for the bridge.
          setOn(next);
          setCleanNames?.(next).catch(() => setOn(!next));
        }}
      />
    </Line>
  );
}

/** "12.7" is 12, and so is "#12"; what is no number is none. */
export function leagueIdOf(text: string): number {
  // Only a hash at the start is removed. Number makes NaN of words and the test below turns that,
  // like anything negative, into 0. That is the value for no league, which the text field shows as
  // empty.
  const id = Number(text.replace(/^\s*#/, ''));
  return Number.isFinite(id) && id > 0 ? Math.floor(id) : 0;
}

function SimulatorLeague() {
  const t = useTranslate();
  const { getLeagueId, setLeagueId } = getBridge();
  const [id, setId] = useState(0);
  useEffect(() => {
    // Runs at the start and after each change other than one of the roster. A failed read leaves
    // the number that is shown. The effect returns the function that ends the listening.
    const read = () => getLeagueId?.().then(setId, () => {});
    void read();
    // Each set-up may have its own.
    return onLeagueChange((change) => void (change !== 'roster' && read()));
  }, [getLeagueId]);
  return (
    <Line
      size="l"
      label={t('control.settings.roster.league.label')}
      hint={t('control.settings.roster.league.hint')}
    >
      <TextField
        inputMode="numeric"
        placeholder="0"
        value={id ? String(id) : ''}
        onCommit={(text) => {
          // The shown number follows only once the bridge has stored it, so "12.7" ends up as 12.
          // A refusal becomes the result false and leaves the state as it was.
          const next = leagueIdOf(text);
          return setLeagueId?.(next).then(
            () => setId(next),
            () => false,
          );
        }}
      />
    </Line>
  );
}

function RefreshData() {
  const t = useTranslate();
  const { note, running, run } = useSteps();
  const session = useAccountSession();
  // Only a definite false counts as signed out. While the session isn't known yet, the button
  // stays usable. The hooks all stand above the early return, because React needs the same ones on
  // each render.
  const isSignedOut = session?.loggedIn === false;
  // They come through the account's service.
  if (session?.unavailable) return null;
  const refresh = async () => {
    // A rejection skips the note of success and reaches run, whose last argument shows the error's
    // own text.
    await getBridge().refreshIracingData?.();
    return { ok: true, text: t('control.settings.roster.data.refreshed') };
  };
  return (
    <Line
      size="l"
      label={t('control.settings.roster.data.label')}
      hint={t(`control.settings.roster.data.${isSignedOut ? 'signedOut' : 'hint'}`)}
    >
      <Button
        busy={running !== null}
        disabled={isSignedOut}
        onClick={() => run('refresh', refresh, (error) => error)}
      >
        {t('control.settings.roster.data.button')}
      </Button>
      <StepNoteLine note={note} />
    </Line>
  );
}
