// Keeps each car's windscreen banner on this machine, for pictures of cars that are drawn without the paints folder.
import { hash } from 'node:crypto';
import { join } from 'node:path';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { RoomLinks } from '../../shell/room.ts';
import { exists } from './backupFolders.ts';
import type { BannerRecord, LiveryManifest } from './contracts.ts';
import type { LeagueCar } from './leagueLiveries.ts';

export interface BannerCache {
  /** The id of the league whose banner is kept for the car. */
  leagueOf(carPath: string): Promise<string | undefined>;
  /** Whether nothing has to be fetched for this state of the car. */
  isKnown(car: LeagueCar): Promise<boolean>;
  /** Answers the banner's bytes when it had to fetch them. Rejects when that fails. */
  keep(car: LeagueCar, manifest: LiveryManifest): Promise<Uint8Array | null>;
  /** Deletes the banners of all other cars; answers whether there were any. */
  forgetExcept(shared: ReadonlyMap<string, unknown>): Promise<boolean>;
  find: NonNullable<RoomLinks['banner']>;
  /** Whether a banner changed since the last time this was asked. */
  takeChanged(): boolean;
}

export interface BannerCacheOptions {
  folder: string;
  /** By car path; changed in place. */
  records(): Promise<Record<string, BannerRecord>>;
  fetchBytes(url: string): Promise<Uint8Array>;
}

export function createBannerCache({ folder, records, fetchBytes }: BannerCacheOptions): BannerCache {
  let hasChanged = false;

  return {
    leagueOf: async (carPath) => (await records())[carPath]?.leagueId,
    async isKnown({ carPath, league, stateHash }) {
      const record = (await records())[carPath];
      if (record?.leagueId !== league.leagueId || record.stateHash !== stateHash) return false;
      return record.file === null || exists(record.file);
    },
    async keep({ carPath, league, stateHash }, manifest) {
      const known = await records();
      const old = known[carPath];
      const custIds = manifest.drivers
        .map(({ custId }) => custId)
        .filter((custId) => Number.isSafeInteger(custId) && custId > 0);
      const record = { leagueId: league.leagueId, stateHash, custIds };
      const { banner } = manifest;
      if (!banner?.hash || !banner.url) {
        if (old?.file) {
          await removeFile(old.file);
          hasChanged = true;
        }
        known[carPath] = { ...record, hash: null, format: 'png', file: null };
        return null;
      }
      const name = `${hash('sha1', carPath).slice(0, 12)}-${banner.hash.slice(0, 16)}.${banner.format}`;
      const file = join(folder, name);
      const kept = { ...record, hash: banner.hash, format: banner.format, file };
      if (old?.hash === banner.hash && old.file === file && (await exists(file))) {
        known[carPath] = kept;
        return null;
      }
      const bytes = await fetchBytes(banner.url);
      if (hash('sha256', bytes) !== banner.hash) throw new Error('banner hash mismatch');
      await writeFileAtomic(file, bytes);
      if (old?.file && old.file !== file) await removeFile(old.file);
      known[carPath] = kept;
      hasChanged = true;
      return bytes;
    },
    async forgetExcept(shared) {
      const known = await records();
      const withdrawn = Object.keys(known).filter((carPath) => !shared.has(carPath));
      for (const carPath of withdrawn) {
        const file = known[carPath]?.file;
        if (file) {
          await removeFile(file);
          hasChanged = true;
        }
        delete known[carPath];
      }
      return withdrawn.length > 0;
    },
    async find({ carPath, custId }) {
      const record = (await records())[carPath];
      if (!record?.hash || !record.file) return 'no-banner';
      if (!record.custIds.includes(custId)) return 'not-on-roster';
      return { file: record.file, hash: record.hash, format: record.format };
    },
    takeChanged() {
      const changed = hasChanged;
      hasChanged = false;
      return changed;
    },
  };
}
