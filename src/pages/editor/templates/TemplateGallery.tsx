/*
 * Puts the template browser in the canvas's place and passes what is picked there on to the rest
 * of the editor. A pick goes with the builder controller to startFromChoice, which either fills
 * the open draft or navigates to a new graphic. The kind of design and the search text to begin
 * with come from the place store, but just while there is nothing to resume; otherwise the browser
 * starts unfiltered. Clearing the kind goes back through goTo, so the place stays the source of
 * that filter.
 */
import { useEffect, useId, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { focusWhenFree } from '../state/focusWhenFree.ts';
import { goTo, place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { showGallery } from './galleryPlace.ts';
import { startFromChoice } from './startFromChoice.ts';
import { TemplateBrowser } from './TemplateBrowser.tsx';
import './templateTexts.ts';
import './templates.css';

/** In place of the canvas: what the graphic begins from. `resumes`: there is one to go back to. */
export function TemplateGallery({ resumes }: { resumes: boolean }) {
  const t = useTranslate();
  const id = useId();
  const heading = useRef<HTMLHeadingElement>(null);
  const builder = useBuilder();
  // Null when the place is no graphic editor. The browser then gets undefined for kind and query,
  // and clearing the kind does nothing.
  const editor = useStore(place, (now) =>
    'editor' in now && now.editor.kind === 'graphic' ? now.editor : null,
  );
  // The empty dependency list asks for the focus at mount and not at later renders. The heading
  // needs its tabIndex of -1 for this, since a plain heading can't take focus.
  useEffect(() => focusWhenFree(() => heading.current, { preventScroll: true }), []);
  return (
    <section className="tp-gallery" aria-labelledby={id} data-region>
      <header>
        <h2 ref={heading} id={id} tabIndex={-1}>
          {t('control.builder.gallery.title')}
        </h2>
        {resumes && (
          <Button icon="chevron-left" onClick={() => showGallery(false)}>
            {t('control.builder.create.resume')}
          </Button>
        )}
        <p>{t('control.builder.gallery.subtitle')}</p>
      </header>
      <TemplateBrowser
        view="panel"
        designType={resumes ? null : editor?.design}
        initialQuery={resumes ? '' : editor?.query}
        onClearDesignType={(query) => editor && void goTo({ editor: { ...editor, design: null, query } })}
        onPick={(choice) => void startFromChoice(builder, choice)}
      />
    </section>
  );
}
