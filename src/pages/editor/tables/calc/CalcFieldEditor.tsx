/*
 * Edits the draft of a calculated column and checks it again on each render. The draft is in one
 * of three modes: a recipe with settings, a simple formula, or a tree of steps; the check turns
 * whichever is in use into one tree, from which the hints, the error, the unit fixes and the
 * finished field come. Changes go back into the draft through one merging function, and nothing
 * reaches the caller until Apply hands over the checked field. Outcome evaluates the checked plan
 * for one row against the current race, so the user sees a value while editing.
 */
import { useMemo, useState } from 'react';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { evaluateForSubject } from '#common/document/engine/subjects.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { calcFeatureUse } from '../../data/calc/calcFeatureUse.ts';
import { calcNodeAt, isCalcNode, withCalcNodeAt } from '../../data/calc/nodes.ts';
import { calcRecipes } from '../../data/calc/recipes.ts';
import { expressionToFormula } from '../../data/calc/simpleFormula.ts';
import { calcErrorMessage, scopeText, typeLabel, unitLabel } from '../../data/dataWords.ts';
import type { UsersOf } from '../../data/live/brokenFieldBindings.ts';
import { previewRows } from '../../data/previewRows.ts';
import { raceOfTopics } from '../../data/raceOfTopics.ts';
import { newId } from '../../doc/newId.ts';
import { sampleLapMemory } from '../../preview/race/sampleTables.ts';
import { TableNameField } from '../columns/TableNameField.tsx';
import { CalculatedCell } from '../sheet/GridRow.tsx';
import { useRaceForCalculations } from '../sheet/useCalculatedRows.ts';
import { useBegun } from '../useBegun.ts';
import { CalcNodeEditor } from './CalcNodeEditor.tsx';
import { type CalcDraft, type CheckedDraft, checkDraft, firstDraft, withRecipe } from './calcDraft.ts';
import { RecipeSettings } from './RecipeSettings.tsx';
import { SimpleFormulaEditor } from './SimpleFormulaEditor.tsx';
import './calc.css';

interface Props {
  table: CustomDataCollection;
  tables: readonly CustomDataCollection[];
  /** Absent for a new column. */
  field?: CustomDataField | undefined;
  /**
   * May be null; canChangeField below then answers true for each field.
   */
  usersOf: UsersOf | null;
  /** What a row is called. */
  labelOf: (rowKey: string) => string;
  onApply: (field: CustomDataField) => void;
  onCancel: () => void;
  /**
   * Sets the unit of another column, not of the one being edited. It takes effect directly,
   * without waiting for Apply.
   */
  onFieldUnit: (fieldId: string, unit: CalcUnit) => void;
}

/** Makes a column that is worked out from the race and from other columns, and shows at once what comes of it. */
export function CalcFieldEditor({
  table,
  tables,
  field,
  usersOf,
  labelOf,
  onApply,
  onCancel,
  onFieldUnit,
}: Props) {
  const t = useTranslate();
  // Kept in state so that a new column has the same id on each render. The check builds the field
  // under this id and the preview looks up its result by it, so a fresh id per render would break
  // that link.
  const [id] = useState(() => field?.id ?? newId('cd'));
  const site = { id, field, owner: table, tables };
  // The starting draft is worked out once, on mount. It stands in as long as the user has changed
  // nothing.
  const [first] = useState(() => firstDraft(site, t('control.myData.calc.defaultName')));
  // Keyed by table and column, with "new" for a column that does not exist yet. The value is null
  // until the first change, which is why the line below falls back to the starting draft.
  const [begun, setDraft] = useBegun<CalcDraft>(table.id, field?.id ?? 'new');
  const draft = begun ?? first;
  // Merges into the draft of this render. Two calls in one handler would both start from the same
  // draft and the second would undo the first, so members that belong together go in a single
  // call, as tree and mode do below.
  const change = (next: Partial<CalcDraft>) => setDraft({ ...draft, ...next });
  // A column may take another unit only while nothing uses it: one user gives length 1 and so
  // false, an empty list gives true.
  const canChangeField = (fieldId: string) => !usersOf?.({ collectionId: table.id, fieldId }).length;
  const checked = checkDraft(draft, site, canChangeField, t);
  // This tree comes from the check rather than straight from the draft, so it also exists while
  // the user edits a formula. "Customise" writes it into the draft together with the mode, and the
  // steps then start from what the formula or recipe meant.
  const { tree, output, error } = checked;
  // Mode and formula are both needed: a draft in simple mode without a formula has nothing for the
  // formula editor to show.
  const isSimple = draft.mode === 'simple' && draft.formula !== null;
  const uses = calcFeatureUse(tree);
  // A recipe about a driver is offered only for driver tables. One with a fill function must also
  // find what it needs in the present tables, otherwise it would be listed but could not be filled
  // in.
  const recipes = calcRecipes.filter(
    ({ driver, fill }) => (!driver || table.scope === 'driver') && (!fill || fill(tables, table.id)),
  );
  // Offers the way back from steps to a simple formula, and only when the tree can be expressed as
  // one. Without a result the button does not appear.
  const simpler = draft.mode === 'steps' ? expressionToFormula(tree) : null;
  const where = { field: `${table.name} / ${draft.name}` };
  return (
    <PanelSection
      className="mydata-panel"
      title={t(field ? 'control.myData.calc.editTitle' : 'control.myData.calc.addTitle')}
      hint={t('control.myData.calc.help')}
    >
      <Line label={t('control.myData.fieldName')}>
        <TableNameField wide autoFocus="all" value={draft.name} onChange={(name) => change({ name })} />
      </Line>
      <Line label={t('control.myData.calc.recipe')}>
        <Select
          value={draft.recipe?.id ?? ''}
          options={[
            { value: '', label: t('control.myData.calc.chooseRecipe') },
            ...recipes.map((recipe) => ({ value: recipe.id, label: t(recipe.name) })),
          ]}
          onChange={(chosen) => {
            // The empty "choose" option matches no recipe, so picking it leaves the draft as it
            // is.
            const recipe = recipes.find((one) => one.id === chosen);
            if (recipe) setDraft(withRecipe(draft, recipe, site, t));
          }}
        />
      </Line>
      {draft.recipe && (
        <p className="mydata-hint">{t(draft.recipe.description ?? 'control.myData.calc.recipeHelp')}</p>
      )}
      {draft.mode === 'recipe' && draft.recipe && (
        <RecipeSettings recipe={draft.recipe} expression={tree} onChange={(next) => change({ tree: next })} />
      )}
      {isSimple && draft.formula && (
        <SimpleFormulaEditor
          formula={draft.formula}
          onChange={(formula) => change({ formula })}
          {...{ owner: table, tables, onFieldUnit, canChangeField }}
          exceptId={id}
          unit={field?.unit}
        />
      )}
      {draft.mode !== 'steps' && (
        <div>
          <Button icon="subtask" onClick={() => change({ tree, mode: 'steps' })}>
            {t('control.myData.calc.customise')}
          </Button>
        </div>
      )}
      {simpler && (
        <div>
          <Button onClick={() => change({ formula: simpler, mode: 'simple' })}>
            {t('control.myData.formula.useSimple')}
          </Button>
        </div>
      )}
      {(uses.kinds || uses.inputs) && (
        <p className="mydata-hint warn">
          {t(uses.kinds ? 'control.myData.calc.newKindsNote' : 'control.myData.calc.newInputsNote')}
        </p>
      )}
      {draft.mode === 'steps' && (
        <CalcNodeEditor
          value={tree}
          onChange={(next) => change({ tree: next })}
          site={{ owner: table, tables, errorPath: checked.errorPath }}
        />
      )}
      {output && (
        <p className="mydata-hint">
          {output.type === 'number'
            ? t('control.myData.calc.resultNumber', { unit: unitLabel(output.unit, t) })
            : t('control.myData.calc.result', { type: typeLabel({ type: output.type }, t) })}
        </p>
      )}
      {uses.memory && <p className="mydata-hint">{t('control.myData.calc.memoryPreviewNote')}</p>}
      <Outcome {...{ table, id, checked, labelOf }}>
        {error && (
          <Banner
            level="warn"
            alert
            fact={
              isSimple && checked.diagnosis
                ? t('control.myData.formula.fixAbove')
                : (checked.diagnosis?.message ?? calcErrorMessage(error, t))
            }
            actions={
              !isSimple &&
              checked.diagnosis?.fixes.map((fix) => (
                <Button
                  key={fix.kind === 'literal' ? fix.path : fix.fieldId}
                  size="s"
                  onClick={() => {
                    // A field fix changes the unit at the column that is read and leaves this
                    // draft alone. A literal fix rewrites the number inside the tree, so the draft
                    // has to move to steps, where the tree itself is what gets edited.
                    if (fix.kind === 'field') onFieldUnit(fix.fieldId, fix.unit);
                    else change({ tree: withUnit(tree, fix.path, fix.unit), mode: 'steps' });
                  }}
                >
                  {fix.kind === 'literal'
                    ? t('control.myData.calc.fixLiteral', { unit: unitLabel(fix.unit, t) })
                    : t('control.myData.formula.fixUnit', { name: fix.name, unit: unitLabel(fix.unit, t) })}
                </Button>
              ))
            }
          />
        )}
      </Outcome>
      {!error && output && (
        <p className="mydata-hint">
          {output.type === 'boolean'
            ? t('control.myData.calc.boolHelp')
            : t('control.myData.calc.useHelp', {
                ...where,
                source: t(
                  table.scope === 'broadcast'
                    ? 'control.myData.calc.sourceSession'
                    : 'control.myData.calc.sourceDriver',
                ),
              })}
        </p>
      )}
      <div className="mydata-end-keys">
        <Button
          kind="quiet"
          onClick={() => {
            // Clears the begun draft before leaving, so that the abandoned edits are not taken up
            // again for this table and column.
            setDraft(null);
            onCancel();
          }}
        >
          {t('control.te.cancel')}
        </Button>
        <Button
          kind="primary"
          disabled={!checked.field}
          onClick={() => {
            // The button is disabled in this case too; the check here also narrows the type, so
            // onApply gets a field that exists.
            if (!checked.field) return;
            setDraft(null);
            onApply(checked.field);
          }}
        >
          {t('control.myData.calc.apply')}
        </Button>
      </div>
    </PanelSection>
  );
}

/** A plain number says nothing of its unit. */
function withUnit(tree: unknown, path: string, unit: CalcUnit): unknown {
  // The path comes from the diagnosis. If no node stands there, the tree is returned unchanged, so
  // a stale path does no harm.
  const node = calcNodeAt(tree, path);
  if (!isCalcNode(node)) return tree;
  // The unit is taken off first and put back only when it is not "scalar": a literal of 5 with a
  // unit that is set to "scalar" ends up as 5 with no unit member. The tree passed in is not
  // changed at this point, as the rest spread makes a new object.
  const { unit: _, ...plain } = node;
  return withCalcNodeAt(tree, path, unit === 'scalar' ? plain : { ...plain, unit });
}

/**
 * Children replace only the value, not the choice of row: a falsy error lets the preview through,
 * while a banner takes its place and the select stays.
 */
interface OutcomeProps {
  table: CustomDataCollection;
  id: string;
  checked: CheckedDraft;
  labelOf: (rowKey: string) => string;
  /** What is wrong, in place of the value. */
  children: React.ReactNode;
}

/** The value that one row would have at this moment. */
function Outcome({ table, id, checked, labelOf, children }: OutcomeProps) {
  const t = useTranslate();
  const live = useRaceForCalculations(true);
  const [chosen, choose] = useState('');
  const { scope } = table;
  const cars = live.standings?.cars ?? [];
  // For a driver or other non-broadcast table these are the candidates from the current race;
  // without standings the car list is empty.
  const rows = previewRows(scope, cars);
  // Joins the race's rows with the stored ones, without duplicates and with the race first. If the
  // race gives 7 and 12 and the table holds 12 and 30, the keys are 7, 12, 30, and the line below
  // starts with 12, the first that has stored values.
  const keys = [...new Set([...rows.map(({ key }) => key), ...Object.keys(table.rows)])];
  // Whoever has a row has values to try it with.
  const first = keys.find((one) => Object.hasOwn(table.rows, one)) ?? keys[0] ?? 'broadcast';
  // A chosen row that is no longer in the list gives way to the default. The choice itself stays
  // in state, so it applies again if the row comes back.
  const key = keys.includes(chosen) ? chosen : first;
  const { plan } = checked.plan;
  // Undefined means that there is nothing to show yet, which is displayed as waiting. That covers
  // a draft with an error or without a plan, and also a plan that gave no result for this column.
  const result = useMemo(() => {
    if (!plan || checked.error) return undefined;
    const race = raceOfTopics(live);
    const results = evaluateForSubject(
      { plan, cars, race, lapMemory: sampleLapMemory(cars, race) },
      {
        car: rows.find((row) => row.key === key)?.car ?? null,
        custId: scope === 'driver' ? Number(key) : null,
        row: { scope, key },
      },
    );
    // Results are keyed by table and column, so the id must be the one the draft was checked with.
    // A failed calculation becomes a null value with its issue code, which CalculatedCell receives
    // in the same form as a good one.
    const found = results.get(fieldRefKey({ collectionId: table.id, fieldId: id }));
    return found && (found.ok ? { value: found.value } : { value: null, error: found.issue.code });
  }, [plan, checked.error, live, cars, rows, scope, key, table.id, id]);
  return (
    <>
      {scope !== 'broadcast' && (
        <Line label={t('control.myData.calc.previewRow', { row: scopeText(scope, 'rowInline', t) })}>
          <Select
            value={keys.length > 0 ? key : ''}
            options={
              keys.length > 0
                ? keys.map((value) => ({ value, label: labelOf(value) }))
                : [{ value: '', label: t('control.myData.calc.noRows') }]
            }
            onChange={choose}
          />
        </Line>
      )}
      {children || (
        <div className="calc-shows" role="status">
          {t('control.myData.calc.preview')}{' '}
          <b>{result ? <CalculatedCell result={result} /> : t('control.myData.calc.waiting')}</b>
        </div>
      )}
    </>
  );
}
