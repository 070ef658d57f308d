/*
 * Saves the broadcast under a name, and lists the saved set-ups to load, delete or tie to a
 * league. Nearly all work goes through `run`, which keeps the note and the name of the running
 * step; that name drives the busy marks. `take` wraps the steps that end in a plain yes or no.
 * Questions come from several hooks, and their dialogs must all be rendered at the end to be seen.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useQuestion } from '../../../settings/championship/useQuestion.tsx';
import { StepNoteLine } from '../../../settings/roster/StepNoteLine.tsx';
import { type StepNote, useSteps } from '../../../settings/roster/useSteps.ts';
import { SharedChampionship } from '../../../settings/setups/SharedChampionship.tsx';
import '../../../settings/setups/setupTexts.ts';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { useSetupLoader } from '../../../settings/setups/useSetupLoader.tsx';
import { leagueGoingWith, useSetupQuestions } from '../../../settings/setups/useSetupQuestions.tsx';
import { type Asked, type RowActions, SeriesRow } from './SeriesRow.tsx';
import { useSeriesMark } from './seriesMark.ts';

interface Props {
  setups: LeagueSetups;
  /** Typed for the next set-up. */
  name: string;
  /**
   * The caller holds the typed name; this component asks for changes and clears it after a
   * successful save.
   */
  onName: (name: string) => void;
}

/** Whole broadcasts under a name: to save, to load again, and to be loaded with a league. */
export function SavedSeries({ setups, name, onName }: Props) {
  const t = useTranslate();
  // The name in the series mark stands in when nothing is typed.
  const mark = useSeriesMark().name.trim();
  // One value for all rows, matched by name, so opening a question in one row closes that in
  // another.
  const [asked, setAsked] = useState<Asked | null>(null);
  const [ask, question] = useQuestion();
  const questions = useSetupQuestions(setups);
  const { load, dialog } = useSetupLoader();
  const { note, running, run } = useSteps();
  const { loaded, dirty } = setups;
  const failed = () => t('control.nv.series.failed');
  // The note line at the bottom compares the note with this same text, to drop "saved" once there
  // are new changes. Both have to come from this function for that to work.
  const saved = (which: string) => t('control.nv.series.saved', { name: which });

  /** `step` answers whether it was done; null = the operator has thought better of it. */
  const take = (what: string, step: () => Promise<boolean | null>, done: string) => {
    setAsked(null);
    const told = async (): Promise<StepNote | null> => {
      const isDone = await step();
      // Three outcomes: true gives the `done` text, false the failure text, and null leaves no
      // note at all.
      return isDone === null ? null : { ok: isDone, text: isDone ? done : failed() };
    };
    void run(what, told, failed);
  };
  const save = async () => {
    if (!loaded) return;
    // Handed over rather than called, so that `beforeSave` can put its questions first.
    const keep = () => take('save', setups.save, saved(loaded.name));
    await questions.beforeSave(loaded.name, keep);
  };
  // With "  " typed and a mark of "GT4" this is "GT4"; with both empty it is "", and `saveAs`
  // stops.
  const nextName = name.trim() || mark;
  const saveAs = () => {
    const as = nextName;
    if (as === '') return;
    const save = () =>
      take(
        'saveAs',
        async () => {
          const isDone = await setups.saveAs(as);
          // Emptied only after success, so a failed attempt leaves the typed name there to try
          // again.
          if (isDone) onName('');
          return isDone;
        },
        saved(as),
      );
    // A new name is saved straight away; one already in use waits for the operator's yes, because
    // saving replaces it.
    if (!setups.exists(as)) return save();
    const title = t('control.nv.series.replaceConfirm', { name: as });
    ask({ title, words: t('control.nv.series.replace'), onYes: save });
  };
  const actions: RowActions = {
    ask: (next) => {
      setAsked(null);
      // Null, which closes the question, and the other kinds need no lookup and are set at once. A
      // delete first has to find out which league goes with the set-up.
      if (next?.kind !== 'delete') return setAsked(next);
      const findLeague = async () => {
        // The question opens after the lookup has answered, with the league already in it. The
        // null that follows means there is nothing to report.
        setAsked({ ...next, league: await leagueGoingWith(next.name) });
        return null;
      };
      void run('ask', findLeague, failed);
    },
    load: (which, options) =>
      take(
        'load',
        async () => {
          const outcome = await load(which, options);
          // `declined` is the operator's own choice and leaves no note; whatever else is not
          // `loaded` counts as a failure.
          return outcome === 'declined' ? null : outcome === 'loaded';
        },
        t('control.nv.series.loaded', { name: which }),
      ),
    remove: (which) => {
      setAsked(null);
      // Lets `questions.remove` start the undo later as a step of its own, with its own note and
      // running name.
      const undo = (step: () => Promise<StepNote | null>) => void run('undo', step, failed);
      void run('delete', () => questions.remove(which, undo), failed);
    },
    // Ties the set-up to the league that is current at the click. Success is turned into null, so
    // no note appears.
    bind: (which) =>
      void run('bind', () => setups.bindLeague(setups.currentLeagueId, which).then(() => null), failed),
  };
  return (
    <>
      <p className="nvst-loaded">
        {loaded ? t('control.nv.series.loadedNow', { name: loaded.name }) : t('control.nv.series.noneLoaded')}
        {dirty && (
          <span className="nvst-warn" role="status">
            <i className="nvst-dot unsaved" />
            {t('control.nv.series.unsaved')}
          </span>
        )}
      </p>
      <p className="nvst-soft">{t('control.nv.series.profilesNote')}</p>
      <div className="nvst-save">
        <Button
          kind="primary"
          busy={running === 'save'}
          disabled={!loaded || !dirty || setups.state === 'partial'}
          onClick={() => void save()}
        >
          {loaded ? t('control.nv.series.save', { name: loaded.name }) : t('control.nv.series.saveNone')}
        </Button>
        <form
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault();
            saveAs();
          }}
        >
          <TextField
            label={t('control.nv.series.saveAs')}
            value={name}
            maxLength={80}
            placeholder={mark || t('control.nv.series.saveAs.ph')}
            onChange={onName}
          />
          <Button type="submit" busy={running === 'saveAs'} disabled={!name.trim() && !mark}>
            {t('control.nv.series.saveAs')}
          </Button>
        </form>
      </div>
      {nextName !== '' && nextName !== loaded?.name && <SharedChampionship name={nextName} />}
      {setups.isReady && setups.setups.length === 0 && (
        <Empty icon="palette" fact={t('control.nv.series.empty')} />
      )}
      {setups.setups.map((setup) => (
        <SeriesRow
          key={setup.name}
          {...setup}
          setups={setups}
          asked={asked?.name === setup.name ? asked : null}
          actions={actions}
          isBusy={running !== null}
        />
      ))}
      {/* What has been changed since is saved no longer. */}
      <StepNoteLine note={dirty && note?.text === saved(loaded?.name ?? '') ? null : note} />
      {question}
      {questions.question}
      {dialog}
    </>
  );
}
