/*
 * Takes the `one` key when `vars.count` is exactly 1, else `key`, and leaves the wording to
 * `problemText`.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { problemText } from '../../doc/problem.ts';
import type { FindingText } from '../findings.ts';
import '../checkTexts.ts';

/** The sentence. */
export function findingText({ key, one, ...text }: FindingText, t: Translate): string {
  return problemText({ ...text, key: one && text.vars?.count === 1 ? one : key }, t);
}
