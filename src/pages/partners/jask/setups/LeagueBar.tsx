/*
 * Saves, loads, exports and imports whole set-ups from one bar, with at most one panel open below
 * it. Most actions go through step, which wraps run from useSetupSteps: the action yields a note
 * or null, and a note closes the panel. Where a question may come first, the action is handed over
 * as a callback and runs only once it is called. Good notes appear inside the bar, the others
 * below it.
 */
import { useState } from 'react';
import type { SetupFileAnswer } from '#common/domain/bridge/setups.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { jaskTourAnchors } from '../../../control/tour/jaskTour.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useDataLink } from '../../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useQuestion } from '../../../settings/championship/useQuestion.tsx';
import { StepNoteLine } from '../../../settings/roster/StepNoteLine.tsx';
import type { StepNote } from '../../../settings/roster/useSteps.ts';
import type { LoadSummary } from '../../../settings/setups/describeSetupLoad.ts';
import { setupFileFault } from '../../../settings/setups/setupFileFault.ts';
import { useSetupLoader } from '../../../settings/setups/useSetupLoader.tsx';
import { useSetupQuestions } from '../../../settings/setups/useSetupQuestions.tsx';
import { useStudio } from '../StudioContext.ts';
import { Tip } from '../shell/Tip.tsx';
import { ExportPanel } from './ExportPanel.tsx';
import { LoadPanel } from './LoadPanel.tsx';
import '../../../settings/setups/setupTexts.ts';
import { SaveAsPanel } from './SaveAsPanel.tsx';
import { summariseLoad } from './summariseLoad.ts';
import { useSetupSteps } from './useSetupSteps.ts';

/**
 * One value for all panels, so opening one replaces another. The name is kept from the moment of
 * opening: load and export act on that name even if another set-up has become the loaded one
 * since.
 */
type Panel =
  | { readonly kind: 'saveAs' }
  | { readonly kind: 'load'; readonly name: string; readonly summary: LoadSummary | null }
  | { readonly kind: 'export'; readonly name: string };

/** The league's set-up above all sections: which it is, and everything that is done with it as a whole. */
export function LeagueBar() {
  const t = useTranslate();
  const { setups } = useStudio();
  const { loaded, state, dirty, isReady } = setups;
  const [panel, setPanel] = useState<Panel | null>(null);
  const [ask, question] = useQuestion();
  const questions = useSetupQuestions(setups);
  const { load, dialog } = useSetupLoader();
  const { note, isBusy, run, failed, outcome } = useSetupSteps();
  // A data link hides the whole bar, see the early return below.
  const isLinked = useDataLink() !== null;
  const close = () => setPanel(null);

  // Makes the note after saving and is also compared with the note on display: once there are new
  // changes, a note with this very text is hidden, while other good notes stay.
  const saved = (name: string) => t('control.jask.league.saved', { name });
  /** A step that says something closes the panel. */
  const step = (take: () => Promise<StepNote | null>) =>
    run(async () => {
      // A rejected action is turned into a note by failed, so it closes the panel and is shown
      // like any other result. Null means there is nothing to say, as after a declined load, and
      // leaves the panel as it is.
      const said = await take().catch(failed);
      if (said) close();
      return said;
    });
  const saveAs = (name: string) => step(async () => outcome(await setups.saveAs(name), saved(name)));
  const save = async () => {
    if (!loaded) return;
    // Taken before anything is awaited, so the question, the saving step and its note all use the
    // same name.
    const { name } = loaded;
    const keep = () => step(async () => outcome(await setups.save(), saved(name)));
    // keep is passed on and not called here: beforeSave decides whether and when the saving
    // happens.
    await questions.beforeSave(name, keep);
  };
  const askToSaveAs = (name: string) => {
    // A free name is saved at once. For one that exists, saving waits in onYes, so without a yes
    // nothing is overwritten.
    if (!setups.exists(name)) return saveAs(name);
    const title = t('control.jask.league.replaceConfirm', { name });
    ask({ title, words: t('control.jask.league.replace'), onYes: () => saveAs(name) });
  };

  // Without saveSeriesProfile on the bridge, or with a data link, there is no bar at all. The
  // check has to follow the hooks, which React needs in the same order on every render.
  if (!getBridge().saveSeriesProfile || isLinked) return null;
  // The list shows a name only while its load panel is open. Closing the panel sets it back to the
  // prompt, so the same set-up can be picked again.
  const picked = panel?.kind === 'load' ? panel.name : '';
  return (
    <>
      <section
        className="jask-league"
        aria-label={t('control.jask.league.label')}
        data-tour={jaskTourAnchors.league}
        data-region
      >
        <span className="jask-league-label">{t('control.jask.league.label')}</span>
        <Tip text={t('control.jask.league.tip')} />
        <b className="ui-cut">{loaded?.name ?? (isReady && t('control.jask.league.none'))}</b>
        <span role="status" className={dirty ? 'jask-unsaved' : ''}>
          {dirty && t(`control.jask.league.${state === 'partial' ? 'partial' : 'unsaved'}`)}
        </span>
        {/* What has been changed since is saved no longer. */}
        {note?.ok && !(dirty && note.text === saved(loaded?.name ?? '')) && (
          <span className="jask-small ui-cut" role="status">
            {note.text}
          </span>
        )}
        <span className="jask-keys">
          <Button disabled={isBusy || !loaded || state === 'partial'} onClick={() => void save()}>
            {t('control.jask.league.save')}
          </Button>
          <Button
            on={panel?.kind === 'saveAs'}
            disabled={isBusy}
            onClick={() => setPanel(panel?.kind === 'saveAs' ? null : { kind: 'saveAs' })}
          >
            {t('control.jask.league.saveAs')}
          </Button>
          <Select
            label={t('control.jask.league.load')}
            className="jask-load"
            disabled={isBusy}
            value={picked}
            options={[
              { value: '', label: t('control.jask.league.loadPick') },
              ...setups.setups.map(({ name }) => ({ value: name, label: name })),
            ]}
            onChange={(name) => {
              // The prompt itself is an option with an empty value; choosing it just closes
              // whatever panel is open.
              if (name === '') return close();
              run(async () => {
                // The summary is awaited first, so the panel opens with its changes already known.
                // This goes through run and not step, as it opens a panel and has no note to give.
                setPanel({ kind: 'load', name, summary: await summariseLoad(setups, name) });
                return null;
              });
            }}
          />
          <Button
            kind="quiet"
            on={panel?.kind === 'export'}
            disabled={isBusy || !loaded}
            onClick={() =>
              setPanel(panel?.kind === 'export' || !loaded ? null : { kind: 'export', name: loaded.name })
            }
          >
            {t('control.jask.league.export')}
          </Button>
          <Button
            kind="quiet"
            disabled={isBusy}
            onClick={() => step(async () => fileNote(t, 'imported', await setups.importBundle()))}
          >
            {t('control.jask.league.import')}
          </Button>
        </span>
      </section>
      {panel?.kind === 'saveAs' && <SaveAsPanel isBusy={isBusy} onSave={askToSaveAs} onClose={close} />}
      {panel?.kind === 'load' && (
        <LoadPanel
          key={panel.name}
          name={panel.name}
          summary={setups.exists(panel.name) ? panel.summary : null}
          isBusy={isBusy}
          onClose={close}
          onLoad={(includeArming) =>
            step(async () => {
              // Passes on the arming part the panel was showing when the operator confirmed,
              // together with the choice whether to include it.
              const result = await load(panel.name, { includeArming, told: panel.summary?.arming });
              // Null keeps the panel open after a declined load, so the operator can still change
              // the choice or cancel.
              if (result === 'declined') return null;
              return outcome(result === 'loaded', t('control.jask.league.loaded', { name: panel.name }));
            })
          }
        />
      )}
      {panel?.kind === 'export' && (
        <ExportPanel
          name={panel.name}
          isBusy={isBusy}
          onClose={close}
          onExport={(includeCameraIds) =>
            void questions.beforeExport(panel.name, (options) =>
              step(async () => {
                const answer = await setups.exportBundle(panel.name, { includeCameraIds, ...options });
                // Closes here because step does so only for a note, and a cancelled file dialog
                // gives none: fileNote returns null for it.
                close();
                return fileNote(t, 'exported', answer, panel.name);
              }),
            )
          }
        />
      )}
      {note && !note.ok && (
        <div className="jask-note">
          <StepNoteLine note={note} />
        </div>
      )}
      {question}
      {questions.question}
      {dialog}
    </>
  );
}

/** What became of a set-up's file; null when the operator has chosen none. */
function fileNote(
  t: Translate,
  what: 'exported' | 'imported',
  answer: SetupFileAnswer,
  name = '',
): StepNote | null {
  // Has to come first, since a cancelled answer is neither a success nor an error to report.
  if ('canceled' in answer) return null;
  if (!answer.ok) return { ok: false, text: setupFileFault(t, answer.error, name) };
  const { assets, skipped } = answer;
  // The name in the answer comes first, the caller's is the fallback. An import passes none, as
  // its name is known only from the file.
  const text = t(`control.jask.league.${what}`, { name: answer.name || name, n: assets });
  if (skipped === 0) return { ok: true, text };
  const left = what === 'exported' ? 'skippedExport' : 'skippedImport';
  // A file with skipped parts counts as not ok, which moves its note from the bar to the more
  // visible line below. With 5 assets and 2 skipped, an export's text names the 5 and is followed
  // by the sentence about the 2.
  return { ok: false, text: `${text} ${t(`control.jask.league.${left}`, { n: skipped })}` };
}
