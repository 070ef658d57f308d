import { bundleFileExtension } from '#common/domain/bundles.ts';
import { saveJson } from './saveFile.ts';

/** Saves looks and graphics under the name of their bundle: "My Pack!" as "my-pack.qorbundle". */
export function saveBundle(bundle: unknown, name: string): void {
  saveJson(bundleFileName(name), bundle);
}

export function bundleFileName(name: string): string {
  const slug = name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  return `${slug || 'qor-bundle'}${bundleFileExtension}`;
}
