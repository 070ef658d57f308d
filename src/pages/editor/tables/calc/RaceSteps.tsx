// Steps that look at all cars, at earlier laps or at another car.
import { calculationSources } from '#common/document/data/calculationSources.ts';
import { calcAmong, calcGapTargets, calcLimits } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import type { SelectOption } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { sourceLabel, stepText } from '../../data/calc/calcLabels.ts';
import { StepSelect } from './StepSelect.tsx';
import type { StepProps } from './step.ts';
import { fieldOptions } from './ValueSteps.tsx';

/** What each driver has as a number. */
function useDriverNumbers(current: unknown): readonly SelectOption[] {
  // A retired source is left out unless it is the current one, so older calculations keep showing
  // their choice while new ones cannot pick it.
  const t = useTranslate();
  return calculationSources
    .filter(
      ({ key, scope, output, retired }) =>
        scope === 'driver' && output.type === 'number' && (!retired || key === current),
    )
    .map((source) => ({ value: source.key, label: sourceLabel(source, t) }));
}

/**
 * A source missing from the list, for instance one that is not a number, is put first as a
 * disabled option with its raw key. The select can then show it, but once left it cannot be chosen
 * again.
 */
function SourceChoice({ node, change, label }: Pick<StepProps, 'node' | 'change'> & { label: string }) {
  const options = useDriverNumbers(node.source);
  const value = String(node.source);
  const isKnown = options.some((option) => option.value === value);
  return (
    <StepSelect
      label={label}
      value={value}
      options={isKnown ? options : [{ value, label: value, disabled: true }, ...options]}
      onChange={(source) => change({ source })}
    />
  );
}

/**
 * The order here is the order of the options in the select.
 */
const aggregateOps = ['sum', 'average', 'count', 'min', 'max'] as const;

/**
 * Takes one number per car and reduces these to a single one, so it reads a source by key and has
 * no child steps.
 */
export function AggregateStep({ node, label, change, site }: StepProps) {
  const t = useTranslate();
  return (
    <>
      <StepSelect
        label={stepText('aggregate.op', t, { label })}
        value={String(node.op)}
        options={aggregateOps.map((op) => ({ value: op as string, label: stepText(`aggregate.${op}`, t) }))}
        onChange={(op) => change({ op })}
      />
      <SourceChoice {...{ node, change }} label={stepText('perCar.source', t, { label })} />
      <OverChoice {...{ node, label, change, site }} />
      <p className="mydata-hint">{stepText('aggregate.help', t)}</p>
    </>
  );
}

/**
 * Shared by the aggregate and the rank of a race value: the cars counted are the whole field or
 * one class.
 */
function OverChoice({ node, label, change, site }: Pick<StepProps, 'node' | 'label' | 'change' | 'site'>) {
  const t = useTranslate();
  // Only a driver table has a driver whose class can be meant. A node that already says "class"
  // keeps the option enabled elsewhere, so its stored choice is not shown as disabled.
  const hasClass = site.owner.scope === 'driver' || node.over === 'class';
  return (
    <StepSelect
      label={stepText('over', t, { label })}
      value={node.over === 'class' ? 'class' : 'field'}
      options={[
        { value: 'field', label: stepText('over.field', t) },
        { value: 'class', label: stepText('over.class', t), disabled: !hasClass },
      ]}
      onChange={(over) => change({ over })}
    />
  );
}

/** The place of a driver: by a value of the race, or by a column of a table. */
export function RankStep({ node, label, change, site }: StepProps) {
  // One select covers two kinds of node, "rank" for a race value and "tableRank" for a column.
  // Choosing an option may therefore change the kind of the node, not just a member.
  const t = useTranslate();
  const isTable = node.kind === 'tableRank';
  // The prefix keeps race sources apart from table columns in the same list and tells choose which
  // kind of node to write.
  const race = useDriverNumbers(node.source).map((option) => ({
    ...option,
    value: `source:${option.value}`,
    group: stepText('rank.raceGroup', t),
  }));
  // Only number columns of driver tables that are not themselves calculated can be ranked.
  const own = fieldOptions(
    site.tables.filter(({ scope }) => scope === 'driver'),
    ({ type, calculation }) => type === 'number' && calculation === undefined,
  ).map((option) => ({ ...option, value: `table:${option.value}`, group: stepText('rank.leagueGroup', t) }));
  // Must be put together in the same way as the option values, or the current choice would not be
  // found among them. A column "f1" of table "t1" reads "table:t1/f1".
  const value = isTable ? `table:${node.collectionId}/${node.fieldId}` : `source:${node.source}`;
  const options = [...race, ...own];
  const isKnown = options.some((option) => option.value === value);
  // Label for a choice that is not in the list: a prompt to choose for a table column, the raw key
  // for a race source.
  const current = isTable ? stepText('tableRank.choose', t) : String(node.source);
  const choose = (chosen: string) => {
    // Takes apart what the option values join: "table:t1/f1" gives the kind "table", then "t1" and
    // "f1". Ids and source keys must hold no colon, and ids no slash, for this to work.
    const [kind, ref = ''] = chosen.split(':');
    const [collectionId = '', fieldId = ''] = ref.split('/');
    // Members of both kinds are set to undefined first and the ones needed are spread over them,
    // so nothing of the former kind lingers in the node. The sort order is not among them and
    // survives the switch.
    const nothing = {
      among: undefined,
      source: undefined,
      over: undefined,
      collectionId: undefined,
      fieldId: undefined,
    };
    // Coming from a table column there is no earlier "over" to keep, so the rank starts with the
    // whole field; between two race sources the setting is carried along.
    if (kind === 'table') change({ ...nothing, kind: 'tableRank', collectionId, fieldId });
    else change({ ...nothing, kind: 'rank', source: ref, over: isTable ? 'field' : node.over });
  };
  return (
    <>
      <StepSelect<string>
        label={stepText('perCar.source', t, { label })}
        value={value}
        options={isKnown ? options : [{ value, label: current }, ...options]}
        onChange={choose}
      />
      {isTable ? (
        <StepSelect
          label={stepText('among', t, { label })}
          value={node.among === 'race' ? 'race' : 'table'}
          options={calcAmong.map((among) => ({ value: among, label: stepText(`among.${among}`, t) }))}
          onChange={(among) => change({ among: among === 'race' ? among : undefined })}
        />
      ) : (
        <OverChoice {...{ node, label, change, site }} />
      )}
      <StepSelect
        label={stepText('rank.order', t, { label })}
        value={node.order === 'asc' ? 'asc' : 'desc'}
        options={(['asc', 'desc'] as const).map((order) => ({
          value: order,
          label: stepText(`rank.${order}`, t),
        }))}
        onChange={(order) => change({ order })}
      />
      <p className="mydata-hint">{stepText(isTable ? 'tableRank.help' : 'rank.help', t)}</p>
    </>
  );
}

/** A value as it was some laps ago, or over several. */
export function MemoryStep({ node, label, change }: StepProps) {
  // Serves two kinds that differ in the member they store and in the smallest number that makes
  // sense.
  const t = useTranslate();
  const isAverage = node.kind === 'lapAverage';
  const member = isAverage ? 'laps' : 'lapsBack';
  // An average needs at least two laps, while looking back can start at one. With a limit of 10
  // laps the average offers the nine options 2 to 10 and looking back the ten options 1 to 10. The
  // same number stands in when the node has none.
  const least = isAverage ? 2 : 1;
  return (
    <>
      <SourceChoice {...{ node, change }} label={stepText('memory.source', t, { label })} />
      <StepSelect
        label={stepText(isAverage ? 'memory.laps' : 'memory.lapsBack', t, { label })}
        value={String(node[member] ?? least)}
        options={Array.from({ length: calcLimits.memoryLaps - least + 1 }, (_, index) => ({
          value: String(index + least),
          label: stepText(isAverage ? 'memory.lapsCount' : 'memory.lapsBackCount', t, { n: index + least }),
        }))}
        onChange={(laps) => change({ [member]: Number(laps) })}
      />
      <p className="mydata-hint">{stepText('memory.help', t)}</p>
    </>
  );
}

/** As cars carry them. */
const MAX_NUMBER = 4;

/**
 * The target is either a plain name or an object with a car number. Typing in the number field
 * drops anything but letters and digits, so "#07" is stored as "07", with its leading zero because
 * it stays text.
 */
export function GapStep({ node, label, change }: StepProps) {
  const t = useTranslate();
  const { to } = node;
  // Null means that the target is not a car number. An empty text does mean one, with nothing
  // typed yet, so the checks below compare with null and the field stays open when the user clears
  // it.
  const number =
    typeof to === 'object' && to !== null ? String((to as { carNumber?: unknown }).carNumber ?? '') : null;
  return (
    <>
      <StepSelect<string>
        label={stepText('gap.to', t, { label })}
        value={number === null ? String(to) : 'car'}
        options={([...calcGapTargets, 'car'] as const).map((target) => ({
          value: target,
          label: stepText(`gap.${target}`, t),
        }))}
        onChange={(target) => change({ to: target === 'car' ? { carNumber: number ?? '' } : target })}
      />
      {number !== null && (
        <Line label="">
          <TextField
            wide
            label={stepText('gap.carNumber', t, { label })}
            value={number}
            maxLength={MAX_NUMBER}
            onChange={(text) => change({ to: { carNumber: text.replace(/[^a-z\d]/gi, '') } })}
          />
        </Line>
      )}
      <p className="mydata-hint">{stepText('gap.help', t)}</p>
    </>
  );
}
