// A small library that lives in memory, for shows with made-up data. Nobody needs an account for it.
import { hash } from 'node:crypto';
import type { CommunityPackageSummary, CreatorProfile, OwnPackage } from '#common/domain/bridge/community.ts';
import { communityLimits, communityTermsVersion } from '#common/domain/community.ts';
import type { QorBundle } from '../bundles/contracts.ts';
import { hashOfContents } from '../bundles/validateContentBundle.ts';
import { refuse } from './checkInput.ts';
import type { CommunityClient } from './contracts.ts';

/**
 * The one source for both the listed summary and the bundle, so the two can't disagree on name,
 * font or colours.
 */
interface Sample {
  name: string;
  description: string;
  tags: string[];
  installCount: number;
  listedAt: string;
  fontId: string;
  colors: Record<string, string>;
}

/**
 * A sample's position decides its id and finds its bundle, so moving an entry changes the ids of
 * those around it.
 */
const samples: readonly Sample[] = [
  {
    name: 'Night shift',
    description: 'Dark and calm, for long races.',
    tags: ['endurance', 'minimal'],
    installCount: 214,
    listedAt: '2026-11-20T18:00:00Z',
    fontId: 'saira',
    colors: { accent: '#ffb000', panel: '#0b0d12', strip: '#12161f' },
  },
  {
    name: 'Short track',
    description: 'Loud colours for ovals.',
    tags: ['oval', 'bold'],
    installCount: 96,
    listedAt: '2026-12-04T18:00:00Z',
    fontId: 'saira',
    colors: { accent: '#ff3b30', panel: '#16110f', strip: '#221a17' },
  },
  {
    name: 'Paddock green',
    description: 'Quiet greens for touring cars.',
    tags: ['touring', 'road'],
    installCount: 41,
    listedAt: '2026-12-18T18:00:00Z',
    fontId: 'saira',
    colors: { accent: '#3ddc84', panel: '#0c1410', strip: '#132019' },
  },
];

/**
 * Pads the number to twelve digits so the result has the shape of a UUID: 1 gives an ending of
 * 000000000001.
 */
const packageId = (number: number) => `7e000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const notFound = refuse('NOT_FOUND');

/**
 * Profile and own designs live in this call's variables, so each client starts empty and forgets
 * them when it is dropped.
 */
export function createMockCommunityClient(): CommunityClient {
  // Font and colours are taken out of the spread, so they appear only within preview. The size is
  // a count of characters, which equals the bytes as long as the samples' names and values stay
  // plain ASCII.
  const library = samples.map(
    ({ fontId, colors, ...sample }, index): CommunityPackageSummary => ({
      ...sample,
      id: packageId(index + 1),
      languages: ['en'],
      creator: { id: 'sample', displayName: 'QOR-TV', supportUrl: null },
      version: 1,
      updatedAt: sample.listedAt,
      preview: { base: 'qor', colors, graphics: 0, fontId },
      changelog: null,
      bytes: JSON.stringify(bundleOf(index)).length,
      creatorBio: null,
    }),
  );
  // Kept apart from the library: what is shared stays pending and doesn't turn up in browse.
  const own: OwnPackage[] = [];
  let profile: CreatorProfile | null = null;

  return {
    async browse({ q, sort, tags, offset }) {
      const search = q.toLowerCase();
      // A design must carry all the tags asked for, and an empty search matches everything. The
      // filter also makes a new array, so sorting leaves the library in the order of the samples,
      // which use relies on.
      const found = library
        .filter(
          ({ name, description, tags: its }) =>
            tags.every((tag) => its.includes(tag)) &&
            `${name}\n${description}`.toLowerCase().includes(search),
        )
        .sort((a, b) =>
          sort === 'newest' ? b.listedAt.localeCompare(a.listedAt) : b.installCount - a.installCount,
        );
      // Cut after sorting, while the total still counts all matches, so a window can tell whether
      // more pages follow.
      const packages = found.slice(offset, offset + communityLimits.pageSize);
      return { ok: true, packages, total: found.length };
    },
    async detail(id) {
      const found = library.find((entry) => entry.id === id);
      return found ? { ok: true, package: found } : notFound;
    },
    async use(id) {
      const index = library.findIndex((entry) => entry.id === id);
      // An unknown id gives index -1, where an array holds nothing, so this also covers the case
      // of no match.
      const found = library[index];
      if (!found) return notFound;
      // Works because library and samples share their order: the index found in one is valid in
      // the other.
      const bundle = bundleOf(index);
      const sha256 = hash('sha256', JSON.stringify(bundle));
      const { version, bytes, name } = found;
      // The bundle is returned directly and this address is only a filler; isTransferUrl would
      // turn it down.
      const download = { packageId: id, version, versionId: id, sha256, bytes, url: 'mock://community' };
      return { ok: true, name, bundle, download };
    },
    async latest(ids) {
      // Unknown ids are left out of the answer and cause no error.
      const known = library.filter(({ id }) => ids.includes(id));
      return { ok: true, versions: Object.fromEntries(known.map(({ id, version }) => [id, version])) };
    },
    async creator() {
      // A copy of the list, so a caller that changes it doesn't change what is kept here.
      return { ok: true, profile, packages: [...own], canShare: true, termsVersion: communityTermsVersion };
    },
    async saveCreator(changed) {
      // Acceptance of the terms is carried over, so a changed name or bio doesn't ask for it
      // again. A first save starts with both as null.
      const { termsAcceptedAt = null, termsVersion = null } = profile ?? {};
      profile = { ...changed, termsAcceptedAt, termsVersion };
      return { ok: true, profile };
    },
    async acceptTerms(termsVersion) {
      // Only the current version can be accepted, and this is checked before the profile, so an
      // outdated one gives TERMS_CHANGED even when no profile exists.
      if (termsVersion !== communityTermsVersion) return refuse('TERMS_CHANGED');
      if (!profile) return refuse('NO_PROFILE');
      profile = { ...profile, termsVersion, termsAcceptedAt: new Date().toISOString() };
      return { ok: true, profile };
    },
    async submit({ meta: { packageId: asked, name } }) {
      // The order of these checks decides what the user is told first: a profile, then the terms,
      // then whether the design exists and is free for a new version.
      if (!profile) return refuse('NO_PROFILE');
      if (profile.termsVersion !== communityTermsVersion) return refuse('TERMS_REQUIRED');
      // For a new design asked is undefined, which matches no entry.
      const known = own.find(({ id }) => id === asked);
      if (asked && !known) return notFound;
      if (known?.pendingVersion) return refuse('VERSION_PENDING');
      // Numbering continues after the samples: with three of them, the first own design gets
      // number 4. Own entries are never removed, so a number isn't given twice.
      const id = known?.id ?? packageId(library.length + own.length + 1);
      // A design without a released version counts from 0, so its first pending version is 1.
      const version = (known?.version ?? 0) + 1;
      const entry: OwnPackage = {
        ...{ id, name, status: 'pending', reason: null, version: known?.version ?? null },
        ...{
          pendingVersion: version,
          installCount: known?.installCount ?? 0,
          updatedAt: new Date().toISOString(),
        },
      };
      // An existing entry is replaced in its place, so the list keeps its order and length.
      if (known) own[own.indexOf(known)] = entry;
      else own.push(entry);
      return { ok: true, packageId: id, version, status: 'pending' };
    },
    // Only the listed samples can be reported; an own pending design counts as not found.
    report: async ({ packageId: id }) => (library.some((entry) => entry.id === id) ? { ok: true } : notFound),
  };
}

/**
 * The result depends on the sample alone, even for the creation time, so repeated calls give the
 * same text and thereby the same size and hash.
 */
function bundleOf(index: number): QorBundle {
  const { name, colors, fontId, listedAt } = samples[index] as Sample;
  const theme = { id: `sample-${index + 1}`, name, base: 'qor', fontId, colors };
  // Built first because the manifest has to carry its hash.
  const contents = { themes: [theme], overlays: [] };
  return {
    manifest: {
      schemaVersion: 1,
      bundleId: packageId(index + 1),
      bundleName: name,
      publisher: 'qor',
      version: '1.0.0',
      createdAt: listedAt,
      lock: { mode: 'none' },
      contentsHash: hashOfContents(contents),
    },
    contents,
  };
}
