/** What viewers would mind. */
export interface Fault {
  /** Of the graphic. */
  readonly id: string;
  readonly what: string;
  readonly text: string;
  readonly detail: string;
}
