import type { CarSelector } from './selectors.ts';
import type { DataScope } from './types.ts';

/** Names one value, as overlay documents store it. */
export interface DataBinding {
  readonly scope: DataScope;
  readonly field: string;
  /** Which car; for the scope "car" and for drivers' rows of the championship. */
  readonly selector?: CarSelector;
  /** Id of a trigger of the document, for the scope "trigger". */
  readonly trigger?: string;
}

/** null: there is no value now. */
export type BoundValue = string | number | boolean | null;
