/*
 * Draws the studio in a window whose id says which view it opens with. The view and the section
 * are state from then on: opening another section turns the window into the whole studio, and a
 * view that can't be drawn gives a short notice instead.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { hasSection } from './sectionBodies.ts';
import './jaskTexts.ts';
import { Studio } from './shell/Studio.tsx';
import { type StudioSectionId, type StudioView, studioViewOf } from './studioSections.ts';

/** The studio, its race deck or one of its sections in a window of its own. */
export function JaskWindow({ id }: { id: string }) {
  const t = useTranslate();
  // Read on mount only, so a later `id` doesn't move a window that is open.
  const [view, setView] = useState(() => studioViewOf(id));
  const [section, setSection] = useState<StudioSectionId>(hasSection(view) ? view : 'league');
  if (!view || !(view === 'studio' || view === 'deck' || hasSection(view))) {
    return <Empty fact={t('control.jask.gone')} />;
  }
  const shown: StudioView = view;
  return (
    <Studio
      isPopout
      view={shown === 'studio' || shown === 'deck' ? shown : 'section'}
      section={section}
      onOpen={(next) => {
        setSection(next);
        setView('studio');
      }}
    />
  );
}
