// The messages of race control that a league hands out with its season.
import { isRecord } from '../lib/isRecord.ts';

export const textListLimits = { templates: 100, id: 64, label: 60, text: 300 } as const;

/** "{cars}" and so on in a text stand for what the steward fills in. */
export const messagePlaceholders = ['cars', 'penalty', 'lap'] as const;

export interface MessageTemplate {
  readonly id: string;
  readonly label: string;
  readonly text: string;
}

export type TextListProblem =
  | 'NOT_A_LIST'
  | 'TOO_MANY'
  | 'ID_DUPLICATE'
  | 'ID'
  | 'LABEL_EMPTY'
  | 'LABEL_LONG'
  | 'CONTROL_CHARS'
  | 'TEXT_EMPTY'
  | 'TEXT_LONG'
  | 'UNKNOWN_PLACEHOLDER'
  | 'BRACES';

interface ItemProblem {
  readonly problem: TextListProblem;
  /** The name that isn't known. */
  readonly placeholder?: string;
}

/** The templates in their tidy form, or the first problem and where it is. */
export function validateTextLists(
  value: unknown,
): { readonly templates: MessageTemplate[] } | (ItemProblem & { readonly index?: number }) {
  if (!Array.isArray(value)) return { problem: 'NOT_A_LIST' };
  if (value.length > textListLimits.templates) return { problem: 'TOO_MANY' };
  const templates = new Map<string, MessageTemplate>();
  for (const [index, item] of value.entries()) {
    const problem = validateTextListItem(item);
    if (problem) return { ...problem, index };
    const { id, label, text } = item as MessageTemplate;
    if (templates.has(id)) return { problem: 'ID_DUPLICATE', index };
    templates.set(id, { id, label: label.trim(), text: tidy(text) });
  }
  return { templates: [...templates.values()] };
}

export function validateTextListItem(item: unknown): ItemProblem | null {
  if (!isRecord(item)) return { problem: 'TEXT_EMPTY' };
  const { id } = item;
  const [label, text] = [item.label, item.text].map((value) => (typeof value === 'string' ? value : ''));
  if (typeof id !== 'string' || id.length > textListLimits.id || !/^[\w-]+$/.test(id))
    return { problem: 'ID' };
  if (!label?.trim()) return { problem: 'LABEL_EMPTY' };
  if (label.trim().length > textListLimits.label) return { problem: 'LABEL_LONG' };
  if (hasControlChars(label) || hasControlChars(text ?? '')) return { problem: 'CONTROL_CHARS' };
  const tidyText = tidy(text ?? '');
  if (!tidyText) return { problem: 'TEXT_EMPTY' };
  if (tidyText.length > textListLimits.text) return { problem: 'TEXT_LONG' };
  const names = [...tidyText.matchAll(/\{([^{}]*)\}/g)].map(([, name]) => name ?? '');
  const unknown = names.find((name) => !messagePlaceholders.some((known) => known === name));
  if (unknown !== undefined) return { problem: 'UNKNOWN_PLACEHOLDER', placeholder: unknown };
  return /[{}]/.test(tidyText.replace(/\{[^{}]*\}/g, '')) ? { problem: 'BRACES' } : null;
}

/** Line ends and tabs are no fault: they become blanks. */
function hasControlChars(text: string): boolean {
  return /(?![\t\n\r])\p{Cc}/u.test(text);
}

function tidy(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}
