import type { ReactNode } from 'react';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { CalcNode } from '../../data/calc/nodes.ts';

export interface StepSite {
  /** The table of the column. */
  readonly owner: CustomDataCollection;
  readonly tables: readonly CustomDataCollection[];
  /** Of the step that can't be worked out: "left.value". */
  readonly errorPath: string | null;
}

/** What the settings of one step get. */
export interface StepProps {
  node: CalcNode;
  /** What the step stands for in the one around it. */
  label: string;
  /** With the changed members. One without a value is taken away. */
  change: (members: Readonly<Record<string, unknown>>) => void;
  /** The step that stands at a member of this one: "left", "parts.2". */
  child: (place: string, label: string) => ReactNode;
  site: StepSite;
}
