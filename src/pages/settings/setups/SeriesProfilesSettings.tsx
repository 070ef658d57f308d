/*
 * Lets the user save, load, bind, share and delete set-ups, and shows how each attempt ended.
 * `SavedSetups` gets the data from `useLeagueSetups` and sends the work through one `step` helper,
 * so a single note and a single busy state serve the whole page. The rows hold no state: they call
 * the shared `actions` with their set-up's name. Questions come from three hooks, whose elements
 * are drawn at the end of the page.
 */
import type { SetupFileAnswer } from '#common/domain/bridge/setups.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { useQuestion } from '../championship/useQuestion.tsx';
import { StepNoteLine } from '../roster/StepNoteLine.tsx';
import { type StepNote, useSteps } from '../roster/useSteps.ts';
import { useSeriesAutoApplySwitch } from './autoApply.ts';
import { LeaguesSettings } from './LeaguesSettings.tsx';
import { OnlyWithSetups } from './OnlyWithSetups.tsx';
import { SharedChampionship } from './SharedChampionship.tsx';
import { setupFileFault } from './setupFileFault.ts';
import { idsBoundTo } from './setups.ts';
import { type LeagueSetups, useLeagueSetups } from './useLeagueSetups.ts';
import { useSetupLoader } from './useSetupLoader.tsx';
import { useSetupQuestions } from './useSetupQuestions.tsx';
import './setupTexts.ts';
import './setups.css';

/** Whole looks under a name, one for each series or league, and what brings them up. */
export function SeriesProfilesSettings() {
  // The gate stands outside, so the hooks of `SavedSetups` run only where `OnlyWithSetups` renders
  // its children.
  return (
    <OnlyWithSetups>
      <SavedSetups />
    </OnlyWithSetups>
  );
}

function SavedSetups() {
  const t = useTranslate();
  const setups = useLeagueSetups();
  const { currentSeriesId, seriesBindings } = setups;
  const seriesName = useTopic('session', (session) => session.seriesName)?.trim();
  // Uses `||` and not `??`, so a name of blanks, trimmed to an empty text, also falls back to the
  // number, such as "#12".
  const series = seriesName || `#${currentSeriesId}`;
  const [isAuto, setAuto] = useSeriesAutoApplySwitch();
  const [name, setName] = useKeptState('setups.name', '');
  const [ask, question] = useQuestion();
  const questions = useSetupQuestions(setups);
  const { load, dialog } = useSetupLoader();
  const { note, running, run } = useSteps();
  // Each action goes through here. `take` gives the note to show, or null for none; what it throws
  // is put into words by `setupFileFault`. The promise isn't awaited, so callers can't rely on the
  // step being over when this returns.
  const step = (what: string, take: () => Promise<StepNote | null>) =>
    void run(what, take, (error) => setupFileFault(t, error));
  const done = (text: string): StepNote => ({ ok: true, text });

  const save = (as: string) =>
    step('save', async () => {
      // False is a refusal without a reason and gets its own note; a thrown error goes to the
      // handler in `step` instead.
      if (!(await setups.saveAs(as))) {
        return { ok: false, text: t('control.settings.seriesProfiles.notSaved', { name: as.trim() }) };
      }
      // Cleared only after success, so that a name whose saving failed can be tried again without
      // typing it anew.
      setName('');
      return done(t('control.settings.seriesProfiles.saved', { name: as.trim() }));
    });
  // Works with the trimmed name throughout, so " GT " is checked, asked about and saved as "GT".
  const askToSave = () => {
    const as = name.trim();
    if (as === '') return;
    // Only a new name is saved straight away. One that exists would be replaced, so the save waits
    // in `onYes` for the answer.
    if (!setups.exists(as)) return save(as);
    const title = t('control.settings.seriesProfiles.replaceConfirm', { name: as });
    ask({ title, words: t('control.settings.seriesProfiles.replaceYes'), onYes: () => save(as) });
  };
  // Shared by import and export. `what` names the step and also ends the text key, so both texts
  // must exist under those words. `which` only serves the fault's text; an import has no name
  // beforehand and leaves it empty. The parameter `ask` hides the page's own `ask` in here.
  const travel = (what: 'imported' | 'exported', ask: () => Promise<SetupFileAnswer>, which = '') =>
    step(what, async () => {
      const answer = await ask();
      // Tested before `ok`, since giving up in between is neither success nor fault; null leaves
      // no note.
      if ('canceled' in answer) return null;
      if (!answer.ok) {
        return { ok: false, text: setupFileFault(t, answer.error, which) };
      }
      // This `name` is the one in the answer and hides the text field's draft.
      const { name, skipped } = answer;
      const text = t(`control.settings.seriesProfiles.${what}`, { name });
      if (skipped === 0) return done(text);
      // The file went through, but not whole: with `skipped` at 2, the note has the usual sentence
      // followed by the one about 2 things left out. `ok: false` keeps it from passing for a full
      // success.
      return {
        ok: false,
        text: `${text} ${t('control.settings.seriesProfiles.leftOut', { count: skipped })}`,
      };
    });
  const actions: SetupActions = {
    apply: (which) =>
      step('apply', async () => {
        // "declined" means that the user said no, so there is nothing to report; any outcome other
        // than "loaded" after that counts as failed.
        const outcome = await load(which, { includeArming: true });
        if (outcome === 'declined') return null;
        return outcome === 'loaded'
          ? done(t('control.settings.seriesProfiles.applied', { name: which }))
          : { ok: false, text: t('control.settings.seriesProfiles.failed', { name: which }) };
      }),
    // `beforeSave` gets the save as a callback and decides when it runs. The replace question of
    // `askToSave` isn't used on this way.
    save: (which) => void questions.beforeSave(which, () => save(which)),
    bind: (which) =>
      step('bind', async () => {
        // Awaited first, so the note can't claim a binding that failed; a rejection ends in the
        // step's handler.
        await setups.bindSeries(currentSeriesId, which);
        const isUsed = done(t('control.settings.seriesProfiles.bound', { name: which, series }));
        // A binding brings nothing up by itself while the automatic switch is off. The note then
        // says so and carries a button for the switch.
        if (isAuto) return isUsed;
        const auto = t('control.settings.seriesProfiles.autoApply.label');
        const onPress = () => {
          setAuto(true);
          // Does no work of its own: the step only replaces the note that has the button with the
          // plain one, now that the switch is on.
          step('bind', async () => isUsed);
        };
        const text = t('control.settings.seriesProfiles.boundLater', { name: which, series, auto });
        return { ok: true, text, action: { label: auto, onPress } };
      }),
    // The question comes first and hands over the chosen options; only then does the export start
    // as a step.
    export: (which) =>
      void questions.beforeExport(which, (options) =>
        travel('exported', () => setups.exportBundle(which, options), which),
      ),
    remove: (which) =>
      step('ask', async () => {
        // Preparing the question is a step too, so that its failure shows in the note. The
        // deletion is a separate step, started from the callback, and passes on a way to run its
        // undo as yet another step.
        await questions.beforeRemove(which, () =>
          step('delete', () => questions.remove(which, (undo) => step('undo', undo))),
        );
        return null;
      }),
  };
  // Any running step counts, whichever button began it.
  const isBusy = running !== null;

  // `question`, `questions.question` and `dialog` have to stay in this tree: without them the
  // hooks would ask, but nobody could see or answer. The button that clears a binding appears only
  // if the running series has one, and sends null in place of a name.
  return (
    <div data-tour="set-series-profiles">
      <p className="set-note">{t('control.settings.seriesProfiles.intro')}</p>
      <Line
        size="l"
        label={t('control.settings.seriesProfiles.save.label')}
        hint={t('control.settings.seriesProfiles.save.hint')}
      >
        <form
          className="sp-form"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load the page anew.
            event.preventDefault();
            askToSave();
          }}
        >
          <TextField
            placeholder={t('control.settings.seriesProfiles.save.placeholder')}
            value={name}
            maxLength={80}
            onChange={setName}
            wide
          />
          <Button type="submit" disabled={isBusy || name.trim() === ''}>
            {t('control.settings.seriesProfiles.save.button')}
          </Button>
        </form>
        {name.trim() !== '' && <SharedChampionship name={name} />}
      </Line>
      <Line size="l" label={t('control.settings.seriesProfiles.list.label')} className="sp-list">
        {setups.isReady && setups.setups.length === 0 && (
          <Empty icon="palette" fact={t('control.settings.seriesProfiles.list.empty')}>
            {t('control.settings.seriesProfiles.list.emptyHint')}
          </Empty>
        )}
        {setups.setups.map((setup) => (
          <SetupRow key={setup.name} {...setup} setups={setups} actions={actions} isBusy={isBusy} />
        ))}
        <StepNoteLine note={note} />
      </Line>
      <Line
        size="l"
        label={t('control.settings.seriesProfiles.share.label')}
        hint={t('control.settings.seriesProfiles.share.hint')}
      >
        <Button disabled={isBusy} onClick={() => travel('imported', setups.importBundle)}>
          {t('control.settings.seriesProfiles.share.import')}
        </Button>
      </Line>
      <LeaguesSettings />
      <Line
        size="l"
        label={t('control.settings.seriesProfiles.bind.label')}
        hint={t('control.settings.seriesProfiles.bind.hint')}
      >
        <span>
          {currentSeriesId > 0
            ? t('control.settings.seriesProfiles.bind.current', { series })
            : t('control.settings.seriesProfiles.bind.noSeries')}
        </span>
        {currentSeriesId > 0 && seriesBindings[currentSeriesId] !== undefined && (
          <Button
            disabled={isBusy}
            onClick={() => step('bind', () => setups.bindSeries(currentSeriesId, null).then(() => null))}
          >
            {t('control.settings.seriesProfiles.bind.clear')}
          </Button>
        )}
      </Line>
      <Line
        size="l"
        label={t('control.settings.seriesProfiles.autoApply.label')}
        hint={t('control.settings.seriesProfiles.autoApply.hint')}
      >
        <Toggle on={isAuto} onChange={setAuto} />
      </Line>
      {question}
      {questions.question}
      {dialog}
    </div>
  );
}

/**
 * The actions return nothing: a row can't wait for one, and learns of the outcome through new
 * props.
 */
type SetupActions = Readonly<Record<'apply' | 'save' | 'bind' | 'export' | 'remove', (name: string) => void>>;

/**
 * `name` and `savedAt` are spread in from the set-up; the rest is the same for each row.
 */
interface RowProps {
  name: string;
  savedAt: string;
  setups: LeagueSetups;
  actions: SetupActions;
  isBusy: boolean;
}

function SetupRow({ name, savedAt, setups, actions, isBusy }: RowProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { loaded, state, seriesBindings, currentSeriesId } = setups;
  const date = new Date(savedAt);
  // A text that isn't a date gives NaN as its time; it's then shown as it stands instead of
  // "Invalid Date".
  const when = Number.isNaN(date.getTime()) ? savedAt : date.toLocaleDateString(locale);
  // Several series can share a set-up: ids 12 and 45 become "#12" and "#45" in one badge.
  const series = idsBoundTo(name, seriesBindings).map((id) => `#${id}`);
  // `state` describes the loaded set-up only, so the state badge and the save button depend on
  // this check. With nothing loaded it's false for each row.
  const isLoaded = loaded?.name === name;
  return (
    <div className="sp-row">
      <div className="sp-what">
        <b>{name}</b>
        <span className="set-note">{t('control.settings.seriesProfiles.savedAt', { when })}</span>
        {isLoaded && (
          <Badge tone={state === 'saved' ? 'ready' : 'warn'}>
            {t(`control.settings.seriesProfiles.state.${state}`)}
          </Badge>
        )}
        {series.length > 0 && (
          <Badge>{t('control.settings.seriesProfiles.boundTo', { series: series.join(', ') })}</Badge>
        )}
      </div>
      <div className="sp-keys">
        {isLoaded && state === 'changed' && (
          <Button size="s" disabled={isBusy} onClick={() => actions.save(name)}>
            {t('control.settings.seriesProfiles.save.button')}
          </Button>
        )}
        <Button size="s" disabled={isBusy} onClick={() => actions.apply(name)}>
          {t('control.settings.seriesProfiles.apply')}
        </Button>
        <Button size="s" disabled={isBusy || currentSeriesId <= 0} onClick={() => actions.bind(name)}>
          {t('control.settings.seriesProfiles.bind.bindHere')}
        </Button>
        <Button
          size="s"
          title={t('control.settings.seriesProfiles.exportTitle')}
          onClick={() => actions.export(name)}
        >
          {t('control.settings.seriesProfiles.export')}
        </Button>
        <Button
          size="s"
          icon="trash"
          label={t('control.settings.seriesProfiles.delete')}
          disabled={isBusy}
          onClick={() => actions.remove(name)}
        />
      </div>
    </div>
  );
}
