// Templates that are the design of a built-in overlay in one theme.
import { fitElementBounds } from '../document/fitElementBounds.ts';
import type { GraphicDesign } from '../document/format/document.ts';
import type { OverlayKey } from '../domain/overlays/registry.ts';
import type { ThemeId } from '../domain/themes/registry.ts';

/** By theme and overlay the template's id. */
export const themeSceneTemplates: Readonly<
  Partial<Record<ThemeId, Readonly<Partial<Record<OverlayKey, string>>>>>
> = {
  tamsar: {
    'caution-counter': 'tamsarCautionCounter',
    'race-recap': 'tamsarRaceRecap',
    results: 'tamsarResults',
    'fastest-sector': 'tamsarFastestSector',
  },
};

/** By template the overlay whose design it is. */
export const templateOverlayAliases: ReadonlyMap<string, string> = new Map(
  Object.values(themeSceneTemplates).flatMap((templates) =>
    Object.entries(templates).map(([overlayKey, templateId]) => [templateId, overlayKey] as const),
  ),
);

/** A graphic made from such a template gets the size of the overlay; all others stay as they are. */
export function fitTemplateToOverlay<Doc extends GraphicDesign>(templateId: string, doc: Doc): Doc {
  const overlayKey = templateOverlayAliases.get(templateId);
  return overlayKey ? fitElementBounds(doc, overlayKey) : doc;
}
