// Community packages: looks that operators share. What a package may say and hold.

/** In characters, unless the name says otherwise. */
export const communityLimits = {
  nameMin: 3,
  name: 60,
  description: 600,
  changelog: 600,
  /** How many tags a package may have. */
  tags: 5,
  displayNameMin: 2,
  displayName: 40,
  bio: 280,
  supportUrl: 300,
  reportDetails: 600,
  search: 80,
  /** Packages on a page of results. */
  pageSize: 24,
  /** Packages asked after in one update check. */
  updateCheckIds: 50,
  bundleBytes: 8 * 1024 * 1024,
} as const;

export const communityCategories = {
  tags: [
    'road',
    'oval',
    'dirt',
    'endurance',
    'open-wheel',
    'gt',
    'touring',
    'multiclass',
    'minimal',
    'bold',
    'retro',
    'esports',
  ],
  languages: ['en', 'de', 'es', 'pt-BR'],
  reportReasons: ['copied', 'lookalike', 'exclusive', 'brand', 'offensive', 'broken', 'other'],
} as const;

/** Creators agree to the terms again when this changes. */
export const communityTermsVersion = '2026-10-31';

/** Where viewers can support a creator: a plain https address of a named host. */
export function isSupportAddress(text: string): boolean {
  if (text.length > communityLimits.supportUrl || text !== text.trim() || !URL.canParse(text)) return false;
  const { protocol, username, password, hostname } = new URL(text);
  return protocol === 'https:' && !username && !password && /^[a-z\d-]+(\.[a-z\d-]+)+$/i.test(hostname);
}

export function isUuid(value: unknown): value is string {
  return typeof value === 'string' && /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i.test(value);
}

const dataTypes = [
  'image/(?:png|jpe?g|webp|gif|avif)',
  'font/(?:woff2?|ttf|otf)',
  'application/(?:x-)?font-(?:woff2?|ttf|otf)',
  'video/webm',
  'audio/(?:mpeg|ogg|wav|webm)',
];
const allowedData = new RegExp(
  `^data:(?:${dataTypes.join('|')})(?:;[\\w.=-]+)*;base64,[a-z\\d+/]*={0,2}$`,
  'i',
);

/** Whether a "data:" text of a package is a picture, a font, a clip or a sound. */
export function isBundleDataUrl(text: string): boolean {
  return allowedData.test(text);
}

const blockedMarkup = [
  /<\s*(?:script|iframe|object|embed)\b/i,
  /(?:javascript|vbscript)\s*:/i,
  /<[a-z][^<]*[\s/"']on[a-z]+\s*=/i,
  /<[a-z][^<]*[\s/"']srcdoc\s*=/i,
];

/** Whether a text of a package holds what could run as code. */
export function hasBlockedMarkup(text: string): boolean {
  return blockedMarkup.some((pattern) => pattern.test(text));
}
