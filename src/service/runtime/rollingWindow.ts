export interface RollingWindow {
  add(at: number, value: number | null, judged: boolean): void;
  /** Of the last entries; null without a value. */
  average(): number | null;
  /** The same of the entries that may raise an alarm. */
  judged(): number | null;
  clear(): void;
}

export function rollingWindow(lengthMs: number): RollingWindow {
  let entries: { at: number; value: number; judged: boolean }[] = [];
  return {
    add(at, value, judged) {
      entries = entries.filter((entry) => at - entry.at < lengthMs);
      if (value !== null) entries.push({ at, value, judged });
    },
    average: () => mean(entries.map((entry) => entry.value)),
    judged: () => mean(entries.filter((entry) => entry.judged).map((entry) => entry.value)),
    clear() {
      entries = [];
    },
  };
}

function mean(values: readonly number[]): number | null {
  return values.length > 0 ? values.reduce((sum, value) => sum + value, 0) / values.length : null;
}
