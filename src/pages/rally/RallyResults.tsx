/*
 * Turns a results file into a table that can be narrowed by scope, stage and class.
 * classifyRallyResults works out the standings once for a file; tableOf then picks the table for
 * the scope, and a class table inside it replaces the full rows where one is chosen. The
 * remembered choices can outlive a change of file, so each render checks them against the file at
 * hand before use. Times are in milliseconds and become text in the column cells.
 */
import { useMemo, useState } from 'react';
import type {
  RallyClassification,
  RallyClassificationRow,
  RallyStage,
  RallyTable,
  RallyWorkspaceState,
} from '#common/domain/bridge/rally.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { classifyRallyResults } from '#common/race/rally/classify.ts';
import { useFormatLocale, useTranslate } from '../core/texts/useTranslate.ts';
import { Select } from '../core/ui/Select.tsx';
import { type Column, Table } from '../core/ui/Table.tsx';
import { Tabs, tabPanel } from '../core/ui/Tabs.tsx';
import { formatRallyTime } from './formatRallyTime.ts';

type Row = RallyClassificationRow;
type Scope = 'overall' | 'stage' | 'after';

const ALL = '';

/** The classification of the event, of one stage or after it, for all or for one class. */
export function RallyResults({ source, file }: NonNullable<RallyWorkspaceState['results']>) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const [scope, setScope] = useState<Scope>('overall');
  const [stageId, setStageId] = useState('');
  const [classId, setClassId] = useState(ALL);
  // A change of tab or select renders again with the same file; the memo spares it another
  // classification.
  const classification = useMemo(() => classifyRallyResults(file), [file]);
  const { overall } = classification;
  const { stages } = file;
  // An id that the file doesn't have leads to its first stage. With no stages at all, stage is
  // undefined and tableOf is asked for order 1.
  const stage = stages.find((entry) => entry.stageId === stageId) ?? stages[0];
  const table = tableOf(classification, scope, stage?.order ?? 1);
  // Derived rather than stored: a class that a new file lacks reads as ALL, yet the choice returns
  // if a later file has it.
  const ofClass = overall.classes.some((entry) => entry.classId === classId) ? classId : ALL;
  // A class without a table in this scope gets the rows of everyone.
  const rows = table.classes.find((entry) => entry.classId === ofClass)?.rows ?? table.rows;
  const columns = useMemo(() => columnsIn(t), [t]);
  // Formatting an invalid date throws a RangeError, so generatedAt must be something Date can read
  // unless the source is 'demo'.
  const made = new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle: 'short' });
  return (
    <section className="rally-card rally-results" aria-label={t('control.rally.results')}>
      <header>
        <h2 className="ui-cut">{file.eventId}</h2>
        <span className="ui-cut">
          {source === 'demo'
            ? t('control.rally.demoResults')
            : t('control.rally.resultsFrom', { time: made.format(new Date(file.generatedAt)) })}
        </span>
      </header>
      <div className="ui-bar">
        <Tabs<Scope>
          id="rally-results"
          label={t('control.rally.results')}
          value={scope}
          tabs={[
            { value: 'overall', label: t('control.rally.overall') },
            { value: 'stage', label: t('control.rally.stage') },
            { value: 'after', label: t('control.rally.afterStage') },
          ]}
          onChange={setScope}
        />
        <span className="ui-grow" />
        {scope !== 'overall' && (
          <Select
            label={t('control.rally.stage')}
            value={stage?.stageId ?? ''}
            options={stages.map((entry) => ({
              value: entry.stageId,
              label: `${entry.order} · ${nameOfStage(entry)}`,
            }))}
            onChange={setStageId}
          />
        )}
        {overall.classes.length > 0 && (
          <Select
            label={t('control.rally.class')}
            value={ofClass}
            options={[
              { value: ALL, label: t('control.rally.allClasses') },
              ...overall.classes.map((entry) => ({ value: entry.classId, label: entry.classId })),
            ]}
            onChange={setClassId}
          />
        )}
      </div>
      <div className="rally-table" {...tabPanel('rally-results')}>
        <Table
          label={t('control.rally.results')}
          columns={columns}
          rows={rows}
          keyOf={(row) => row.entrantId}
          nameOf={(row) => row.displayName}
          titleOf={(row) => tipOf(t, row, stages)}
          movesAtOnce
        />
      </div>
    </section>
  );
}

/**
 * One stage's order serves both lists: with order 2, 'stage' finds the table of stage 2 alone and
 * 'after' the one whose throughOrder is 2. Where no entry matches, the overall table stands in.
 */
function tableOf(classification: RallyClassification, scope: Scope, order: number): RallyTable {
  const { stages, cumulative, overall } = classification;
  if (scope === 'stage') return stages.find((entry) => entry.order === order) ?? overall;
  if (scope === 'after') return cumulative.find((entry) => entry.throughOrder === order) ?? overall;
  return overall;
}

function columnsIn(t: Translate): Column<Row>[] {
  // One unknown part makes the whole sum unknown: 5000 and null give null, while 5000 and 10000
  // give 15000.
  const penalties = (row: Row) =>
    row.gamePenaltyMs === null || row.stewardPenaltyMs === null
      ? null
      : row.gamePenaltyMs + row.stewardPenaltyMs;
  return [
    { key: 'pos', head: t('control.rally.place'), align: 'r', look: 'pos', cell: (row) => row.rank ?? '' },
    { key: 'name', head: t('control.rally.driver'), look: 'name', cell: (row) => row.displayName },
    { key: 'class', head: t('control.rally.class'), look: 'soft', cell: (row) => row.classId ?? '' },
    {
      key: 'time',
      head: t('control.rally.time'),
      align: 'r',
      cell: (row) =>
        row.totalTimeMs === null ? statusWord(t, row.status) : formatRallyTime(row.totalTimeMs),
    },
    {
      key: 'gap',
      head: t('control.rally.gap'),
      align: 'r',
      // Both null and 0 leave the cell empty, so the leader has no gap; 2000 shows as "+0:02.000".
      cell: (row) => (row.gapToLeaderMs ? `+${formatRallyTime(row.gapToLeaderMs)}` : ''),
    },
    {
      key: 'driving',
      head: t('control.rally.driving'),
      align: 'r',
      look: 'soft',
      from: 560,
      cell: (row) => formatRallyTime(row.rawDrivingTimeMs),
    },
    {
      key: 'penalties',
      head: t('control.rally.penalties'),
      align: 'r',
      look: 'soft',
      from: 560,
      // No penalty leaves the cell empty, but an unknown sum is null and shows as "—".
      cell: (row) => (penalties(row) === 0 ? '' : formatRallyTime(penalties(row))),
    },
    {
      key: 'stages',
      head: t('control.rally.stagesDone'),
      align: 'r',
      look: 'soft',
      from: 560,
      cell: (row) => row.completedStages,
    },
  ];
}

function statusWord(t: Translate, status: Row['status']): string {
  // The Record type demands a word for each status, so a new status fails the type check until it
  // has one.
  const words: Readonly<Record<Row['status'], string>> = {
    finished: t('control.rally.result.finished'),
    dnf: t('control.rally.result.dnf'),
    dns: t('control.rally.result.dns'),
    dsq: t('control.rally.result.dsq'),
    provisional: t('control.rally.result.provisional'),
    unresolved: t('control.rally.result.unresolved'),
  };
  return words[status];
}

function tipOf(t: Translate, { displayName, missingStageIds }: Row, stages: readonly RallyStage[]): string {
  if (missingStageIds.length === 0) return displayName;
  // Going through stages, not missingStageIds, gives the names in the file's order; an id that no
  // stage has is left out.
  const missing = stages.filter(({ stageId }) => missingStageIds.includes(stageId)).map(nameOfStage);
  return `${displayName} · ${t('control.rally.missing', { stages: missing.join(', ') })}`;
}

function nameOfStage({ name, stageId }: RallyStage): string {
  return name ?? stageId;
}
