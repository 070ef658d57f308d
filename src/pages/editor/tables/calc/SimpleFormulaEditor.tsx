/*
 * Renders the form for one operation on a short list of operands and hands each edit to `onChange`
 * as a whole new formula; it keeps no state of its own. An operand passes through a select as a
 * string: `keyOf` makes the key, `operandOptions` builds the offered keys with the same function,
 * and `operandOf` turns the chosen key back into an operand. On each render the formula is also
 * tested for units, and a warning may carry a button that asks, through `onFieldUnit`, for another
 * unit on a field of the same table.
 */
import { compileScopeFor } from '#common/document/calc/compileCollections.ts';
import { calculationSources, findCalculationSource } from '#common/document/data/calculationSources.ts';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { type CalcUnit, scopeCovers } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select, type SelectOption } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { sourceLabel, stepText } from '../../data/calc/calcLabels.ts';
import {
  compareOps,
  type FormulaOperand,
  formulaOps,
  formulaUnitWarnings,
  type SimpleFormula,
} from '../../data/calc/simpleFormula.ts';
import { unitLabel } from '../../data/dataWords.ts';
import { NumberText } from './NumberText.tsx';

interface Props {
  formula: SimpleFormula;
  onChange: (formula: SimpleFormula) => void;
  /**
   * Its scope decides which tables and race inputs are offered; its id decides which fields are
   * listed without a table name and may get another unit from here.
   */
  owner: CustomDataCollection;
  tables: readonly CustomDataCollection[];
  /** The column itself: it can't read its own value. */
  exceptId: string;
  /** The unit that the column has already. */
  unit?: CalcUnit | undefined;
  /**
   * Called only from the button below a unit warning, with the unit that was expected there.
   */
  onFieldUnit: (fieldId: string, unit: CalcUnit) => void;
  canChangeField: (fieldId: string) => boolean;
}

/** How many values each operation takes. */
const counts: Readonly<Record<SimpleFormula['op'], readonly [least: number, most: number]>> = {
  sum: [2, 8],
  average: [2, 8],
  subtract: [2, 2],
  multiply: [2, 2],
  divide: [2, 2],
  if: [1, 1],
};
/**
 * One object shared by added and filled-up slots. That works because edits here replace an operand
 * in a copied list and never write into it.
 */
const zero: FormulaOperand = { kind: 'number', value: 0 };

/**
 * Words by position. An operation that is absent here, such as `sum`, gets the numbered labels of
 * `labelOf`, counted from 1.
 */
const places: Readonly<Partial<Record<SimpleFormula['op'], readonly [string, string?]>>> = {
  subtract: ['from', 'takeAway'],
  multiply: ['multiply', 'by'],
  divide: ['divide', 'divideBy'],
  if: ['if'],
};

/** One operation on a few values, for whoever wants to add two columns. */
export function SimpleFormulaEditor(props: Props) {
  const { formula, onChange, owner, tables, exceptId, unit, onFieldUnit, canChangeField } = props;
  const t = useTranslate();
  // The defaults are for display: a formula without `compare` or `threshold` stays without them
  // until the user changes that setting.
  const { op, values, compare = 'gte', threshold = 0 } = formula;
  const [least, most] = counts[op];
  const offered = operandOptions(owner, tables, exceptId, t);
  // Merges into the formula of this render. Two calls in one handler would both start from the
  // same formula and the second would drop the first change, so members that change together go
  // into one call.
  const set = (change: Partial<SimpleFormula>) => onChange({ ...formula, ...change });
  const setValue = (index: number, operand: FormulaOperand) => set({ values: values.with(index, operand) });
  const labelOf = (index: number) => {
    const word = places[op]?.[index];
    return word ? t(`control.myData.formula.${word}`) : t('control.myData.formula.value', { n: index + 1 });
  };
  // Keeps the leading values that the next operation can take and fills up with zeros to its
  // least. From a `sum` of five to `subtract`, two are kept and none added; from `if` with one
  // value to `sum`, one is kept and 2 - 1 = 1 zero follows. The members for `if` are left in the
  // formula, so its comparison and texts outlast a change of operation.
  const choose = (next: SimpleFormula['op']) => {
    const [fewest, atMost] = counts[next];
    const kept = values.slice(0, atMost);
    set({
      op: next,
      values: [...kept, ...Array.from({ length: Math.max(0, fewest - kept.length) }, () => zero)],
    });
  };
  // A number typed in is no choice for `if`: an operand of that kind, left from another operation,
  // shows as a disabled prompt until a field or race input is picked. For the other operations,
  // choosing the number option gives an operand of 0, and the number box then appears below.
  return (
    <fieldset className="calc-box">
      <legend>{t('control.myData.formula.title')}</legend>
      <Line label={t('control.myData.formula.op')}>
        <Select
          value={op}
          options={formulaOps.map((value) => ({ value, label: t(`control.myData.formula.op.${value}`) }))}
          onChange={choose}
        />
      </Line>
      {values.map((operand, index) => (
        <div key={index} className="calc-operand">
          <Line label={labelOf(index)}>
            <Select
              value={operand.kind === 'number' ? 'number' : keyOf(operand)}
              options={[
                ...(op === 'if'
                  ? operand.kind === 'number'
                    ? [{ value: 'number', label: t('control.myData.formula.choose'), disabled: true }]
                    : []
                  : [{ value: 'number', label: t('control.myData.formula.number') }]),
                ...offered,
              ]}
              onChange={(key) => setValue(index, operandOf(key))}
            />
            {values.length > least && (
              <Button
                size="s"
                kind="quiet"
                icon="x"
                label={t('control.myData.formula.remove', { n: index + 1 })}
                onClick={() => set({ values: values.toSpliced(index, 1) })}
              />
            )}
          </Line>
          {operand.kind === 'number' && op !== 'if' && (
            <Line label="">
              <NumberText
                label={t('control.myData.formula.numberValue', { label: labelOf(index) })}
                value={operand.value}
                onChange={(value) => setValue(index, { kind: 'number', value })}
              />
            </Line>
          )}
        </div>
      ))}
      {op !== 'if' && values.length < most && (
        <div>
          <Button size="s" icon="plus" onClick={() => set({ values: [...values, zero] })}>
            {t('control.myData.formula.add')}
          </Button>
        </div>
      )}
      {op === 'if' && (
        <>
          <Line label={t('control.myData.formula.compare')}>
            <Select
              value={compare}
              options={compareOps.map((value) => ({ value, label: stepText(`compare.${value}`, t) }))}
              onChange={(next) => set({ compare: next })}
            />
          </Line>
          <Line label={t('control.myData.formula.threshold')}>
            <NumberText
              label={t('control.myData.formula.threshold')}
              value={threshold}
              onChange={(next) => set({ threshold: next })}
            />
          </Line>
          <Line label={t('control.myData.formula.then')}>
            <TextField
              wide
              value={formula.whenTrue ?? ''}
              maxLength={customDataLimits.textLength}
              onChange={(whenTrue) => set({ whenTrue })}
            />
          </Line>
          <Line label={t('control.myData.formula.otherwise')}>
            <TextField
              wide
              value={formula.whenFalse ?? ''}
              maxLength={customDataLimits.textLength}
              onChange={(whenFalse) => set({ whenFalse })}
            />
          </Line>
        </>
      )}
      {formulaUnitWarnings(formula, compileScopeFor(tables, owner), unit).map(
        ({ index, unit: own, expected }) => {
          const operand = values[index];
          // A typed number has the key `number`, which is not among `offered`, so its name stays
          // empty in the warning; the same goes for a field that is no longer offered.
          const name = offered.find(({ value }) => operand && value === keyOf(operand))?.label ?? '';
          // A race input or a field of another table gives null, which rules out the button below.
          const fieldId =
            operand?.kind === 'field' && operand.collectionId === owner.id ? operand.fieldId : null;
          // Offered for one case only: a `scalar` field where a `count` is expected. The test for
          // null also lets TypeScript treat `fieldId` as a string wherever `canFix` holds.
          const canFix =
            fieldId !== null && own === 'scalar' && expected === 'count' && canChangeField(fieldId);
          const vars = { name, unit: unitLabel(own, t), expected: unitLabel(expected, t) };
          return (
            <div key={index} className="calc-warning">
              <Message>
                {t(
                  op === 'multiply' ? 'control.myData.formula.unitsMultiply' : 'control.myData.formula.units',
                  vars,
                )}
              </Message>
              {canFix && (
                <Button size="s" onClick={() => onFieldUnit(fieldId, expected)}>
                  {t('control.myData.formula.fixUnit', { name, unit: vars.expected })}
                </Button>
              )}
            </div>
          );
        },
      )}
    </fieldset>
  );
}

/** What can be counted with: the operator's own numbers, and those of the race. */
function operandOptions(
  owner: CustomDataCollection,
  tables: readonly CustomDataCollection[],
  exceptId: string,
  t: Parameters<typeof sourceLabel>[1],
): readonly SelectOption[] {
  // Number fields of the tables that the owner's scope covers. A field of the owner is listed as
  // `Points`, one of another table as `Season / Points`, so that equal names can be told apart.
  const own = tables
    .filter(({ scope }) => scopeCovers(owner.scope, scope))
    .flatMap((table) =>
      table.fields
        .filter(({ id, type }) => type === 'number' && id !== exceptId)
        .map(({ id, name }) => ({
          value: keyOf({ kind: 'field', collectionId: table.id, fieldId: id }),
          label: table.id === owner.id ? name : `${table.name} / ${name}`,
          group: t('control.myData.formula.leagueGroup'),
        })),
    );
  // `findCalculationSource` is asked with the owner's scope, so an input it doesn't find there is
  // left out, as are retired ones and those that don't give a number.
  const race = calculationSources
    .filter(
      ({ key, output, retired }) =>
        !retired && output.type === 'number' && findCalculationSource(key, owner.scope),
    )
    .map((source) => ({
      value: keyOf({ kind: 'source', key: source.key }),
      label: sourceLabel(source, t),
      group: t('control.myData.formula.raceGroup'),
    }));
  return [...own, ...race];
}

/**
 * Gives `source:` with the key, or `field:` with both ids and a slash between them. All typed
 * numbers share the key `number`, as their value is edited in a box of its own. A change of format
 * must be made in `operandOf` too.
 */
function keyOf(operand: FormulaOperand): string {
  if (operand.kind === 'number') return 'number';
  return operand.kind === 'source'
    ? `source:${operand.key}`
    : `field:${operand.collectionId}/${operand.fieldId}`;
}

/**
 * Reverses `keyOf`: `field:t1/f2` matches with the rest `t1/f2`, which splits into the two ids.
 * The key of a source is the whole rest, so a slash in it survives, while a field id with a slash
 * would be cut short. A key that doesn't match, such as `number`, ends as zero.
 */
function operandOf(key: string): FormulaOperand {
  const [, kind, rest = ''] = /^(field|source):(.*)$/.exec(key) ?? [];
  const [collectionId = '', fieldId = ''] = rest.split('/');
  if (kind === 'field') return { kind, collectionId, fieldId };
  return kind === 'source' ? { kind, key: rest } : zero;
}
