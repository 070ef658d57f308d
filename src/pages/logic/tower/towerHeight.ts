/** Pixel sizes of one look of the tower. */
export interface TowerMetrics {
  row: number;
  rowMargin: number;
  /** A heading within the rows, such as a class's. */
  header: number;
  headerMargin: number;
  /** Between two neighbours, rows and headings alike. */
  gap: number;
  /** Everything around the rows. */
  chrome: number;
}

export function towerHeight(rowCount: number, headerCount: number, metrics: TowerMetrics): number {
  const { row, rowMargin, header, headerMargin, gap, chrome } = metrics;
  const gaps = Math.max(0, rowCount + headerCount - 1);
  return rowCount * (row + rowMargin) + headerCount * (header + headerMargin) + gaps * gap + chrome;
}
