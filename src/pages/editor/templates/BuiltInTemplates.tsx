/*
 * Draws the foldable gallery part for the graphics that come with the program: a heading button
 * with their number, then the shipped designs, then the rebuilt templates by category. It holds no
 * state: the caller decides whether it is open, supplies the search result and receives what is
 * picked.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { OverlayPicture } from '../../overlays/OverlayPicture.tsx';
import { InItsLook } from '../preview/InItsLook.tsx';
import { useStillRaceOf } from '../preview/race/stillRace.ts';
import type { GalleryResult } from './browse.ts';
import { GallerySection, type GalleryView } from './GallerySection.tsx';
import type { GalleryTemplate } from './library.ts';
import type { StartChoice } from './startFromChoice.ts';
import { StartCard, TemplateCard } from './TemplateCard.tsx';
import { templateNeeds } from './templateNeeds.ts';

interface Props {
  view: GalleryView;
  result: GalleryResult;
  /**
   * Held by the caller; the heading button only reports the state that is wished for.
   */
  open: boolean;
  onToggle: (open: boolean) => void;
  /**
   * Gets the overlay's key and theme with the kind "shipped", whereas a rebuilt template is handed
   * to onPickTemplate.
   */
  onPick: (choice: StartChoice) => void;
  onPickTemplate: (template: GalleryTemplate) => void;
}

/** What the program draws itself, as graphics. Folded: most want something of their own, and its pictures cost the most. */
export function BuiltInTemplates({ view, result, open, onToggle, onPick, onPickTemplate }: Props) {
  const t = useTranslate();
  // The number comes with the result and isn't added up from the lists here; it also shows while
  // the part is folded.
  const { builtIn, rebuilds, builtInCount } = result;
  // While folded, neither cards nor pictures are mounted, so their still races aren't asked for
  // either. If no shipped design is in the result, that section goes with its heading.
  return (
    <div className="tp-built-in">
      <button type="button" aria-expanded={open} onClick={() => onToggle(!open)}>
        <Icon name={open ? 'chevron-down' : 'chevron-right'} />
        <b>{t('control.builder.gallery.builtIn.title')}</b>
        <span className="tp-number">{builtInCount}</span>
        <small>{t('control.builder.gallery.builtIn.sub')}</small>
      </button>
      {open && builtIn.length > 0 && (
        <GallerySection
          view={view}
          isInner
          title={t('control.builder.templateCat.shipped')}
          count={builtIn.length}
        >
          {builtIn.map(({ overlayKey, theme, label, design }) => (
            <StartCard
              key={overlayKey}
              name={label}
              picture={(label) => <BuiltInPicture overlayKey={overlayKey} label={label} />}
              needs={templateNeeds(design)}
              moment={null}
              onPick={() => onPick({ kind: 'shipped', overlayKey, theme })}
            />
          ))}
        </GallerySection>
      )}
      {open &&
        rebuilds.map(({ category, templates }) => (
          <GallerySection
            key={category}
            view={view}
            isInner
            title={t(`control.builder.templateCat.${category}`)}
            count={templates.length}
          >
            {templates.map((template) => (
              <TemplateCard key={template.id} template={template} onPick={onPickTemplate} />
            ))}
          </GallerySection>
        ))}
    </div>
  );
}

/**
 * A component of its own because useStillRaceOf is a hook: the picture callback above is created
 * inside a list whose length changes, where hooks can't be called. Here it runs exactly once per
 * render.
 */
function BuiltInPicture({ overlayKey, label }: { overlayKey: OverlayKey; label: string }) {
  return (
    <InItsLook>
      <OverlayPicture overlayKey={overlayKey} label={label} payloads={useStillRaceOf(overlayKey)} zoomed />
    </InItsLook>
  );
}
