// Asks the hosted library of shared designs.
import { communityTermsVersion } from '#common/domain/community.ts';
import type { HostedBackend, HostedReply } from '../../league/hosted/contracts.ts';
import { refuse } from './checkInput.ts';
import type { CommunityClient } from './contracts.ts';
import { downloadCommunityBundle, isTransferUrl } from './downloadCommunityBundle.ts';
import {
  readDownload,
  readList,
  readOwnPackage,
  readProfile,
  readSummary,
  readVersions,
} from './readAnswers.ts';

/**
 * Two minutes, twice what a download gets.
 */
const UPLOAD_MS = 120_000;

const badResponse = refuse('BAD_RESPONSE');

export function createCommunityClient(
  hosted: Pick<HostedBackend, 'call'>,
  request: typeof fetch = fetch,
): CommunityClient {
  /** `open`: for everybody, signed in or not. */
  async function ask(name: string, body: object, open = false) {
    // The bearer flag is set for open calls as well; open only lifts the need to be signed in.
    const reply = await hosted.call(`community-${name}`, body, { bearer: true, open });
    return reply.ok ? reply : refuse(codeOf(reply));
  }

  // Every failure, from a refused request to a timeout, ends as false, so submit has a single case
  // to handle.
  async function upload(url: string, file: Buffer): Promise<boolean> {
    try {
      const headers = { 'content-type': 'application/octet-stream', 'x-upsert': 'false' };
      const signal = AbortSignal.timeout(UPLOAD_MS);
      const { ok, body } = await request(url, { method: 'PUT', headers, body: new Uint8Array(file), signal });
      // The body isn't needed, but left unread it could keep the connection occupied.
      await body?.cancel();
      return ok;
    } catch {
      return false;
    }
  }

  // Saving and accepting terms both answer with the whole profile, so one path reads it. A reply
  // without a readable profile is a failure even though the request went through.
  async function changeCreator(body: object) {
    const reply = await ask('creator', body);
    if (!reply.ok) return reply;
    const profile = readProfile(reply.body.profile);
    return profile ? ({ ok: true, profile } as const) : badResponse;
  }

  return {
    async browse(query) {
      const reply = await ask('browse', { action: 'browse', query }, true);
      if (!reply.ok) return reply;
      const { total } = reply.body;
      const packages = readList(reply.body.packages, readSummary);
      // Without a numeric total, the number of readable packages on this page takes its place.
      return { ok: true, packages, total: typeof total === 'number' ? total : packages.length };
    },
    async detail(packageId) {
      const reply = await ask('package', { action: 'detail', packageId }, true);
      if (!reply.ok) return reply;
      const found = readSummary(reply.body.package);
      return found ? { ok: true, package: found } : badResponse;
    },
    async use(packageId) {
      // Not open, unlike detail: taking a design needs an account.
      const reply = await ask('package', { action: 'use', packageId });
      if (!reply.ok) return reply;
      const download = readDownload(reply.body.download);
      if (!download) return badResponse;
      // The same request function is handed on, so a replacement given to the client also serves
      // downloads.
      const bundle = await downloadCommunityBundle(download, request);
      if (!bundle.ok) return bundle;
      const { name } = reply.body;
      // A missing or empty name in the reply is replaced by the one in the bundle's manifest.
      const title = typeof name === 'string' && name ? name : bundle.value.manifest.bundleName;
      return { ok: true, download, name: title, bundle: bundle.value };
    },
    async latest(ids) {
      const reply = await ask('package', { action: 'latest', ids }, true);
      // Unreadable versions become an empty map, which the caller reads as no updates, not as a
      // failure.
      return reply.ok ? { ok: true, versions: readVersions(reply.body.versions) ?? {} } : reply;
    },
    async creator() {
      const reply = await ask('creator', { action: 'get' });
      if (!reply.ok) return reply;
      const { profile, packages, canShare, termsVersion } = reply.body;
      // Sharing is allowed only on a literal true, so a missing or odd value means no. Missing
      // terms fall back to the version this program knows.
      return {
        ok: true,
        profile: readProfile(profile),
        packages: readList(packages, readOwnPackage),
        canShare: canShare === true,
        termsVersion: typeof termsVersion === 'string' ? termsVersion : communityTermsVersion,
      };
    },
    saveCreator: (profile) => changeCreator({ action: 'save', profile }),
    acceptTerms: (termsVersion) => changeCreator({ action: 'acceptTerms', termsVersion }),
    // Three steps in a fixed order: start yields a key and an upload address, the file goes to
    // that address, and finalize names the key. A failure stops the sequence, so finalize is sent
    // only after a successful upload.
    async submit({ meta, file }) {
      const started = await ask('submit', { action: 'start', meta });
      if (!started.ok) return started;
      const { key, uploadUrl } = started.body;
      if (typeof key !== 'string' || typeof uploadUrl !== 'string') return badResponse;
      // Checked before a byte is sent, because the address comes from the reply and not from this
      // program.
      if (!isTransferUrl(uploadUrl)) return refuse('BAD_URL');
      if (!(await upload(uploadUrl, file))) return refuse('UPLOAD_FAILED');
      const ended = await ask('submit', { action: 'finalize', key, meta });
      if (!ended.ok) return ended;
      const { packageId, version } = ended.body;
      if (typeof packageId !== 'string') return badResponse;
      return { ok: true, packageId, version: typeof version === 'number' ? version : 1, status: 'pending' };
    },
    async report(report) {
      const reply = await ask('report', report, true);
      return reply.ok ? { ok: true } : reply;
    },
  };
}

/**
 * Turns a failed reply into the code a window gets. An error that merely repeats the status
 * becomes a prefixed code: status 503 with error "503" gives HTTP_503. Other errors pass through
 * as they are, so the library's own codes arrive unchanged.
 */
function codeOf({ error, status }: Extract<HostedReply, { ok: false }>): string {
  if (error === 'timeout' || error === 'unreachable') return 'OFFLINE';
  if (error === 'bad response') return 'BAD_RESPONSE';
  return error === String(status) ? `HTTP_${status}` : error;
}
