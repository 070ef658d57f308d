/*
 * Chooses what the operator sees of the championships: a notice where they can't be saved, loading
 * or failure, the round editor, the view without a championship, or the overview. A round enters
 * `work` from the overview or from a race report that asks to have its race counted. There it is
 * edited by changeStaged, and only commit writes it into the championship. The finish that waits,
 * `capture`, can start such a round or fill one that was begun before the race ended. Messages are
 * shared by both views, so opening or closing a round clears them.
 */
import { useCallback, useEffect, useLayoutEffect, useSyncExternalStore } from 'react';
import { nextRoundNumber, roundInCalendar } from '#common/league/points/calendarRounds.ts';
import { isSeasonDecided } from '#common/league/points/stageBeingRaced.ts';
import { askToCount, onRaceToCount, raceToCount } from '../../control/report/raceToCount.ts';
import { useRoundDriven } from '../../control/schedule/useRoundDriven.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { ChampionshipOverview } from './ChampionshipOverview.tsx';
import { NoChampionship } from './NoChampionship.tsx';
import { RoundEditor } from './RoundEditor.tsx';
import { commitRound, isOwnRound, restageRound, type StagedRound, sameRound } from './rounds.ts';
import { isBegun, isOtherResult, isOvertaken, stageWork, useStagedWork, withResult } from './stagedWork.ts';
import { useChampionshipEditor } from './useChampionshipEditor.ts';
import { useChampionshipSteps } from './useChampionshipSteps.ts';
import './championshipTexts.ts';
import './championship.css';

/** The league's championships. A plain browser can't read them. */
export function ChampionshipPanel() {
  const t = useTranslate();
  // The bridge offers this function only where championships can be stored. Championships is a
  // component of its own so that its hooks don't run elsewhere.
  if (getBridge().saveChampionship) return <Championships />;
  return <Empty icon="trophy" fact={t('control.champ.panel.elsewhere')} />;
}

/** While a round is being entered, only that. */
function Championships() {
  const t = useTranslate();
  const { editor, state, capture, readCapture, dropCapture, hasFailed } = useChampionshipEditor(isBegun);
  const [work, setWork] = useStagedWork(state.shown?.id);
  const steps = useChampionshipSteps(editor);
  const { setOutcome } = steps;
  const tickInCalendar = useRoundDriven();
  // The checkered flag still counts as racing: cars are on their way to the line, and the order
  // can change.
  const isRacing = useTopic('session', ({ sessionKind, racePhase }) => {
    return sessionKind === 'race' && (racePhase === 'racing' || racePhase === 'checkered');
  });
  const changeStaged = useCallback(
    (change: (round: StagedRound) => StagedRound) =>
      setWork((now) => {
        // Without a staged round there is nothing to change, and null stays null.
        const round = now && change(now.round);
        // Touched means that `rows` is another array than before. A new label keeps the array, so
        // a result may still come in by itself; an edited row makes a new one. Once set it stays.
        // A change that copies the rows without need would therefore keep the result out.
        return round && { ...now, round, isTouched: now.isTouched || round.rows !== now.round.rows };
      }),
    [setWork],
  );
  const { shown, all } = state;
  // The id of the round that was asked to be counted. It lives outside React, so the wish survives
  // until this panel is open.
  const toCount = useSyncExternalStore(onRaceToCount, raceToCount);
  useEffect(() => {
    // The wish may be there before the championship or the finish has arrived. The effect then
    // does nothing and runs again when one of them changes.
    if (!toCount || !shown || capture?.roundId !== toCount) return;
    // The wish is used up before the round is staged, or the next change of the championship would
    // stage it again.
    askToCount(null);
    setOutcome(null);
    // A round that was begun stays, and offers the result. One that only shows the result of another race does not.
    setWork((now) =>
      now && !isOtherResult(now, capture) ? now : stageWork(shown, all, capture, capture.label, capture.rows),
    );
  }, [toCount, shown, all, capture, setWork, setOutcome]);

  // The race ended while its round was being begun.
  const result = shown && work?.isListOnly && !state.isAway ? capture : null;
  // Of a race that was run again it belongs to the round of the first result: there he takes it himself.
  const isCounted = shown?.rounds.some(({ roundId }) => roundId === result?.roundId);
  // If this is false while there is a result, the round editor offers it with a key instead, and
  // rows entered by hand are not overwritten.
  const takesResult = result !== null && !work?.isTouched && !isCounted;
  // A layout effect, so that the list of drivers isn't painted for a moment before the result
  // replaces it.
  useLayoutEffect(() => {
    if (takesResult && shown && result) setWork((now) => now && withResult(now, shown, all, result));
  }, [takesResult, shown, all, result, setWork]);

  // The first return comes after the last hook; a new hook has to go above this line.
  if (!state.isLoaded)
    return hasFailed ? (
      <Empty isError fact={t('control.champ.panel.err.notLoaded')} />
    ) : (
      <p className="chp-empty">{t('control.champ.panel.loading')}</p>
    );

  const messages = (
    <>
      {state.saveFailed && <Message>{t('control.champ.panel.err.notSaved')}</Message>}
      {steps.outcome?.ok && (
        <p className="set-note ok" role="status">
          {steps.outcome.text}
        </p>
      )}
      {steps.outcome && !steps.outcome.ok && <Message>{steps.outcome.text}</Message>}
    </>
  );

  const roundName = (n: number) => t('control.champ.panel.defaultRound', { n });
  if (shown && work) {
    const { round, isCapture, isListOnly, isTouched } = work;
    // Found when a round is corrected or takes the place of its twin, undefined for a new one.
    // Title, date and calendar depend on it.
    const counted = shown.rounds.find(({ roundId }) => roundId === round.roundId);
    const close = () => {
      setOutcome(null);
      setWork(null);
    };
    // Gets the championship as an argument because commit asks again with the latest one, where a
    // stage may have a new name. Stages count from 0: stage 1 without a label is called by the
    // default for n = 2.
    const nameIn = ({ config }: typeof shown) => {
      const usual =
        round.playoffStage === null
          ? roundName(round.seasonRound)
          : config.playoff.stages[round.playoffStage]?.label.trim() ||
            t('control.champ.panel.defaultPlayoff', { n: round.playoffStage + 1 });
      return round.label.trim() || usual;
    };
    // Only a new round is compared; one that is already counted would be likely to find itself.
    const twin = counted ? undefined : sameRound(shown, round, nameIn(shown));
    const commit = async () => {
      // Another league may have gone live a moment ago. If the service doesn't answer, the change says that it isn't saved.
      await editor.look(false).catch(() => {});
      // Read after look(), since `shown` is from the last render. If the championship is away by
      // now, commit ends without closing, and what was entered stays.
      const { isAway, shown: latest } = editor.state();
      if (isAway || !latest) return;
      // A correction doesn't move the race to another day.
      const recordedAt = (!isCapture && counted?.recordedAt) || new Date().toISOString();
      const names = { label: nameIn(latest), recordedAt };
      // Only a round from a finish that waited gives that finish up; one entered by hand leaves it
      // waiting.
      editor.change(
        (now) => commitRound(now, round, names),
        () => isCapture && void dropCapture(round.roundId),
      );
      // `latest` is from before the change, so a new round is not in it yet. A correction is, and
      // doesn't tick the calendar a second time.
      if (!latest.rounds.some(({ roundId }) => roundId === round.roundId))
        tickInCalendar(roundInCalendar(latest, round));
      close();
    };
    const decided = !counted && isSeasonDecided(shown) ? t('control.champ.panel.stage.decided') : null;
    // One note is shown at a time. Being away comes first, then overtaken, then a race that still
    // runs, then a season already decided. The running race matters only as long as the rows are a
    // mere list of drivers.
    const raceRuns = isListOnly && isRacing ? t('control.champ.panel.stage.raceRuns') : decided;
    const overtaken = isOvertaken(work, counted) ? t('control.champ.panel.stage.overtaken') : raceRuns;
    const note = state.isAway
      ? t('control.champ.panel.stage.away', {
          name: shown.config.name || t('control.champ.panel.defaultName'),
        })
      : overtaken;
    return (
      <div className="chp">
        <RoundEditor
          title={
            counted
              ? t('control.champ.panel.rounds.correct', { name: counted.label })
              : t('control.champ.panel.stage.title')
          }
          messages={messages}
          note={note}
          result={
            result && { label: result.label, onTake: () => setWork(withResult(work, shown, all, result)) }
          }
          twin={
            twin && {
              label: twin.label,
              // A finish that waits is known by the round of its own.
              onReplace:
                isCapture || !isOwnRound(twin)
                  ? undefined
                  : () => setWork({ ...work, round: { ...round, roundId: twin.roundId }, base: twin }),
            }
          }
          round={round}
          hasResults={!isListOnly || isTouched === true}
          entries={shown.config.entries}
          stages={shown.config.playoff.stages}
          rules={shown.config.points}
          onChange={changeStaged}
          onCommit={commit}
          onCancel={close}
        />
      </div>
    );
  }

  if (!shown) return <NoChampionship all={all} steps={steps} messages={messages} />;
  return (
    <ChampionshipOverview
      championship={shown}
      all={all}
      editor={editor}
      steps={steps}
      messages={messages}
      capture={capture}
      onDropCapture={() => capture && void dropCapture(capture.roundId)}
      onRound={(rows, label = roundName(nextRoundNumber(shown))) =>
        setWork(stageWork(shown, all, capture, label, rows))
      }
      // After a race its round is the new one: the list of drivers would be counted as its result.
      onNewRound={async () => {
        setOutcome(null);
        // Asked afresh, as the race may have ended just now. If that fails, the finish known so
        // far is used. Without either, label and rows fall back to the next round and the list of
        // drivers.
        const race = await readCapture().catch(() => capture);
        setWork(stageWork(shown, all, race, race?.label ?? roundName(nextRoundNumber(shown)), race?.rows));
      }}
      onCorrect={(round) => {
        setOutcome(null);
        // `base` keeps the round as it was stored when the correction began. With isCapture false,
        // commit leaves a waiting finish alone.
        setWork({ round: restageRound(shown, round), isCapture: false, base: round });
      }}
    />
  );
}
