import type { Translate } from '#common/lib/translateType.ts';

const plainNames: readonly (readonly [RegExp, string])[] = [
  [/^practice( \d+)?$/i, 'overlay.session.practice'],
  [/^(?:open |lone )?qualify(?:ing)?( \d+)?$/i, 'overlay.session.qualifying'],
  [/^race( \d+)?$/i, 'overlay.session.race'],
  [/^warm[ -]?up( \d+)?$/i, 'overlay.raceInfo.session.warmup'],
];

/**
 * What a session is called. Where the simulator only says of what kind it is ("LONE QUALIFY", "PRACTICE 2"), it is in the
 * words of the language; names such as "HEAT 2" stay.
 */
export function sessionName(label: string, t: Translate): string {
  for (const [pattern, key] of plainNames) {
    const match = pattern.exec(label.trim());
    if (match) return t(key) + (match[1] ?? '');
  }
  return label;
}
