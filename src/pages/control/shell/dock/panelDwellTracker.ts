// Which panels operators work with, for the usage statistics: one event a window, without anything of the show in it.

interface Options {
  readonly panelIds: readonly string[];
  readonly presetIds: readonly string[];
  readonly track: (name: string, props: Readonly<Record<string, unknown>>) => void;
  /** In ms. */
  readonly now: () => number;
}

/** Stands for all that isn't known. */
const OTHER = 'other';

export function panelDwellTracker({ panelIds, presetIds, track, now }: Options) {
  /** Ms in front, in the order of first use. */
  const totals = new Map<string, number>();
  let running: { readonly id: string; readonly since: number } | null = null;
  let preset = OTHER;
  let isSent = false;

  function suspend() {
    if (!running) return;
    const { id, since } = running;
    totals.set(id, (totals.get(id) ?? 0) + Math.max(0, now() - since));
    running = null;
  }

  return {
    activate(panelId: string) {
      const id = panelIds.includes(panelId) ? panelId : OTHER;
      if (running?.id === id) return;
      suspend();
      if (!totals.has(id)) totals.set(id, 0);
      running = { id, since: now() };
    },
    suspend,
    setPreset(id: string) {
      preset = presetIds.includes(id) ? id : OTHER;
    },
    /** Once a window. */
    flush() {
      suspend();
      if (isSent || totals.size === 0) return;
      isSent = true;
      const [top] = [...totals].reduce((best, entry) => (entry[1] > best[1] ? entry : best));
      track('panel_dwell', { top_panel: top, distinct_panels: countBucket(totals.size), preset });
    },
  };
}

function countBucket(count: number): string {
  if (count <= 3) return String(count);
  return count <= 6 ? '4-6' : '7+';
}
