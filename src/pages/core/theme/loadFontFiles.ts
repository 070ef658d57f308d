import { fontStack } from '#common/domain/themes/fonts.ts';
import { loadFont } from './loadFont.ts';

/** Better a graphic in the wrong font than none. */
const LONGEST_WAIT_MS = 300;

const usualFaces: readonly string[] = ['400', '700'];
/** Of which the graphics of a theme are set. */
export const themeFaces = [...usualFaces, '500', '600', '800', 'italic 700'];

/** The font with its files: browsers ask for them only when a text stands there, in another font. */
export async function loadFontFiles(id: string, faces = usualFaces): Promise<void> {
  const files = loadFont(id).then(() =>
    Promise.all(faces.map((face) => document.fonts.load(`${face} 20px ${fontStack(id)}`))),
  );
  const enough = new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS));
  await Promise.race([files, enough]).catch(() => {});
}
