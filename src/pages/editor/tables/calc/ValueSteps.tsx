// Steps that give a value: one that is typed in, one of the race, one of the tables.
import { calculationSources, findCalculationSource } from '#common/document/data/calculationSources.ts';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { type CalcUnit, calcUnits, scopeCovers } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { sourceLabel, stepText } from '../../data/calc/calcLabels.ts';
import { typeLabel, unitLabel } from '../../data/dataWords.ts';
import { NumberText } from './NumberText.tsx';
import { StepSelect } from './StepSelect.tsx';
import type { StepProps } from './step.ts';

/**
 * What a literal starts with after a change of type; the old value is not converted.
 */
const firstValues = { number: 0, text: '', boolean: true } as const;

export function LiteralStep({ node, label, change }: StepProps) {
  const t = useTranslate();
  const { value, unit } = node;
  // The type isn't stored but read from the value. Whatever is neither a string nor a boolean
  // counts as a number, so a missing value shows a number box, which then gets NaN.
  const type = typeof value === 'string' ? 'text' : typeof value === 'boolean' ? 'boolean' : 'number';
  const name = stepText('value', t, { label });
  const words = {
    number: typeLabel({ type: 'number' }, t),
    text: typeLabel({ type: 'text' }, t),
    boolean: t('control.myData.calc.trueFalse'),
  };
  // A change of type sends `unit: undefined` along, which takes the unit away, since only numbers
  // have one here. The unit `scalar` is stored the same way, as no unit at all, and is shown again
  // when the member is absent.
  return (
    <Line label="">
      <Select
        className="calc-type"
        label={stepText('valueType', t, { label })}
        value={type}
        options={(['number', 'text', 'boolean'] as const).map((one) => ({ value: one, label: words[one] }))}
        onChange={(next) => change({ value: firstValues[next], unit: undefined })}
      />
      {type === 'boolean' && (
        <Select
          label={name}
          value={String(value)}
          options={[
            { value: 'true', label: stepText('true', t) },
            { value: 'false', label: stepText('false', t) },
          ]}
          onChange={(next) => change({ value: next === 'true' })}
        />
      )}
      {type === 'text' && (
        <TextField
          wide
          label={name}
          value={String(value)}
          maxLength={customDataLimits.textLength}
          onChange={(next) => change({ value: next })}
        />
      )}
      {type === 'number' && (
        <>
          <NumberText
            label={name}
            value={typeof value === 'number' ? value : Number.NaN}
            onChange={(next) => change({ value: next })}
          />
          <Select
            className="calc-unit"
            label={stepText('units', t, { label })}
            value={(unit as CalcUnit | undefined) ?? 'scalar'}
            options={calcUnits.map((one) => ({ value: one, label: unitLabel(one, t) }))}
            onChange={(next) => change({ unit: next === 'scalar' ? undefined : next })}
          />
        </>
      )}
    </Line>
  );
}

export function SourceStep({ node, label, change, site }: StepProps) {
  const t = useTranslate();
  // A retired input is offered only to a step that already uses it, so that opening an old
  // calculation doesn't lose its choice. The scope has to fit in either case.
  const offered = calculationSources.filter(
    ({ key, retired }) => findCalculationSource(key, site.owner.scope) && (!retired || key === node.key),
  );
  // A key that isn't offered, for instance one for another scope, is added below as a disabled
  // option under its raw name. The select then still shows what the step holds, but nobody can
  // pick it anew.
  const isOffered = offered.some(({ key }) => key === node.key);
  return (
    <StepSelect<string>
      label={stepText('raceInput', t, { label })}
      value={String(node.key)}
      options={[
        ...(isOffered ? [] : [{ value: String(node.key), label: String(node.key), disabled: true }]),
        ...offered.map((source) => ({ value: source.key, label: sourceLabel(source, t) })),
      ]}
      onChange={(key) => change({ key })}
    />
  );
}

/**
 * The separator without an id on either side. `membersOf` splits it into two empty ids and `refOf`
 * joins those to the same text, so a step without a field selects the prompt.
 */
const NOTHING = '/';

export function FieldStep({ node, label, change, site }: StepProps) {
  const t = useTranslate();
  // Scope is the only limit here: fields of every type are offered, calculated ones included,
  // unlike in `LookupStep`.
  const tables = site.tables.filter(({ scope }) => scopeCovers(site.owner.scope, scope));
  return (
    <StepSelect<string>
      label={stepText('dataField', t, { label })}
      value={refOf(node)}
      options={[{ value: NOTHING, label: stepText('chooseField', t) }, ...fieldOptions(tables, () => true)]}
      onChange={(ref) => change(membersOf(ref))}
    />
  );
}

export function LookupStep({ node, label, change, child, site }: StepProps) {
  const t = useTranslate();
  // Only tables with a row per driver, whatever the scope of the owner, because the step at
  // `custId` says which driver's value is read.
  const tables = site.tables.filter(({ scope }) => scope === 'driver');
  // Leaves out calculated columns and types such as `image`.
  const isPlain = ({ type, calculation }: CustomDataField) =>
    calculation === undefined && (type === 'text' || type === 'number' || type === 'boolean');
  return (
    <>
      <p className="mydata-hint">{stepText('lookupHelp', t)}</p>
      <StepSelect<string>
        label={stepText('lookupField', t, { label })}
        value={refOf(node)}
        options={[{ value: NOTHING, label: stepText('chooseLookup', t) }, ...fieldOptions(tables, isPlain)]}
        onChange={(ref) => change(membersOf(ref))}
      />
      {child('custId', stepText('driverId', t))}
    </>
  );
}

/**
 * The values have the format `table/field`, the same as `refOf` gives; if the two differed, a
 * select would find no option for its step. A table without a fitting field adds nothing.
 */
export function fieldOptions(
  tables: readonly CustomDataCollection[],
  isOffered: (field: CustomDataField) => boolean,
): { value: string; label: string }[] {
  return tables.flatMap((table) =>
    table.fields
      .filter(isOffered)
      .map(({ id, name }) => ({ value: `${table.id}/${id}`, label: `${table.name} / ${name}` })),
  );
}

function refOf({ collectionId, fieldId }: StepProps['node']): string {
  return `${collectionId}/${fieldId}`;
}

/**
 * Gives both ids at once, so that `change` never leaves the table of one choice with the field of
 * another. Ids must not contain a slash: `a/b/c` would give `a` and `b`, and the rest would be
 * lost.
 */
function membersOf(ref: string) {
  const [collectionId = '', fieldId = ''] = ref.split('/');
  return { collectionId, fieldId };
}
