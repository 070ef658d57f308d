// Content bundles: files that carry looks and graphics from one installation to another.

export const bundleFileExtension = '.qorbundle';
export const bundleSchemaVersion = 1;

export const bundleLimits = {
  /** Of the JSON text. */
  bytes: 8 * 1024 * 1024,
  themes: 24,
  overlays: 1024,
  fonts: 8,
  /** Of one font. */
  fontBytes: 512 * 1024,
  bundleId: 64,
  componentName: 60,
} as const;

export interface BundleManifest {
  schemaVersion: typeof bundleSchemaVersion;
  bundleId: string;
  bundleName: string;
  publisher: 'qor';
  version: string;
  /** ISO 8601. */
  createdAt: string;
  lock: { mode: 'none' };
  /** SHA-256 of the canonical JSON of the contents, in lower-case hexadecimal. */
  contentsHash: string;
  changelog?: string;
  /** Only bundles of the maker have one. */
  signature?: string;
}

/** A manifest may hold no others. */
export const bundleManifestKeys: readonly (keyof BundleManifest)[] = [
  'schemaVersion',
  'bundleId',
  'bundleName',
  'publisher',
  'version',
  'createdAt',
  'lock',
  'contentsHash',
  'changelog',
  'signature',
];

export function isComponentId(value: unknown): value is string {
  return typeof value === 'string' && /^[\w-]{1,64}$/.test(value);
}

export function isComponentName(value: unknown): value is string {
  return typeof value === 'string' && value.trim() !== '' && value.length <= bundleLimits.componentName;
}
