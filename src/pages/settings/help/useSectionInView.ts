import { type RefObject, useEffect } from 'react';
import type { HelpSection } from './sections/helpSections.tsx';

/** The part of the page that is being read. */
const READING = '-12% 0px -72% 0px';

/** Tells which section the reader has come to; null: nobody asks. */
export function useSectionInView(
  page: RefObject<Element | null>,
  sections: readonly HelpSection[] | null,
  onSection: (id: string) => void,
): void {
  useEffect(() => {
    if (!page.current || !sections) return;
    const observer = new IntersectionObserver(
      (entries) => {
        const [first] = entries
          .filter(({ isIntersecting }) => isIntersecting)
          .sort((a, b) => a.boundingClientRect.top - b.boundingClientRect.top);
        if (first) onSection(first.target.id);
      },
      { root: page.current, rootMargin: READING },
    );
    for (const element of page.current.querySelectorAll('.help-section')) observer.observe(element);
    return () => observer.disconnect();
  }, [page, sections, onSection]);
}
