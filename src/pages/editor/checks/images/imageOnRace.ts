// Logos that stand on the race picture itself.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, ImageElement } from '#common/document/format/elements.ts';
import type { PreflightFinding } from '../findings.ts';
import { changeById, fixBy } from '../fixes/mend.ts';
import { withGlow } from '../fixes/textShadow.ts';
import { hasBacking, isLegible } from '../onRace.ts';
import { counted } from '../rules/places.ts';
import type { ImageAnalysis } from './analyseImage.ts';

/**
 * Completed by the same word that picks the finding's text, so both keys need an entry for
 * `imageBare` and for `imageOnRace`.
 */
const air = 'control.te.check.air.';

/** `analysisOf`: null for a picture that nobody can read. */
export function imageOnRaceFinding(
  doc: GraphicDoc,
  analysisOf: (image: ImageElement) => ImageAnalysis | null,
): PreflightFinding | null {
  const hasPanels = doc.elements.some(({ type, off }) => type === 'panel' && !off);
  const found = bareImages(doc.elements).flatMap((image) => {
    // An unread picture gives null here, passes both tests below and is left out of the finding.
    const analysis = analysisOf(image);
    // A nearly white or nearly black picture counts with or without panels, and its glow is the
    // opposite colour: light gets black, dark gets white.
    if (analysis?.tone)
      return [{ id: image.id, glow: analysis.tone === 'light' ? '#000000' : '#ffffff', isBare: false }];
    // Mixed colours count only for a cut-out picture in a document with a panel in use.
    return hasPanels && analysis?.isCutOut ? [{ id: image.id, glow: '#000000', isBare: true }] : [];
  });
  if (found.length === 0) return null;
  const glows = new Map(found.map(({ id, glow }) => [id, glow]));
  // One bare picture is enough to choose the wording for the whole finding, even when the others
  // were found by their tone.
  const text = found.some(({ isBare }) => isBare) ? 'imageBare' : 'imageOnRace';
  return {
    id: `image-on-race-${doc.id}`,
    check: 'imageContrast',
    category: 'layout',
    severity: 'advisory',
    ...{ text: counted(text, found.length), onAir: { key: `${air}${text}` } },
    overlayKey: doc.id,
    place: { kind: 'layout', overlayKey: doc.id },
    items: found.map(({ id }) => ({ id })),
    mends: [
      fixBy('glowImage', (now) =>
        changeById(now, glows.keys(), (image) => withGlow(image, glows.get(image.id) ?? '#000000')),
      ),
    ],
  };
}

/** Stills with nothing behind them. */
export function bareImages(elements: readonly GraphicElement[], isBacked = false): readonly ImageElement[] {
  // Only stacks are descended into. `hasBacking` is given just the siblings at this level, so a
  // ground found further out has to come down through `isBacked`.
  return elements.flatMap((element) => {
    if (element.off) return [];
    const hasGround = isBacked || hasBacking({ elements }, element);
    if (element.type === 'stack') return bareImages(element.children, hasGround);
    if (element.type !== 'image' || hasGround || !element.source) return [];
    const { binding, animation, tintMode, style } = element;
    return binding || animation || tintMode === 'tinted' || isLegible(style) ? [] : [element];
  });
}
