/*
 * Lists the saved set-ups and lets each be renamed, duplicated, deleted or tied to the league or
 * series of the current session. All these actions share one run from useSetupSteps, so a single
 * busy state disables the buttons of every row and a single note line reports the result. A typed
 * name passes through take, which drops it, asks about replacing or goes straight to changeName.
 * Removing goes through useSetupQuestions first.
 */
import { useState } from 'react';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { useQuestion } from '../../../settings/championship/useQuestion.tsx';
import { StepNoteLine } from '../../../settings/roster/StepNoteLine.tsx';
import { OnlyWithSetups } from '../../../settings/setups/OnlyWithSetups.tsx';
import { idsBoundTo } from '../../../settings/setups/setups.ts';
import { useSetupQuestions } from '../../../settings/setups/useSetupQuestions.tsx';
import { StudioCard } from '../StudioCard.tsx';
import { useStudio } from '../StudioContext.ts';
import { Tip } from '../shell/Tip.tsx';
import { CurrentIds } from './CurrentIds.tsx';
import { NameEditor } from './NameEditor.tsx';
import { useSetupSteps } from './useSetupSteps.ts';

/**
 * Names the set-up being edited and the reason. As there is only one such value, opening the
 * editor in one row closes it in another.
 */
interface Editing {
  readonly from: string;
  readonly mode: 'rename' | 'duplicate';
}

/** All saved set-ups: their names, and the leagues and series that bring them up. */
export function SetupsLibrary() {
  const t = useTranslate();
  const { setups } = useStudio();
  const [editing, setEditing] = useState<Editing | null>(null);
  const [ask, question] = useQuestion();
  const questions = useSetupQuestions(setups);
  const { note, isBusy, run, outcome } = useSetupSteps();

  const changeName = ({ from, mode }: Editing, name: string) =>
    run(async () => {
      const worked =
        mode === 'rename'
          ? await setups.rename(from, name, { replace: true })
          : await setups.duplicate(from, name);
      // The editor closes whether or not it worked; the result only decides the note.
      setEditing(null);
      return outcome(worked, t('control.jask.setups.done', { name }));
    });
  const take = (edited: Editing, typed: string) => {
    const name = typed.trim();
    // An empty or unchanged name just closes the editor, without a step or a note. This holds for
    // duplicating too, since a copy can't share the name of its source.
    if (name === '' || name === edited.from) return setEditing(null);
    if (!setups.exists(name)) return changeName(edited, name);
    ask({
      title: t('control.jask.league.replaceConfirm', { name }),
      words: t('control.jask.league.replace'),
      // The editor stays open while the question is asked, so without a yes the typed name is
      // still there to be changed.
      onYes: () => changeName(edited, name),
    });
  };
  const remove = (name: string) =>
    run(async () => {
      // The removal is handed over as a callback, so it happens only if beforeRemove calls it. It
      // has a run of its own, which brings the note about the result; the outer step returns null
      // because it has nothing to add.
      await questions.beforeRemove(name, () => run(() => questions.remove(name, run)));
      return null;
    });
  const hasSetups = setups.setups.length > 0;

  return (
    <StudioCard textKey="control.jask.setups" guide="series-profiles" settings="appearance" wide>
      <OnlyWithSetups>
        <p className="jask-tipped jask-soft">
          <CurrentIds />
          {hasSetups && <Tip text={t('control.jask.setups.bind.tip')} />}
        </p>
        {setups.isReady && !hasSetups && (
          <Empty icon="palette" fact={t('control.jask.setups.empty')}>
            {t('control.jask.setups.emptyHint')}
          </Empty>
        )}
        <ul className="jask-setups">
          {setups.setups.map(({ name, savedAt }) => (
            <li key={name} aria-label={name} aria-current={setups.loaded?.name === name || undefined}>
              <SetupWords name={name} savedAt={savedAt} />
              {editing?.from === name ? (
                <NameEditor
                  key={editing.mode}
                  label={t(`control.jask.setups.${editing.mode}`)}
                  atFirst={editing.mode === 'rename' ? name : ''}
                  isBusy={isBusy}
                  onTake={(typed) => take(editing, typed)}
                  onClose={() => setEditing(null)}
                />
              ) : (
                <span className="jask-keys">
                  {(['rename', 'duplicate'] as const).map((mode) => (
                    <Button
                      key={mode}
                      kind="quiet"
                      size="s"
                      disabled={isBusy}
                      onClick={() => setEditing({ from: name, mode })}
                    >
                      {t(`control.jask.setups.${mode}`)}
                    </Button>
                  ))}
                  <BindKey name={name} isBusy={isBusy} kind="league" run={run} />
                  <BindKey name={name} isBusy={isBusy} kind="series" run={run} />
                  <Button kind="warn" size="s" disabled={isBusy} onClick={() => remove(name)}>
                    {t('control.jask.setups.delete')}
                  </Button>
                </span>
              )}
            </li>
          ))}
        </ul>
        <p className="jask-tipped jask-small">
          {t('control.jask.setups.rosterNote')}
          <Tip text={t('control.jask.setups.roster.tip')} />
          {hasControlPage('settings', 'league-profiles') && (
            <button
              type="button"
              className="jask-link"
              onClick={() => openControlPage('settings', 'league-profiles')}
            >
              {t('control.jask.setups.openRoster')}
            </button>
          )}
        </p>
        <StepNoteLine note={note} />
        {question}
        {questions.question}
      </OnlyWithSetups>
    </StudioCard>
  );
}

/**
 * Shows the name and, in small print, when the set-up was saved and which ids it is tied to.
 */
function SetupWords({ name, savedAt }: { name: string; savedAt: string }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { loaded, leagueBindings, seriesBindings } = useStudio().setups;
  // An unreadable savedAt gives an invalid date instead of an error. Its time is NaN, which is
  // tested below so that no "Invalid Date" appears.
  const date = new Date(savedAt);
  // Without any ids the joined text is empty, and being falsy it takes its whole sentence out of
  // the facts. Ids 12 and 34 would be shown as "12, 34".
  const leagues = idsBoundTo(name, leagueBindings).join(', ');
  const series = idsBoundTo(name, seriesBindings).join(', ');
  // Missing facts stand here as empty strings and are filtered out before joining, so no separator
  // is left over.
  const facts = [
    Number.isNaN(date.getTime()) ? '' : date.toLocaleDateString(locale),
    leagues && t('control.jask.setups.leagues', { ids: leagues }),
    series && t('control.jask.setups.series', { ids: series }),
  ];
  return (
    <span className="jask-setup">
      <b>{name}</b>
      {loaded?.name === name && <Badge tone="ready">{t('control.jask.setups.loaded')}</Badge>}
      <small>{facts.filter(Boolean).join(' · ')}</small>
    </span>
  );
}

interface BindProps {
  name: string;
  kind: 'league' | 'series';
  isBusy: boolean;
  /**
   * Comes from the library, so that binding shares its busy state and note line with the other
   * actions.
   */
  run: ReturnType<typeof useSetupSteps>['run'];
}

/** Ties the set-up to the league or series of this session, or lets it go. */
function BindKey({ name, kind, isBusy, run }: BindProps) {
  const t = useTranslate();
  const { setups } = useStudio();
  // Picks everything that differs between the two kinds in one place, so id, bindings and setter
  // can't be mixed up. The last entry ends the text key, as in bindLeague or unbindSeries.
  const [id, bindings, bind, words] =
    kind === 'league'
      ? [setups.currentLeagueId, setups.leagueBindings, setups.bindLeague, 'League']
      : [setups.currentSeriesId, setups.seriesBindings, setups.bindSeries, 'Series'];
  // True only if the id is tied to this very set-up. If it is tied to another one, the button
  // offers to bind, and a click passes this name for the id; when bound here, it passes null to
  // let go. An id of 0 or less means there is no league or series now, and the button is disabled.
  const isBound = id > 0 && bindings[id] === name;
  return (
    <Button
      size="s"
      disabled={isBusy || id <= 0}
      onClick={() => run(() => bind(id, isBound ? null : name).then(() => null))}
    >
      {t(`control.jask.setups.${isBound ? 'unbind' : 'bind'}${words}`)}
    </Button>
  );
}
