/*
 * Lets the operator correct the results of one round before they count. The round belongs to the
 * parent: edits go to `onChange` as functions from the current round to the next. Those that may
 * move places take the way through `place`, which looks at the fastest lap afterwards. Typed and
 * pasted cells are gathered into one patch per row by `withTyped`, since rows are recognised as
 * objects and each change makes a new one. Hints above the table are worked out from the rows and
 * offer a key for the repair. Committing is blocked while a field is marked invalid.
 */
import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import type { ChampionshipEntry, PlayoffStage, PointsRules } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { type Column, Table, type TypedText } from '../../core/ui/Table.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import type { ResultRow } from './championshipCsv.ts';
import {
  crewOf,
  emptyPlace,
  holdsUpOthers,
  inPlaces,
  sharedPlaces,
  withCarRuled,
  withDisqualifiedLast,
  withPlacesApart,
  withPlacesClosed,
} from './classPlaces.ts';
import { withFastestLap } from './fastestLap.ts';
import { type StagedRow, unknownNames } from './namedRows.ts';
import { pastedLines, spokenCells } from './pastedLines.ts';
import { emptyResult, type StagedRound } from './rounds.ts';
import { unearnedPoints } from './unearnedPoints.ts';
import { useQuestion } from './useQuestion.tsx';
import './championshipTexts.ts';

interface Props {
  title: string;
  /** What became of the last step: of a file that was read, too. */
  messages: ReactNode;
  /** What speaks against counting it now. */
  note: string | null;
  /** Of the race that has ended since the operator began to type. */
  result: { label: string; onTake: () => void } | null;
  /** Another one of the same name and number counts already. */
  twin: { label: string; onReplace: (() => void) | undefined } | undefined;
  /**
   * Comes anew with each change; no copy of it is kept here.
   */
  round: StagedRound;
  /** False before its race: nobody has any points yet. */
  hasResults: boolean;
  /** Who takes part so far. */
  entries: readonly ChampionshipEntry[];
  /**
   * A round refers to its stage by the index in this list.
   */
  stages: readonly PlayoffStage[];
  /** Each class has places of its own. */
  rules: PointsRules;
  /** Stays the same function. */
  onChange: (change: (round: StagedRound) => StagedRound) => void;
  /** Until its end nobody can type: that would be lost. */
  onCommit: () => Promise<void>;
  onCancel: () => void;
}

/**
 * For the hints on names: with more of them, the rest becomes an ellipsis.
 */
const MOST_NAMES = 4;

/** It takes the place of a list that may have been scrolled. */
const beginAtTop = (editor: HTMLElement | null) => editor?.scrollIntoView({ block: 'start' });

/** Where results are put right before they count. */
export function RoundEditor({
  title,
  messages,
  note,
  result,
  twin,
  round,
  hasResults,
  entries,
  stages,
  rules,
  onChange,
  onCommit,
  onCancel,
}: Props) {
  const t = useTranslate();
  // `ask` opens the question, and `question` is what has to be rendered for it, at the end of the
  // editor.
  const [ask, question] = useQuestion();
  const [isCounting, setCounting] = useState(false);
  // `playoffStage` is an index, so 0 is the first stage and null alone means the regular season.
  // That is why it is compared with null and not just tested.
  const { rows, playoffStage } = round;
  // An unset rule counts as false here.
  const byClass = rules.scoreByClass === true;
  // Classes are shown if points are given by class, but also if a single row names one, so what a
  // file brought along stays visible.
  const hasClasses = byClass || rows.some(({ carClass }) => carClass);
  /** Whoever loses his place may lose the fastest lap, too, and who wins one may get it. */
  const place = useCallback(
    (change: (round: StagedRound) => StagedRound) =>
      onChange((now) => {
        // Both states are needed: `withFastestLap` gets the rows from before the change along with
        // those after it.
        const next = change(now);
        return { ...next, rows: withFastestLap(now.rows, next.rows, rules) };
      }),
    [onChange, rules],
  );
  // The columns don't depend on the rows: their handlers work on `now`, the round at the time of
  // the change. So typing doesn't build new columns as long as `onChange` stays the same and
  // `hasClasses` doesn't flip.
  const columns = useMemo(() => {
    const remove = (row: ResultRow) => {
      const name = row.driverName || `#${row.carNumber}`;
      ask({
        title: t('control.champ.panel.confirmRemoveRow', { name }),
        words: t('control.champ.panel.remove'),
        // Rows have no id, so the one to remove is found as the same object. Places of the others
        // stay as they are; a gap is left to the hint on empty places.
        onYes: () => place((now) => ({ ...now, rows: now.rows.filter((one) => one !== row) })),
      });
    };
    return resultColumns(
      t,
      (row, patch) => {
        const { dsq } = patch;
        // Ticks for the fastest lap and for not finishing are written as they are, past `place`,
        // so the fastest lap isn't looked at again right after the operator has set it. A
        // disqualification can move places and concerns more than one row, so it goes through
        // `withCarRuled` and `place`.
        if (dsq === undefined) onChange((now) => withRows(now, new Map([[row, patch]])));
        else place((now) => ({ ...now, rows: withCarRuled(now.rows, row, dsq) }));
      },
      remove,
      hasClasses,
    );
  }, [t, ask, onChange, place, hasClasses]);
  // For what moves no places: the label, the stage, the round number, the multiplier and an added
  // row. A multiplier committed as 0 is passed on as 1.
  const patch = (fields: Partial<StagedRound>) => onChange((now) => ({ ...now, ...fields }));
  // Gives each row its index as the key of the table. The row object would not do, since each edit
  // replaces it, whereas the index stays and so does the field being typed in.
  const places = new Map(rows.map((row, index) => [row, index]));
  // Holds the rows that share a place, each of which is marked in the table. With points by class,
  // places are compared within a class.
  const shared = useMemo(() => sharedPlaces(rows, byClass), [rows, byClass]);
  // The hint names one shared place at a time, the first; undefined means there is none, and the
  // hint goes away.
  const [twice] = shared;
  // Null if there is no gap. Its hint is held back while a disqualified driver holds others up, so
  // two keys to move up don't appear side by side.
  const empty = useMemo(() => emptyPlace(rows, byClass), [rows, byClass]);
  // Before the race nobody has points, and asking would only give a misleading hint.
  const unearned = (hasResults ? unearnedPoints(rows, rules) : []).map((column) =>
    t(`control.champ.panel.stage.col.${column}`),
  );
  // `added` are named as new drivers. `replaced` can be declared new as well, by a key that sets
  // `isNamed` on those rows.
  const unknown = useMemo(() => unknownNames(entries, rows), [entries, rows]);

  // `beginAtTop` is defined outside the component on purpose: React calls a ref again when its
  // function changes, and one made here would scroll to the top on each render. `inert` keeps the
  // whole editor from input while the round is being counted.
  return (
    <div className="chp-stage" ref={beginAtTop} inert={isCounting}>
      <div className="chp-stage-head">
        <h2>{title}</h2>
        <Button kind="quiet" onClick={onCancel}>
          {t('control.champ.panel.stage.cancel')}
        </Button>
        <Button
          kind="primary"
          disabled={rows.length === 0}
          busy={isCounting}
          onClick={({ currentTarget }) => {
            // What can't be read yet would count as it was before.
            const refused = currentTarget
              .closest('.chp-stage')
              ?.querySelector<HTMLElement>('[aria-invalid="true"]');
            // Nothing is committed in this case. The first invalid field gets the focus, and the
            // operator has to press the key again once it is right.
            if (refused) return refused.focus();
            setCounting(true);
            // `finally` frees the editor after a failure as well, so the rows can be corrected and
            // committed again.
            void onCommit().finally(() => setCounting(false));
          }}
        >
          {t('control.champ.panel.stage.commit')}
        </Button>
      </div>
      {messages}
      <div className="chp-fields">
        <div className="chp-field wide">
          {t('control.champ.panel.stage.label')}
          <TextField
            wide
            label={t('control.champ.panel.stage.label')}
            value={round.label}
            onChange={(label) => patch({ label })}
          />
        </div>
        {stages.length > 0 && (
          <div className="chp-field">
            {t('control.champ.panel.stage.type')}
            <Select
              label={t('control.champ.panel.stage.type')}
              value={playoffStage === null ? '' : String(playoffStage)}
              options={[
                { value: '', label: t('control.champ.panel.stage.regular') },
                ...stages.map(({ label }, index) => ({
                  value: String(index),
                  label: t('control.champ.panel.stage.playoffOption', { label }),
                })),
              ]}
              onChange={(value) => patch({ playoffStage: value === '' ? null : Number(value) })}
            />
          </div>
        )}
        {playoffStage === null && (
          <div className="chp-field">
            {t('control.champ.panel.stage.roundNumber')}
            <NumberField
              label={t('control.champ.panel.stage.roundNumber')}
              value={round.seasonRound}
              min={1}
              onCommit={(seasonRound) => patch({ seasonRound })}
            />
          </div>
        )}
        <div className="chp-field">
          {t('control.champ.panel.stage.multiplier')}
          <NumberField
            label={t('control.champ.panel.stage.multiplier')}
            value={round.multiplier}
            min={0}
            step={0.5}
            decimals={2}
            leastDecimals={0}
            unit="×"
            onCommit={(multiplier) => patch({ multiplier: multiplier || 1 })}
          />
        </div>
      </div>
      {note && <Message>{note}</Message>}
      {result && (
        <div className="chp-bar">
          <span className="chp-hint">{t('control.champ.panel.stage.raceOver', { label: result.label })}</span>
          <Button size="s" onClick={result.onTake}>
            {t('control.champ.panel.stage.takeResult')}
          </Button>
        </div>
      )}
      {twin && (
        <div className="chp-bar">
          <Message>{t('control.champ.panel.stage.counted', { name: twin.label })}</Message>
          {twin.onReplace && (
            <Button size="s" onClick={twin.onReplace}>
              {t('control.champ.panel.stage.replace')}
            </Button>
          )}
        </div>
      )}
      {/* They come and go with each place that is typed, and the rows stay where they are. */}
      <div className="chp-hints">
        {twice && (
          <div className="chp-bar">
            <Message>{t('control.champ.panel.stage.samePlace', { place: twice.finishPos })}</Message>
            <Button
              size="s"
              onClick={() => place((now) => ({ ...now, rows: inPlaces(withPlacesApart(now.rows, byClass)) }))}
            >
              {t('control.champ.panel.stage.makeRoom')}
            </Button>
          </div>
        )}
        {unknown.added.length > 0 && (
          <Message>{t('control.champ.panel.stage.newNames', { names: namesOf(unknown.added) })}</Message>
        )}
        {unknown.replaced.length > 0 && (
          <div className="chp-bar">
            <span className="chp-hint">
              {t('control.champ.panel.stage.otherNames', { names: namesOf(unknown.replaced) })}
            </span>
            <Button
              size="s"
              onClick={() =>
                onChange((now) =>
                  withRows(now, new Map(unknown.replaced.map((row) => [row, { isNamed: true }]))),
                )
              }
            >
              {t('control.champ.panel.stage.asNew')}
            </Button>
          </div>
        )}
        {holdsUpOthers(rows) && (
          <div className="chp-bar">
            <span className="chp-hint">{t('control.champ.panel.stage.heldUp')}</span>
            <Button
              size="s"
              onClick={() => place((now) => ({ ...now, rows: withDisqualifiedLast(now.rows) }))}
            >
              {t('control.champ.panel.stage.moveUp')}
            </Button>
          </div>
        )}
        {empty !== null && !holdsUpOthers(rows) && (
          <div className="chp-bar">
            <span className="chp-hint">{t('control.champ.panel.stage.emptyPlace', { place: empty })}</span>
            <Button size="s" onClick={() => place((now) => ({ ...now, rows: withPlacesClosed(now.rows) }))}>
              {t('control.champ.panel.stage.moveUp')}
            </Button>
          </div>
        )}
        {unearned.length > 0 && (
          <span className="chp-hint">
            {t('control.champ.panel.stage.unearned', { columns: unearned.join(', ') })}
          </span>
        )}
      </div>
      <div className="chp-scroll">
        <Table
          label={title}
          columns={columns}
          rows={rows}
          keyOf={(row) => places.get(row) ?? 0}
          nameOf={(row) => row.driverName || `#${row.carNumber}`}
          lookOf={(row) => (shared.has(row) ? 'chp-shared' : '')}
          movesAtOnce
          onType={(typed, rest) => place((now) => withTyped(now, typed, rest, hasClasses))}
        />
      </div>
      <div className="chp-bar">
        <Button icon="plus" onClick={() => patch({ rows: [...rows, emptyResult(rows.length + 1)] })}>
          {t('control.champ.panel.entries.add')}
        </Button>
        <span className="chp-hint">{t('control.champ.panel.entries.hint')}</span>
      </div>
      {question}
    </div>
  );
}

/** The first of them: those of a whole field would hide the table. */
function namesOf(rows: readonly ResultRow[]): string {
  // Trimmed before they are compared, so a driver with several rows or stray blanks is named once.
  const names = [...new Set(rows.map(({ driverName }) => driverName.trim()))];
  // Five names A to E become 'A, B, C, D, …', while four are listed without the ellipsis.
  return [...names.slice(0, MOST_NAMES), ...(names.length > MOST_NAMES ? ['…'] : [])].join(', ');
}

/**
 * Based on `StagedRow`, as a typed name sets `isNamed` along with it.
 */
type Patch = Partial<StagedRow>;

/** All cells of a row at once: each change makes a new row. */
function withRows(round: StagedRound, patches: ReadonlyMap<ResultRow, Patch>): StagedRound {
  // Goes through the rows of the round, so their order and number stay. A patch for a row that is
  // no longer among them has no effect.
  return { ...round, rows: round.rows.map((row) => ({ row, patch: patches.get(row) })).map(patched) };
}

/**
 * Without a patch the same object is returned, so the row can still be found by identity.
 */
function patched({ row, patch }: { row: ResultRow; patch: Patch | undefined }): ResultRow {
  return patch ? { ...row, ...patch } : row;
}

/**
 * The keys are those of the columns, and `withTyped` takes their order for pasted cells. A new
 * field has to stand at the same place here and in `resultColumns`.
 */
const typedFields: Readonly<Record<string, (text: string) => Patch>> = {
  // The typed number is written to both places; `withTyped` then passes the rows through
  // `withClassPlaces` if a finish or class was typed into a row that exists.
  finish: (text) => ({ finishPos: wholeOf(text), classPos: wholeOf(text) }),
  car: (carNumber) => ({ carNumber }),
  // The flag marks a name as given by the operator. It is the same one that the key for new
  // drivers sets.
  driver: (driverName) => ({ driverName, isNamed: true }),
  team: (team) => ({ team }),
  class: (carClass) => ({ carClass: carClass.trim() }),
  start: (text) => ({ startPos: wholeOf(text) }),
  led: (text) => ({ lapsLed: wholeOf(text) }),
};

function wholeOf(text: string): number {
  // Takes the leading digits and never goes below 0: '12th' gives 12, '3.9' gives 3, and '-3',
  // 'abc' and an empty cell give 0.
  return Math.max(0, Number.parseInt(text, 10) || 0);
}

function resultColumns(
  t: Translate,
  onPatch: (row: ResultRow, patch: Patch) => void,
  onRemove: (row: ResultRow) => void,
  hasClasses: boolean,
): Column<ResultRow>[] {
  // Columns made by this have a `text` and can be typed in; those with a `cell` bring controls of
  // their own.
  const typed = (
    key: string,
    head: string,
    text: (row: ResultRow) => string,
    look = 'chp-number',
  ): Column<ResultRow> => ({ key, head, text, look });
  // The field is the column's key and the flag in the row at once, so the tick can be read and
  // patched by the same name.
  const box = (field: 'fastestLap' | 'dnf' | 'dsq', head: string): Column<ResultRow> => ({
    key: field,
    head,
    align: 'c',
    // Changing the tick for `dnf` either way also clears `dns`. For the other two fields the
    // spread of false adds nothing.
    cell: (row) => (
      <label className="ui-check">
        <input
          type="checkbox"
          aria-label={`${row.driverName}: ${head}`}
          checked={row[field]}
          onChange={({ target }) =>
            // Whoever is said to have raced has started, too.
            onPatch(row, { [field]: target.checked, ...(field === 'dnf' && { dns: false }) })
          }
        />
      </label>
    ),
  });
  // `hasClasses` has to be the same here as in the call of `withTyped`; otherwise pasted cells
  // after the team would land one column off.
  return [
    typed('finish', t('control.champ.panel.stage.col.fin'), (row) => String(row.finishPos)),
    typed('car', '#', (row) => row.carNumber),
    typed('driver', t('control.champ.panel.col.driver'), (row) => row.driverName, 'name'),
    typed('team', t('control.champ.panel.col.team'), (row) => row.team, ''),
    ...(hasClasses
      ? [typed('class', t('control.champ.panel.col.class'), ({ carClass = '' }) => carClass, '')]
      : []),
    typed('start', t('control.champ.panel.stage.col.start'), (row) => String(row.startPos)),
    typed('led', t('control.champ.panel.stage.col.led'), (row) => String(row.lapsLed)),
    box('fastestLap', t('control.champ.panel.stage.col.fl')),
    box('dnf', t('control.champ.panel.stage.col.dnf')),
    box('dsq', t('control.champ.panel.stage.col.dsq')),
    {
      key: 'remove',
      head: '',
      align: 'c',
      // Doesn't remove at once: `onRemove` asks the operator first.
      cell: (row) => (
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.champ.panel.removeRow.aria', { name: row.driverName || `#${row.carNumber}` })}
          onClick={() => onRemove(row)}
        />
      ),
    },
  ];
}

/** All who drove a car have the same there, but for those who are in classes of their own. */
const ofCar: ReadonlySet<string> = new Set(['finish', 'class', 'start']);

/**
 * Writes typed cells into the rows they belong to and makes new rows of the pasted lines in `rest`
 * that found none. The patches are collected first and applied in one go, because they are kept by
 * row object and a row that has been changed is another object.
 */
export function withTyped(
  round: StagedRound,
  typed: readonly TypedText<ResultRow>[],
  rest: readonly (readonly string[])[],
  /** There is a column for them. */
  hasClasses = false,
): StagedRound {
  // Without a class column the field is left out, so that a start pasted after the team isn't read
  // as a class.
  const fields = Object.keys(typedFields).filter((field) => hasClasses || field !== 'class');
  const lines = pastedLines(rest, fields, typed[0]?.column);
  // Gets the cells of known rows and of new lines together, before any of them is turned into a
  // patch.
  const spoken = spokenCells([...typed.map(({ column, text }) => [column, text] as const), ...lines.flat()]);
  const patches = new Map<ResultRow, Patch>();
  // Adds to what the row has been given so far, and a later cell for the same field wins. A column
  // that isn't in `typedFields` adds nothing.
  const type = ({ row, column, text }: TypedText<ResultRow>) =>
    patches.set(row, { ...patches.get(row), ...typedFields[column]?.(spoken([column, text])) });
  // First the finish, class and start are handed to all who share the car. A class goes only to
  // those who had the same class as the typed row until now.
  for (const one of typed)
    if (ofCar.has(one.column))
      for (const row of crewOf(round.rows, one.row))
        if (one.column !== 'class' || row.carClass === one.row.carClass) type({ ...one, row });
  // Then each cell is written to its own row again, so it wins over what a teammate's cell has put
  // there. With 3 typed for one driver and 4 for the other of the same car, the first pass leaves
  // both at 4, and this one gives the first driver his 3 back.
  for (const one of typed) type(one);
  const known = withRows(round, patches);
  const added = lines.map((cells, index) => {
    // After 20 rows, the first pasted line starts out at place 21 and the second at 22; a pasted
    // finish overrides that.
    const place = round.rows.length + index + 1;
    const said = cells.map((cell) => typedFields[cell[0]]?.(spoken(cell)));
    // Fills a fresh empty result from left to right. Cells of unknown columns give undefined,
    // which `Object.assign` skips.
    return Object.assign(emptyResult(place), ...said) as ResultRow;
  });
  const rows = [...known.rows, ...added];
  // Looks at cells typed into existing rows. Other fields, such as the team or the laps led, have
  // no say in class places, so the rows then go out without that step.
  const isPlaced = typed.some(({ column }) => column === 'finish' || column === 'class');
  return { ...known, rows: isPlaced ? withClassPlaces(rows) : rows };
}
