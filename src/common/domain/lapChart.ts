/** A line of the official lap chart. */
export interface LapChartDriver {
  readonly custId: number;
  readonly name: string;
  readonly carNumber: string;
  /** In lap order. */
  readonly laps: readonly { readonly lap: number; readonly pos: number }[];
}
