/*
 * Draws one step of a calculation and, through it, the steps below, by calling itself for each
 * place a step asks for. The value goes down as part of a tree; a change comes back up as a new
 * node, which each level sets into its own node before passing it on, so the root caller receives
 * the whole tree. Depth and path grow on the way down: depth limits which kinds are offered, and
 * path is compared with the error path to mark the faulty step.
 */
import type { ComponentType } from 'react';
import { type CalcKind, calcKinds, calcLimits } from '#common/domain/calcLimits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { stepText } from '../../data/calc/calcLabels.ts';
import {
  type CalcNode,
  calcNodeAt,
  defaultCalcNode,
  isCalcNode,
  withCalcNodeAt,
} from '../../data/calc/nodes.ts';
import { ChoiceStep, CompareStep, FallbackStep, ListStep, MathStep, RoundStep } from './BasicSteps.tsx';
import { ColourStep, PictureStep } from './LookSteps.tsx';
import { AbsStep, FormatStep, MinMaxStep } from './NumberSteps.tsx';
import { AggregateStep, GapStep, MemoryStep, RankStep } from './RaceSteps.tsx';
import type { StepProps, StepSite } from './step.ts';
import { FieldStep, LiteralStep, LookupStep, SourceStep } from './ValueSteps.tsx';

/**
 * The Record type makes the compiler demand an entry for each kind. Some components serve several
 * kinds and look at node.kind to tell them apart, such as ListStep and MemoryStep.
 */
const settings: Readonly<Record<CalcKind, ComponentType<StepProps>>> = {
  literal: LiteralStep,
  source: SourceStep,
  field: FieldStep,
  lookup: LookupStep,
  math: MathStep,
  compare: CompareStep,
  round: RoundStep,
  if: ChoiceStep,
  fallback: FallbackStep,
  text: ListStep,
  all: ListStep,
  any: ListStep,
  minmax: MinMaxStep,
  abs: AbsStep,
  format: FormatStep,
  aggregate: AggregateStep,
  rank: RankStep,
  tableRank: RankStep,
  previousLap: MemoryStep,
  lapAverage: MemoryStep,
  gap: GapStep,
  color: ColourStep,
  image: PictureStep,
};

/** These hold no steps of their own, so they fit at the deepest place. */
const leaves: readonly CalcKind[] = [
  ...(['literal', 'source', 'field', 'aggregate', 'rank', 'tableRank'] as const),
  ...(['previousLap', 'lapAverage', 'gap', 'color', 'image'] as const),
];
/** About one driver: tables of something else have none. */
const ofDrivers: readonly CalcKind[] = ['rank', 'tableRank', 'previousLap', 'lapAverage', 'gap'];

/**
 * At the deepest level only leaves remain, since another kind would need a child beyond the limit.
 * With a limit of 6, "math" is offered at depth 5 but not at 6. Kinds about one driver also need a
 * driver table.
 */
function offeredKinds(scope: StepSite['owner']['scope'], depth: number): readonly CalcKind[] {
  return calcKinds.filter(
    (kind) =>
      (depth < calcLimits.depth || leaves.includes(kind)) &&
      (scope === 'driver' || !ofDrivers.includes(kind)),
  );
}

interface Props {
  /**
   * Not trusted to be a node: it is tested before use.
   */
  value: unknown;
  onChange: (node: unknown) => void;
  site: StepSite;
  depth?: number;
  label?: string;
  /** From the whole calculation to this step. */
  path?: string;
}

/** One step of a calculation, with those that it reads below it. */
export function CalcNodeEditor({ value, onChange, site, depth = 1, label: given, path = '' }: Props) {
  const t = useTranslate();
  const label = given ?? stepText('calculation', t);
  // Anything that is not a node gets an empty kind. No settings match it, so the help for
  // unsupported steps is shown, and the select still lets the user choose a proper kind.
  const node: CalcNode = isCalcNode(value) ? value : { kind: '' };
  const offered = offeredKinds(site.owner.scope, depth);
  // A known kind that is not offered here still appears as a selectable first option, so the
  // select can show it. An unknown one appears as a disabled "unsupported".
  const known = calcKinds.find((kind) => kind === node.kind);
  const Settings = known && settings[known];
  // Only an exact match marks a step. The root has the path "", while the right side of a left
  // operand has "left.right"; an undefined error path matches neither.
  const isWrong = site.errorPath === path;
  const kindLabel = (kind: CalcKind | 'unsupported') => stepText(`kind.${kind}`, t);
  return (
    <fieldset
      className={`calc-node ${isWrong ? 'wrong' : ''}`}
      aria-label={label}
      data-error={isWrong || undefined}
    >
      <Line label={label}>
        <Select<string>
          label={stepText('operation', t, { label })}
          value={node.kind}
          options={[
            ...(known && offered.includes(known)
              ? []
              : [{ value: node.kind, label: kindLabel(known ?? 'unsupported'), disabled: !known }]),
            ...offered.map((kind) => ({ value: kind, label: kindLabel(kind) })),
          ]}
          onChange={(chosen) => {
            // Changing the kind starts from a default node that is given nothing of the old one,
            // so the former settings and child steps are gone.
            const kind = calcKinds.find((one) => one === chosen);
            if (kind) onChange(defaultCalcNode(kind, site.owner, site.tables, t));
          }}
        />
      </Line>
      {Settings ? (
        <Settings
          node={node}
          label={label}
          site={site}
          change={(members) => onChange(patched(node, members))}
          child={(place, name) => (
            <CalcNodeEditor
              key={place}
              value={calcNodeAt(node, place)}
              onChange={(next) => onChange(withCalcNodeAt(node, place, next))}
              site={site}
              depth={depth + 1}
              label={name}
              path={path ? `${path}.${place}` : place}
            />
          )}
        />
      ) : (
        <p className="mydata-hint">{stepText('unsupportedHelp', t)}</p>
      )}
    </fieldset>
  );
}
