// What a search finds a section of the help by.
import { isValidElement, type ReactNode } from 'react';
import type { SearchText } from '../../core/ui/fuzzySearch.ts';
import type { HelpSection } from './sections/helpSections.tsx';

/**
 * Held weakly, so the texts go when their sections do, such as after a change of language.
 */
const known = new WeakMap<HelpSection, string>();

export function helpSearchTexts(section: HelpSection): SearchText[] {
  // A match in the title weighs more than one in the keywords (0.6) or the body (0.3).
  return [section.title, { text: section.keywords, weight: 0.6 }, { text: bodyText(section), weight: 0.3 }];
}

function bodyText(section: HelpSection): string {
  const text = known.get(section) ?? nodeText(section.body).replace(/\s+/g, ' ').trim();
  known.set(section, text);
  return text;
}

function nodeText(node: ReactNode): string {
  if (typeof node === 'string' || typeof node === 'number') return String(node);
  if (Array.isArray(node)) return node.map(nodeText).join(' ');
  // Components aren't rendered here, so a table without children adds no words.
  return isValidElement<{ children?: ReactNode }>(node) ? nodeText(node.props.children) : '';
}
