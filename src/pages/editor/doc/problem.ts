// What is wrong with a graphic, as texts that name it.
import type { TextVars, Translate } from '#common/lib/translateType.ts';
import type { ElementRef } from './elements.ts';
import { labelKeyOf, ownName } from './typeInfo.ts';
import type { ElementVisit } from './walk.ts';

export interface Problem {
  readonly key: string;
  readonly vars?: TextVars;
  /** What it names by keys of texts. */
  readonly labels?: Readonly<Record<string, string>>;
  /** The elements that it is about. */
  readonly items?: readonly ElementRef[];
}

const texts = 'control.builder.validate.';

export function problem(text: string, vars?: Problem['vars']): Problem {
  return { key: `${texts}${text}`, ...(vars && { vars }) };
}

/** Names the element. */
export function problemOf(
  { element, listId }: ElementVisit,
  text: string,
  vars: Problem['vars'] = {},
): Problem {
  const name = ownName(element);
  return {
    key: `${texts}${text}`,
    vars: name === null ? vars : { ...vars, name },
    ...(name === null && { labels: { name: labelKeyOf(element) } }),
    items: [{ id: element.id, ...(listId !== undefined && { listId }) }],
  };
}

/** The sentence. */
export function problemText({ key, vars, labels = {} }: Problem, t: Translate): string {
  const named = Object.entries(labels).map(([name, label]) => [name, t(label)]);
  return t(key, { ...vars, ...Object.fromEntries(named) });
}
