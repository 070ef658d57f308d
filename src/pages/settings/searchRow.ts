/** Something that the search finds inside a section. */
export interface SearchRow {
  readonly labelKey: string;
  /** The row that is brought into view in its place. */
  readonly atKey?: string;
  /** Another section that has it. */
  readonly section?: string;
  /** Further words that find it. */
  readonly termsKey?: string;
}
