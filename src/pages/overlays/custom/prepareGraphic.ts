import { preparePage } from '../../core/page/lazyPage.ts';
import { graphicLoader } from '../graphicLoader.ts';
import { prepareDrawing } from './core/useDrawableGraphic.ts';
import { fetchPublishedDoc } from './useGraphicDoc.ts';

/** Has all of a published graphic at hand, so that it stands there as soon as it is drawn. */
export async function prepareGraphic(id: string): Promise<void> {
  const [doc] = await Promise.all([fetchPublishedDoc(id), preparePage(graphicLoader)]);
  if (doc) await prepareDrawing(doc);
}
