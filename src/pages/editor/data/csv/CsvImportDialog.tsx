/*
 * Reads a chosen file, works out what the table would be with it, and hands that table over once
 * the user confirms. `open` reads the file and proposes a plan for its columns; after that the
 * result is derived anew whenever the file, the plan, the mode or the choice about repeated lines
 * changes. The view shows the issues or the counts of that result, and the button passes on the
 * very table that was counted.
 */
import { useMemo, useRef, useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { keyHeads } from '#common/document/data/tableHeads.ts';
import type { CustomDataCollection, CustomDataScope } from '#common/document/data/types.ts';
import { decodeText, isWorkbook } from '#common/league/csv.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { newId } from '../../doc/newId.ts';
import { scopeText } from '../dataWords.ts';
import { type DriverSources, driverKeyLookup } from '../driverNames.ts';
import { ColumnPlans } from './ColumnPlans.tsx';
import { type ImportedRows, type ImportMapping, importCustomDataCsv } from './importRows.ts';
import { type CsvIssue, failed } from './issues.ts';
import { csvIssueText } from './issueText.ts';
import { applyCsvMapping, type CsvMappingProposal, proposeCsvMapping } from './mapColumns.ts';
import { type ParsedCsv, parseCustomDataCsv } from './parseCustomDataCsv.ts';
import './csv.css';

interface Props {
  table: CustomDataCollection;
  tables: readonly CustomDataCollection[];
  drivers: DriverSources;
  /** Gets the filled table, and the keys of the rows that the file had. */
  onApply: (table: CustomDataCollection, keys: readonly string[]) => void;
  onClose: () => void;
}

interface OpenFile {
  readonly name: string;
  readonly csv: ParsedCsv;
  /** For the fields that its columns may make. */
  readonly newIds: readonly string[];
}

/** Fills a table from a spreadsheet. What will come of it is said before anything changes. */
export function CsvImportDialog({ table, tables, drivers, onApply, onClose }: Props) {
  const t = useTranslate();
  const [file, setFile] = useState<OpenFile | null>(null);
  const [refused, setRefused] = useState<readonly CsvIssue[]>([]);
  const [plan, setPlan] = useState<CsvMappingProposal | null>(null);
  const [mode, setMode] = useState<ImportMapping['mode']>('merge');
  const [keepLast, setKeepLast] = useState(false);
  // A ref and not state: after its wait, `open` must see the file chosen last, while state would
  // still be that of the render it started in.
  const latest = useRef<File>(undefined);

  const open = async (picked: File) => {
    latest.current = picked;
    // Without a file there is no result, so the button is disabled while the next file is being
    // read. Mode and `keepLast` go back as well, or a "replace" meant for one file would silently
    // apply to the next.
    setFile(null);
    setPlan(null);
    setMode('merge');
    setKeepLast(false);
    const csv = await readFile(picked);
    // Another one may have been chosen meanwhile.
    if (latest.current !== picked) return;
    // A file that parses clears the refusal of the one before. One that doesn't leaves `file` and
    // `plan` null, so that only its issues show.
    setRefused(csv.ok ? [] : csv.issues);
    if (!csv.ok) return;
    // Heads by which the key column may be recognised, in the language of the user.
    const keyNames = [t('control.myData.customerId'), scopeText(table.scope, 'input', t)];
    // One id for each column, made once per file. Made inside the memo below, they would differ on
    // each recalculation.
    setFile({ name: picked.name, csv, newIds: csv.headers.map(() => newId('cd')) });
    setPlan(proposeCsvMapping(table, csv, keyNames));
  };

  // A trial run that changes nothing outside. `applied.table` may have gained fields that `table`
  // lacks, and the mapping refers to them, so the import has to start from `applied.table`.
  const result = useMemo(() => {
    if (!file || !plan) return null;
    const applied = applyCsvMapping(table, file.csv, plan, {
      newIds: file.newIds,
      mode,
      drivers: driverKeyLookup(tables, drivers),
      nameFieldName: scopeText('driver', 'input', t),
    });
    // Unless the box is ticked, `duplicates` stays out of the mapping, and a repeated key is then
    // an issue that blocks the import.
    const mapping = { ...applied.mapping, ...(keepLast && { duplicates: 'keepLast' as const }) };
    const members = new Set(drivers.cars.map(({ custId }) => custId));
    return importCustomDataCsv(applied.table, file.csv, mapping, members, tables);
  }, [file, plan, mode, keepLast, table, tables, drivers, t]);

  const issues = result && !result.ok ? result.issues : refused;
  // Ticking the box makes the duplicate issues go away. Without `keepLast ||` the box would vanish
  // with them and could not be unticked.
  const hasRepeated = keepLast || issues.some(({ error }) => error === 'customer_id_duplicate');
  return (
    <Dialog
      title={t('control.myData.csv.title', { table: table.name })}
      wide
      onClose={onClose}
      actions={
        <>
          <Button kind="quiet" onClick={onClose}>
            {t('control.myData.csv.cancel')}
          </Button>
          <Button
            kind="primary"
            disabled={!result?.ok}
            onClick={() => {
              // The button is disabled in this case already; the check narrows the type, so that
              // `table` and `keys` can be read.
              if (!result?.ok) return;
              onApply(result.table, result.keys);
              onClose();
            }}
          >
            {t('control.myData.csv.go')}
          </Button>
        </>
      }
    >
      <div className="csv">
        <div className="csv-file">
          <FileButton accept=".csv,.txt,.tsv,text/csv" icon="upload" onPick={([picked]) => void open(picked)}>
            {t('control.myData.csv.choose')}
          </FileButton>
          <span>{file?.name ?? t('control.myData.csv.hint')}</span>
        </div>
        {file && plan && (
          <>
            {table.scope !== 'broadcast' && <KeyLine table={table} plan={plan} headers={file.csv.headers} />}
            <ColumnPlans table={table} headers={file.csv.headers} plan={plan} onChange={setPlan} />
            {table.scope !== 'broadcast' && (
              <Line label={t('control.myData.csv.mode')}>
                <Segments
                  value={mode}
                  choices={(['merge', 'replace'] as const).map((value) => ({
                    value,
                    label: t(`control.myData.csv.mode.${value}`),
                  }))}
                  onChange={setMode}
                />
              </Line>
            )}
            {hasRepeated && (
              <Check checked={keepLast} onChange={setKeepLast}>
                {t('control.myData.csv.keepLast')}
              </Check>
            )}
          </>
        )}
        {issues.length > 0 && <Issues issues={issues} scope={table.scope} />}
        {result?.ok && <Outcome result={result} />}
      </div>
    </Dialog>
  );
}

/**
 * Failures come back as values, also when the browser can't read the file: `open` is called with
 * `void`, so nobody would catch a rejection.
 */
async function readFile(file: File) {
  // Checked before the bytes are fetched, so that a huge file is never loaded into memory.
  if (file.size > customDataLimits.csvBytes) return failed({ error: 'file_too_large', row: 1 });
  const bytes = await file.arrayBuffer().catch(() => null);
  if (!bytes) return failed({ error: 'file_read_failed', row: 1 });
  const text = decodeText(new Uint8Array(bytes));
  return isWorkbook(text) ? failed({ error: 'file_workbook', row: 1 }) : parseCustomDataCsv(text);
}

interface KeyProps {
  table: CustomDataCollection;
  plan: CsvMappingProposal;
  headers: readonly string[];
}

/** How it is known whom a line is about. */
function KeyLine({ table, plan: { keyColumn, keyKind }, headers }: KeyProps) {
  const t = useTranslate();
  // Compared with undefined, because 0 is a valid column and often the key.
  if (keyColumn !== undefined)
    return <p>{t(`control.myData.csv.key.${keyKind ?? 'id'}`, { header: headers[keyColumn] ?? '' })}</p>;
  return (
    <Banner
      level="warn"
      fact={t('control.myData.csv.key.none', { header: keyHeads[table.scope][0] ?? '' })}
    />
  );
}

const MAX_ISSUES = 6;

function Issues({ issues, scope }: { issues: readonly CsvIssue[]; scope: CustomDataScope }) {
  const t = useTranslate();
  // With 8 issues, six are listed and the last line speaks of 2 more; at six or fewer this is zero
  // or negative, and that line is left out.
  const more = issues.length - MAX_ISSUES;
  return (
    <Banner level="warn" alert fact={t('control.myData.csv.refused')}>
      <ul className="csv-issues">
        {issues.slice(0, MAX_ISSUES).map((issue) => (
          <li key={`${issue.row} ${issue.column} ${issue.error}`}>{csvIssueText(issue, t, scope)}</li>
        ))}
        {more > 0 && <li>{t('control.myData.csv.moreIssues', { n: more })}</li>}
      </ul>
    </Banner>
  );
}

function Outcome({ result }: { result: ImportedRows }) {
  const t = useTranslate();
  const language = useLanguage();
  const { added, changed, unchanged, removed, unmatched } = result;
  const keys = { one: 'control.myData.csv.unmatched.one', other: 'control.myData.csv.unmatched.other' };
  return (
    <p role="status">
      <b>{t('control.myData.csv.result', { added, changed, unchanged, removed })}</b>
      {unmatched.length > 0 && ` · ${pluralText(language, unmatched.length, keys)}`}
    </p>
  );
}
