/** Rows from outside: a tab of a spreadsheet, or the list of a JSON document. */
export interface Table {
  readonly headers: readonly string[];
  /** Cells in the order of the headers; any may be absent. */
  readonly rows: readonly (readonly unknown[])[];
  /** As the source numbers them; without it the first row is its second line. */
  readonly rowNumbers?: readonly number[];
}
