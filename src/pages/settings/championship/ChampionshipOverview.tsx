/*
 * Lays out one championship: a finish that waits, the bar, messages, standings, and sections for
 * rounds, drivers, rules and sheets. CSV files pass through read(), which reports trouble with
 * steps.setOutcome and gives null if there is nothing to use. Results then go to onRound, where
 * they are only staged, while standings and drivers are written with editor.change. Deleting a
 * round, replacing carried standings and removing a stage wait for the answer to a question, which
 * is rendered at the end. If the league's official season is linked, the rounds are read-only and
 * the sections for drivers, points, playoff and qualifying are left out.
 */
import type { ReactNode } from 'react';
import type { EditedChampionship, PendingCapture } from '#common/domain/bridge/championships.ts';
import { csvFileBytes, isWorkbook } from '#common/league/csv.ts';
import type { ChampionshipRound } from '#common/league/points/types.ts';
import type { TextVars } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { ChampionshipBar } from './ChampionshipBar.tsx';
import { passedOver, readResults, readStandings } from './championshipCsv.ts';
import type { ChampionshipEditor, EditorState } from './championshipEditor.ts';
import { fileText } from './championshipFiles.ts';
import { EntriesBlock } from './EntriesBlock.tsx';
import { withCrewsApart } from './namedRows.ts';
import { RoundsBlock } from './RoundsBlock.tsx';
import { PlayoffBlock, PointsBlock, QualifyBlock } from './RulesBlocks.tsx';
import { addDrivers, CARRIED_ROUND, carryStandings, type StagedRound, withoutRound } from './rounds.ts';
import { SheetBlock } from './SheetBlock.tsx';
import { SheetRests } from './SheetRests.tsx';
import { StandingsBlock } from './StandingsBlock.tsx';
import { LiveRaceLine } from './season/LiveRaceLine.tsx';
import { OfficialSeasonNote } from './season/OfficialSeasonNote.tsx';
import { SheetRetirement } from './season/SheetRetirement.tsx';
import { withName } from './seasonLink.ts';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import { useQuestion } from './useQuestion.tsx';
import { useSeasonLinking } from './useSeasonLinking.ts';
import { WorkbookImport } from './WorkbookImport.tsx';

/**
 * Rounds are entered elsewhere: onRound, onNewRound and onCorrect tell the parent to open its
 * round editor, which then takes the place of this view. Other changes go through `editor`.
 */
interface Props {
  championship: EditedChampionship;
  all: EditorState['all'];
  editor: ChampionshipEditor;
  steps: ChampionshipSteps;
  /**
   * Made by the parent, which shows the same ones in the round editor. What setOutcome is told
   * here appears in them.
   */
  messages: ReactNode;
  /** The finish of a race that waits to be counted. */
  capture: PendingCapture | null;
  /**
   * Gives up the finish that waits, without counting it.
   */
  onDropCapture: () => void;
  /** Begins a round with these results. */
  onRound: (rows: StagedRound['rows'], label?: string) => void;
  /**
   * Begins a round without a file.
   */
  onNewRound: () => void;
  /**
   * Opens a round that is already counted.
   */
  onCorrect: (round: ChampionshipRound) => void;
}

/** Each driver is compared with all others: more would hold up the control window. */
const MOST_ROWS = 2000;

/** Files of simulators have dozens that say nothing of points. */
const MOST_COLUMNS = 6;

/** Longer ones can't be read in the heads of tables. */
const NAME_LENGTH = 80;

/** One championship: how it stands, its rounds, drivers and rules. */
export function ChampionshipOverview(props: Props) {
  const {
    championship,
    all,
    editor,
    steps,
    messages,
    capture,
    onDropCapture,
    onRound,
    onNewRound,
    onCorrect,
  } = props;
  const { config, rounds, id } = championship;
  const t = useTranslate();
  const onSeasonLink = useSeasonLinking(editor);
  const [ask, question] = useQuestion();
  /** Its league decides on results, drivers and rules. */
  const isManaged = config.cloudSeason?.mode === 'official';
  // Takes the last part of a text key, after "control.champ.panel.err.", so a new reason needs a
  // text there.
  const fail = (key: string, vars?: TextVars) =>
    steps.setOutcome({ ok: false, text: t(`control.champ.panel.err.${key}`, vars) });

  /** What a file says, once it says anything. */
  async function read<R>(file: File, parse: (text: string) => R[], none: string): Promise<R[] | null> {
    // What was said of the file before must go first, or it would seem to be about this one.
    steps.setOutcome(null);
    // The size is looked at before reading, so a huge file is never loaded. `text` is then null
    // just as for a file that can't be read, which is why isTooLarge is asked before `rows ===
    // null` below.
    const isTooLarge = file.size > csvFileBytes;
    const text = isTooLarge ? null : await fileText(file).catch(() => null);
    // Has to come before parse, which expects the text of a table. Workbooks have an import of
    // their own.
    if (text !== null && isWorkbook(text)) {
      fail('workbook');
      return null;
    }
    const rows = text === null ? null : parse(text);
    // Too many rows refuse the whole file, nothing is cut off: 2000 rows pass, 2001 don't.
    if (isTooLarge || (rows && rows.length > MOST_ROWS)) {
      fail('tooLarge', { n: MOST_ROWS });
      return null;
    }
    // Null means that the file couldn't be read, an empty list that it was read but held no rows.
    // For the latter the caller's `none` says what was looked for.
    if (rows === null) fail('readCsv');
    else if (rows.length === 0) fail(none);
    else if (text) {
      // `none` also tells the kind of file: 'noStandings' means standings, and the other keys mean
      // results, since those callers parse with readResults. A new caller for standings has to
      // pass the same key.
      const unread = passedOver(text, none === 'noStandings' ? 'standings' : 'results');
      // With eight unread columns the first six are named and "…" follows; with six or fewer there
      // is no "…".
      const names = [...unread.slice(0, MOST_COLUMNS), ...(unread.length > MOST_COLUMNS ? ['…'] : [])].join(
        ', ',
      );
      // Only a remark, hence ok: the rows are used all the same.
      if (names) steps.setOutcome({ ok: true, text: t('control.settings.passedOver', { names }) });
    }
    // Empty becomes null too, so callers have a single case to check.
    return rows?.length ? rows : null;
  }

  // Takes the points from a file of standings into the championship as the round CARRIED_ROUND.
  // Nothing is changed until the whole file has passed the checks.
  async function carry(file: File): Promise<void> {
    const standings = await read(file, readStandings, 'noStandings');
    if (!standings) return;
    // One driver whose points are NaN refuses the file, and the message names him by name, else by
    // car number, else by member ID. Carrying him along would spoil the sums, as NaN plus anything
    // is NaN.
    const unread = standings.find(({ points }) => Number.isNaN(points));
    if (unread)
      return fail('pointsUnread', { name: unread.driverName || `#${unread.carNumber || unread.custId}` });
    // The column has a name that we don't know: all drivers would begin at 0, and nobody would notice.
    if (standings.every(({ points }) => points === 0)) return fail('noPoints');
    const label = t('control.champ.panel.carriedLabel');
    const names = { label, recordedAt: new Date().toISOString() };
    // Works on the championship as it is when the step runs, not as it was when the file was read:
    // the question may stay open for a while, and crews are matched with the entries of that
    // moment.
    const step = () =>
      editor.change((now) => carryStandings(now, withCrewsApart(now.config.entries, standings), names));
    // There is one carried round at most. The first is written at once; a second file would
    // replace it, so that is asked first.
    if (!rounds.some(({ roundId }) => roundId === CARRIED_ROUND)) return step();
    ask({
      title: t('control.champ.panel.confirmReplaceCarried', { label }),
      words: t('control.champ.panel.replace'),
      onYes: step,
    });
  }

  return (
    <div className="chp">
      {capture && (
        <Banner
          level="warn"
          fact={t('control.champ.panel.capture', { label: capture.label })}
          actions={
            <>
              <Button kind="quiet" size="s" onClick={onDropCapture}>
                {t('control.champ.panel.capture.dismiss')}
              </Button>
              <Button
                kind="primary"
                size="s"
                onClick={() => {
                  // The round editor shows the same messages, and one about an earlier file would
                  // otherwise stand over this race.
                  steps.setOutcome(null);
                  onRound(capture.rows, capture.label);
                }}
              >
                {t('control.champ.panel.capture.take')}
              </Button>
            </>
          }
        >
          {t('control.champ.panel.capture.waits', { n: capture.rows.length })}
        </Banner>
      )}
      <ChampionshipBar championship={championship} all={all} steps={steps} onAsk={ask} />
      {messages}
      <OfficialSeasonNote link={config.cloudSeason} />
      <LiveRaceLine />
      <SheetRests championship={championship} steps={steps} />
      <SheetRetirement
        key={id}
        championshipId={id}
        isSheetLinked={Boolean(config.sheet?.url) && config.cloudSeason?.mode !== 'official'}
        onLink={onSeasonLink}
      />
      <StandingsBlock championship={championship} all={all} />
      {(!isManaged || rounds.length > 0) && (
        <NestedSection title={t('control.champ.panel.rounds')} defaultOpen>
          <RoundsBlock
            championship={championship}
            readOnly={isManaged}
            onNew={onNewRound}
            onResults={async (file) => {
              // Nothing is stored yet: the rows are matched with the entries and become a staged
              // round that the operator still has to commit.
              const rows = await read(file, readResults, 'noResults');
              if (rows) onRound(withCrewsApart(config.entries, rows));
            }}
            onStandings={(file) => void carry(file)}
            onCorrect={onCorrect}
            onDelete={({ roundId, label, rows }) =>
              ask({
                title: t('control.champ.panel.confirmDeleteRound', { label }),
                text: t('control.champ.panel.deleteRoundTakes', { n: rows.length }),
                words: t('control.champ.panel.delete'),
                // Looks the round up by its id in the current state, so changes made while the
                // question was open are kept.
                onYes: () => editor.change((now) => withoutRound(now, roundId)),
              })
            }
          />
        </NestedSection>
      )}
      {!isManaged && (
        <NestedSection title={t('control.champ.panel.entries')}>
          <EntriesBlock
            championship={championship}
            editor={editor}
            onFile={async (file) => {
              // The same reader as for results, as a list of results also names the drivers. Only
              // the message for an empty file differs.
              const rows = await read(file, readResults, 'noDrivers');
              if (rows) editor.change((now) => addDrivers(now, withCrewsApart(now.config.entries, rows)));
            }}
          />
        </NestedSection>
      )}
      <NestedSection title={t(isManaged ? 'control.champ.panel.name' : 'control.champ.panel.points')}>
        <Line size="l" label={t('control.champ.panel.name')}>
          <TextField
            wide
            value={config.name}
            maxLength={NAME_LENGTH}
            // An official season has a name of its own.
            check={(name) => (isManaged || name.trim() ? null : t('control.champ.panel.name.missing'))}
            onCommit={(name) => editor.change((now) => withName(now, name.trim()))}
          />
        </Line>
        {!isManaged && <PointsBlock championship={championship} editor={editor} />}
      </NestedSection>
      {!isManaged && (
        <NestedSection title={t('control.champ.panel.playoff')}>
          <PlayoffBlock
            championship={championship}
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
      )}
      {!isManaged && Object.keys(all).length > 1 && (
        <NestedSection title={t('control.champ.panel.qualify')} hint={t('control.champ.panel.qualify.hint')}>
          <QualifyBlock championship={championship} editor={editor} id={id} all={all} />
        </NestedSection>
      )}
      {getBridge().syncChampionshipSheet && (
        <NestedSection title={t('control.champ.panel.sheet')} hint={t('control.champ.panel.sheet.hint')}>
          <SheetBlock key={id} id={id} championship={championship} editor={editor} />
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
