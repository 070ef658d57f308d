import { useCallback, useEffect, useState } from 'react';
import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Field } from '../../core/ui/Field.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { keep, kept } from '../../core/ui/useKeptState.ts';
import { ChampionshipBar, TakeFileKey } from './ChampionshipBar.tsx';
import { readResults, readStandings } from './championshipCsv.ts';
import { fileText } from './championshipFiles.ts';
import { withConfig } from './changes.ts';
import { EntriesBlock } from './EntriesBlock.tsx';
import { ExampleChampionshipPreview } from './ExampleChampionshipPreview.tsx';
import { RoundEditor } from './RoundEditor.tsx';
import { RoundsBlock } from './RoundsBlock.tsx';
import { PlayoffBlock, PointsBlock, QualifyBlock } from './RulesBlocks.tsx';
import {
  addDrivers,
  CARRIED_ROUND,
  carryStandings,
  commitRound,
  nextRoundNumber,
  type StagedRound,
  stageRound,
} from './rounds.ts';
import { SheetBlock } from './SheetBlock.tsx';
import { StandingsBlock } from './StandingsBlock.tsx';
import { LiveRaceLine } from './season/LiveRaceLine.tsx';
import { OfficialSeasonNote } from './season/OfficialSeasonNote.tsx';
import { SheetRetirement } from './season/SheetRetirement.tsx';
import { useChampionshipEditor } from './useChampionshipEditor.ts';
import { useChampionshipSteps } from './useChampionshipSteps.ts';
import { useQuestion } from './useQuestion.tsx';
import { useSeasonLinking } from './useSeasonLinking.ts';
import { WorkbookImport } from './WorkbookImport.tsx';
import './championshipTexts.ts';
import './championship.css';

/** A round that the operator has begun. It is still there when he comes back from another page. */
interface StagedWork {
  readonly championshipId: string;
  readonly round: StagedRound;
  /** The finish that waits: it goes once it is counted, not with a round that was given up. */
  readonly isCapture: boolean;
}
const STAGED_WORK = 'championship.staged';

/** The league's championships: how they stand, their rounds, drivers and rules. */
export function ChampionshipPanel() {
  const t = useTranslate();
  const [work, setWork] = useState(() => kept<StagedWork | null>(STAGED_WORK, null));
  useEffect(() => keep(STAGED_WORK, work), [work]);
  const { editor, state, capture, dropCapture, hasFailed } = useChampionshipEditor(work !== null);
  const steps = useChampionshipSteps(editor);
  const onSeasonLink = useSeasonLinking(editor);
  const [ask, question] = useQuestion();
  const changeStaged = useCallback(
    (change: (round: StagedRound) => StagedRound) =>
      setWork((now) => now && { ...now, round: change(now.round) }),
    [],
  );
  const { shown, all } = state;
  // Another championship was chosen.
  if (state.isLoaded && work && work.championshipId !== shown?.id) setWork(null);
  const fail = (key: string) => steps.setOutcome({ ok: false, text: t(`control.champ.panel.err.${key}`) });

  /** What a file says, once it says anything. */
  async function read<R>(file: File, parse: (text: string) => R[], none: string): Promise<R[] | null> {
    steps.setOutcome(null);
    const rows = await fileText(file).then(parse, () => null);
    if (rows === null) fail('readCsv');
    else if (rows.length === 0) fail(none);
    return rows?.length ? rows : null;
  }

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

  if (!shown)
    return (
      <div className="chp">
        {messages}
        <Empty
          icon="trophy"
          fact={t('control.champ.panel.none')}
          action={
            <span className="chp-bar">
              <Button kind="primary" icon="plus" busy={steps.isBusy} onClick={steps.create}>
                {t('control.champ.panel.create')}
              </Button>
              <TakeFileKey onTake={steps.take} />
              <Button kind="quiet" busy={steps.isBusy} onClick={steps.addExamples}>
                {t('control.champ.panel.example.add')}
              </Button>
            </span>
          }
        >
          {t('control.champ.panel.noneHint')}
        </Empty>
        <NestedSection title={t('control.champ.panel.example.title')}>
          <ExampleChampionshipPreview />
        </NestedSection>
      </div>
    );

  const { config, rounds, id } = shown;
  const roundName = (n: number) => t('control.champ.panel.defaultRound', { n });
  const stage = (label = roundName(nextRoundNumber(shown)), rows?: StagedRound['rows']) => {
    // Who qualified elsewhere is no entry here before his first race.
    const qualified = config.qualifiesFrom?.length
      ? standingsWithQualifiers(shown, all, null, new Map()).drivers
      : undefined;
    const round = stageRound(shown, label, rows, qualified);
    const isCapture = rows !== undefined && rows === capture?.rows;
    const { roundId = round.roundId } = (isCapture && capture) || {};
    setWork({ championshipId: id, round: { ...round, roundId }, isCapture });
  };
  const commit = (round: StagedRound) => {
    const usual =
      round.playoffStage === null
        ? roundName(round.seasonRound)
        : t('control.champ.panel.defaultPlayoff', { n: round.playoffStage });
    const names = { label: round.label.trim() || usual, recordedAt: new Date().toISOString() };
    editor.change((now) => commitRound(now, round, names));
    setWork(null);
    if (work?.isCapture) void dropCapture();
  };
  if (work)
    return (
      <div className="chp">
        <RoundEditor
          round={work.round}
          stages={config.playoff.stages}
          onChange={changeStaged}
          onCommit={() => commit(work.round)}
          onCancel={() => setWork(null)}
        />
      </div>
    );

  const carry = async (file: File) => {
    const standings = await read(file, readStandings, 'noStandings');
    if (!standings) return;
    const label = t('control.champ.panel.carriedLabel');
    const names = { label, recordedAt: new Date().toISOString() };
    const step = () => editor.change((now) => carryStandings(now, standings, names));
    if (!rounds.some(({ roundId }) => roundId === CARRIED_ROUND)) return step();
    ask({
      title: t('control.champ.panel.confirmReplaceCarried', { label }),
      words: t('control.champ.panel.replace'),
      onYes: step,
    });
  };
  return (
    <div className="chp">
      {capture && (
        <Banner
          level="warn"
          fact={t('control.champ.panel.capture', { label: capture.label })}
          actions={
            <>
              <Button kind="quiet" size="s" onClick={() => void dropCapture()}>
                {t('control.champ.panel.capture.dismiss')}
              </Button>
              <Button kind="primary" size="s" onClick={() => stage(capture.label, capture.rows)}>
                {t('control.champ.panel.capture.take')}
              </Button>
            </>
          }
        >
          {t('control.champ.panel.capture.waits', { n: capture.rows.length })}
        </Banner>
      )}
      <ChampionshipBar championship={shown} all={all} steps={steps} onAsk={ask} />
      {messages}
      <OfficialSeasonNote link={config.cloudSeason} />
      <LiveRaceLine />
      <SheetRetirement
        key={id}
        championshipId={id}
        isSheetLinked={Boolean(config.sheet?.url) && config.cloudSeason?.mode !== 'official'}
        onLink={onSeasonLink}
      />
      <StandingsBlock championship={shown} all={all} />
      <NestedSection title={t('control.champ.panel.rounds')} defaultOpen>
        <RoundsBlock
          championship={shown}
          onNew={() => stage()}
          onResults={async (file) => {
            const rows = await read(file, readResults, 'noResults');
            if (rows) stage(undefined, rows);
          }}
          onStandings={(file) => void carry(file)}
          onDelete={({ roundId, label }) =>
            ask({
              title: t('control.champ.panel.confirmDeleteRound', { label }),
              words: t('control.champ.panel.delete'),
              onYes: () =>
                editor.change((now) => ({
                  ...now,
                  rounds: now.rounds.filter((round) => round.roundId !== roundId),
                })),
            })
          }
        />
      </NestedSection>
      <NestedSection title={t('control.champ.panel.entries')}>
        <EntriesBlock
          championship={shown}
          editor={editor}
          onFile={async (file) => {
            const rows = await read(file, readResults, 'noDrivers');
            if (rows) editor.change((now) => addDrivers(now, rows));
          }}
        />
      </NestedSection>
      <NestedSection title={t('control.champ.panel.points')}>
        <Field label={t('control.champ.panel.name')}>
          <TextField
            wide
            label={t('control.champ.panel.name')}
            value={config.name}
            onCommit={(name) => editor.change((now) => withConfig(now, { name }))}
          />
        </Field>
        <PointsBlock championship={shown} editor={editor} />
      </NestedSection>
      <NestedSection title={t('control.champ.panel.playoff')}>
        <PlayoffBlock
          championship={shown}
          editor={editor}
          onRemoveStage={(onYes, label) =>
            ask({
              title: t('control.champ.panel.confirmRemoveStage', { label }),
              words: t('control.champ.panel.remove'),
              onYes,
            })
          }
        />
      </NestedSection>
      {Object.keys(all).length > 1 && (
        <NestedSection title={t('control.champ.panel.qualify')} hint={t('control.champ.panel.qualify.hint')}>
          <QualifyBlock championship={shown} editor={editor} id={id} all={all} />
        </NestedSection>
      )}
      {getBridge().syncChampionshipSheet && (
        <NestedSection title={t('control.champ.panel.sheet')} hint={t('control.champ.panel.sheet.hint')}>
          <SheetBlock key={id} id={id} championship={shown} editor={editor} />
        </NestedSection>
      )}
      {getBridge().importChampionshipWorkbook && (
        <NestedSection
          title={t('control.champ.panel.workbook')}
          hint={t('control.champ.panel.workbook.hint')}
        >
          <WorkbookImport onImported={editor.load} />
        </NestedSection>
      )}
      {question}
    </div>
  );
}
