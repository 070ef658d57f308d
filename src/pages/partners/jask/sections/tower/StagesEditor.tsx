/*
 * Lets the operator choose whether the race is cut into stages and type the laps at which they
 * end. The stored laps are copied into local text state, so a half-typed or empty field can exist
 * without reaching the scene config. On each render readPlan turns those texts into sorted laps or
 * a fault, which feeds the warning and the picture. The config is written only by commit, which
 * runs on leaving a field, on Enter, on removing an end and on the even split. The laps then come
 * back through the stored value and refill the fields.
 */
import equal from 'fast-deep-equal';
import { useState } from 'react';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { NumberField } from '../../../../core/ui/NumberField.tsx';
import { Select } from '../../../../core/ui/Select.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import { evenStages, readLap, readPlan, STAGES } from './stagePlan.ts';
import '../sectionTexts.ts';
import '../sections.css';

/** Whether and where the race is cut into stages. */
export function StagesEditor() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const mode = useSceneValue((config) => config.ovalPylon.stageMode);
  // Takes only 'off' and 'manual': 'auto' can be shown here but not chosen, and the button beside
  // it leaves it for 'manual'.
  const setMode = (stageMode: 'off' | 'manual') => setters.setOvalPylon({ stageMode });
  return (
    <div className="form-rows">
      {mode === 'auto' ? (
        <div className="jask-line">
          <span role="status">{t('control.jask.stages.auto')}</span>
          <Button onClick={() => setMode('manual')}>{t('control.jask.stages.switchManual')}</Button>
        </div>
      ) : (
        <Line label={t('control.jask.stages')}>
          <Select
            value={mode}
            options={(['off', 'manual'] as const).map((value) => ({
              value,
              label: t(`control.jask.stages.mode.${value}`),
            }))}
            onChange={setMode}
          />
        </Line>
      )}
      {mode === 'off' && <p className="form-note">{t('control.jask.stages.offNote')}</p>}
      {mode === 'manual' && <Plan />}
    </div>
  );
}

/**
 * Is mounted only in manual mode, so texts not yet committed, the typed race length and the stage
 * count are lost when the mode changes.
 */
function Plan() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // The deep comparison matters because the check below compares by identity. Were a new array
  // with the same laps to arrive on each render, that check would set state every time and React
  // would stop with too many re-renders.
  const stored = useSceneValue((config) => config.ovalPylon.stageLaps, equal);
  const [shown, setShown] = useState(stored);
  // Kept as text, since '' or '12a' has no number to stand for it. An added end begins as '' and
  // therefore counts as the fault 'number' until a lap is typed.
  const [texts, setTexts] = useState(() => stored.map(String));
  const [typedLength, setTypedLength] = useState('');
  // Ends cut the race into one more stage than there are ends: two stored laps start this at 3,
  // and none starts it at STAGES.min, which is 2. It is only the count for the even split and
  // isn't stored.
  const [stages, setStages] = useState(() => Math.max(STAGES.min, stored.length + 1));
  // Another window or a loaded set-up has changed them.
  if (shown !== stored) {
    // Setting state during render makes React render again before anything is drawn, so old texts
    // never appear beside new laps. It also runs after the editor's own commit: typed as 40 and
    // 20, the ends are stored as 20 and 40, and the fields follow in that order. Text not yet
    // committed is replaced.
    setShown(stored);
    setTexts(stored.map(String));
  }
  // An undefined total becomes null, so the checks below have a single value for "length not
  // known".
  const sessionLaps = useTopic('session', ({ sessionLapsTotal }) => sessionLapsTotal) ?? null;
  // The session's length wins over the typed one, whose field is shown only while the session
  // gives none. With neither, raceLaps is null, readPlan skips its 'inside' check and the split
  // button is disabled.
  const raceLaps = sessionLaps ?? readLap(typedLength);
  const plan = readPlan(texts, raceLaps);

  /** What can't be stored stays as it was typed. */
  const commit = (next: readonly string[]) => {
    // The texts are set before anything is judged, so a plan with a fault stays visible in the
    // fields while the config keeps its last good laps.
    setTexts([...next]);
    // Reads the texts handed in and not the plan from the render, because removing an end or
    // splitting evenly commits texts that aren't in state yet. Laps equal to the stored ones are
    // not written again.
    const read = readPlan(next, raceLaps);
    if ('laps' in read && !equal(read.laps, stored))
      setters.setOvalPylon({ stageMode: 'manual', stageLaps: read.laps });
  };
  return (
    <>
      <ol className="jask-stages">
        {texts.map((text, index) => {
          const n = index + 1;
          return (
            <li key={index}>
              <Line label={t('control.jask.stages.ends', { n })}>
                <TextField
                  inputMode="numeric"
                  value={text}
                  aria-invalid={readLap(text) === null || undefined}
                  className="jask-lap"
                  onChange={(typed) => setTexts(texts.with(index, typed))}
                  onBlur={() => commit(texts)}
                  onKeyDown={({ key }) => key === 'Enter' && commit(texts)}
                />
                <Button
                  kind="quiet"
                  icon="x"
                  label={t('control.jask.stages.remove', { n })}
                  onClick={() => commit(texts.toSpliced(index, 1))}
                />
              </Line>
            </li>
          );
        })}
        <li className="jask-last-stage">
          {raceLaps === null
            ? t('control.jask.stages.final')
            : t('control.jask.stages.finalLen', { n: raceLaps })}
        </li>
      </ol>
      {'fault' in plan && (
        <p className="form-note warn" role="alert">
          {t(`control.jask.stages.err.${plan.fault}`, { n: raceLaps ?? 0 })}
        </p>
      )}
      <div className="jask-stage-tools">
        <Button icon="plus" onClick={() => setTexts([...texts, ''])}>
          {t('control.jask.stages.add')}
        </Button>
        <span className="jask-keys">
          {t('control.jask.stages.raceLen')}
          {sessionLaps === null ? (
            <TextField
              label={t('control.jask.stages.raceLen')}
              placeholder={t('control.jask.stages.raceLenPh')}
              inputMode="numeric"
              className="jask-lap"
              value={typedLength}
              onChange={setTypedLength}
            />
          ) : (
            <b title={t('control.jask.stages.raceLenLive')}>{sessionLaps}</b>
          )}
          {t('control.jask.stages.count')}
          <NumberField
            label={t('control.jask.stages.count')}
            value={stages}
            min={STAGES.min}
            max={STAGES.max}
            onCommit={setStages}
          />
          <Button
            disabled={raceLaps === null}
            onClick={() => raceLaps !== null && commit(evenStages(raceLaps, stages).map(String))}
          >
            {t('control.jask.stages.split')}
          </Button>
        </span>
      </div>
      {raceLaps !== null && 'laps' in plan && plan.laps.length > 0 && (
        <PlanPicture laps={plan.laps} raceLaps={raceLaps} />
      )}
    </>
  );
}

/**
 * Marks each stage end at its share of the race: lap 50 of 200 sits at 25%. It relies on having
 * passed readPlan, which refuses duplicates, so a lap can serve as the key, and refuses laps at or
 * beyond raceLaps, so each mark lies short of the right edge.
 */
function PlanPicture({ laps, raceLaps }: { laps: readonly number[]; raceLaps: number }) {
  const t = useTranslate();
  return (
    <div role="img" aria-label={t('control.jask.stages.preview')} className="jask-plan">
      <div>
        {laps.map((lap) => (
          <i key={lap} title={String(lap)} style={{ left: `${(lap / raceLaps) * 100}%` }} />
        ))}
      </div>
      <span>0</span>
      <span>{raceLaps}</span>
    </div>
  );
}
