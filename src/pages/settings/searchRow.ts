import type { Translate } from '#common/lib/translateType.ts';

/** Something that the search finds inside a section. */
export interface SearchRow {
  readonly labelKey: string;
  /** For a label that names something else: who looks for that finds it before. */
  readonly labelOf?: (t: Translate) => string;
  /** The row that is brought into view in its place. */
  readonly atKey?: string;
  /** Another section that has it. */
  readonly section?: string;
  /** Further words that find it. */
  readonly termsKey?: string;
  /** Not there before something else was made: what is there comes first. */
  readonly comesLater?: true;
}
