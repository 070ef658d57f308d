import { bundleFileExtension } from '#common/domain/bundles.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { saveJson } from './saveFile.ts';

/** Saves looks and graphics under the name of their bundle: "Größe GT!" as "grosse-gt.qorbundle". */
export function saveBundle(bundle: unknown, name: string): void {
  saveJson(`${nameSlug(name, 'qor-bundle')}${bundleFileExtension}`, bundle);
}
