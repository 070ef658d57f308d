// What would make a look's colours easy to read, all at once or pair by pair.
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { contrastRatio } from '../../../../core/theme/colour.ts';
import { resolveThemeColours, type ThemeColours } from '../../../../core/theme/resolveThemeColours.ts';
import {
  type ContrastCheck,
  type ReadabilityFix,
  readabilityChecks,
  readabilityFix,
} from '../../../../core/theme/themeContrast.ts';

type AllColours = Readonly<Record<ThemeColourKey, string>>;

export interface FixPreview {
  readonly now: ContrastCheck;
  readonly fixed: (ReadabilityFix & FixedPair) | null;
}

interface FixedPair {
  /** The colour that the fix is named after, and what it becomes. */
  readonly slot: ThemeColourKey;
  readonly hex: string;
  readonly fg: string;
  readonly bg: string;
  readonly ratio: number;
}

/** One for each pair that is hard to read. */
export function readabilityFixPreviews(colours: AllColours, themeId?: string): readonly FixPreview[] {
  return readabilityChecks(colours, themeId)
    .filter(({ ok }) => !ok)
    .map((now) => {
      const { pair } = now;
      const fix = readabilityFix(colours, pair, themeId);
      if (!fix) return { now, fixed: null };
      const after = resolveThemeColours({ ...colours, ...fix.set }, themeId);
      const [fg, bg] = [after[pair.fg], after[pair.bg]];
      const slot = fix.kind === 'nudge' && fix.set.strip ? 'strip' : pair.fg;
      return { now, fixed: { ...fix, slot, hex: after[slot], fg, bg, ratio: contrastRatio(fg, bg) ?? 1 } };
    });
}

/** As many as mend the most pairs; null when nothing gets better. */
export function fixAllReadability(colours: AllColours, themeId?: string): ThemeColours | null {
  const hardPairs = (now: AllColours) => readabilityChecks(now, themeId).filter(({ ok }) => !ok);
  let now = colours;
  let best = colours;
  let fewest = hardPairs(now).length;
  // Each pass changes one colour, so twice around is enough for all that can be mended.
  for (let pass = 0; pass < 2 * Object.keys(colours).length && fewest > 0; pass++) {
    const from = now;
    const fix = hardPairs(from)
      .map(({ pair }) => readabilityFix(from, pair, themeId)?.set ?? {})
      .find((set) => Object.entries(set).some(([key, colour]) => from[key as ThemeColourKey] !== colour));
    if (!fix) break;
    now = { ...from, ...fix };
    const count = hardPairs(now).length;
    if (count < fewest) [best, fewest] = [now, count];
  }
  const changed = Object.entries(best).filter(([key, colour]) => colours[key as ThemeColourKey] !== colour);
  return changed.length > 0 ? Object.fromEntries(changed) : null;
}
