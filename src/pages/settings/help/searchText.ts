// The words in a section of the help, for the search.
import { isValidElement, type ReactNode } from 'react';
import type { HelpSection } from './sections/helpSections.tsx';

const known = new WeakMap<HelpSection, string>();

export function helpBodyText(section: HelpSection): string {
  const text = known.get(section) ?? nodeText(section.body).replace(/\s+/g, ' ').trim();
  known.set(section, text);
  return text;
}

export function nodeText(node: ReactNode): string {
  if (typeof node === 'string' || typeof node === 'number') return String(node);
  if (Array.isArray(node)) return node.map(nodeText).join(' ');
  return isValidElement<{ children?: ReactNode }>(node) ? nodeText(node.props.children) : '';
}
