// What the league's backend tells of the paints of one car model, and what is remembered of those written.

/** An image to download. */
export interface LeagueImage {
  url: string;
  /** SHA-256 in hexadecimal; empty where the league gives none. */
  hash: string;
}

export interface LeaguePaint extends LeagueImage {
  /** It carries its own number. */
  hasNumber: boolean;
  /** Side length in pixels; 0 when it isn't told. */
  size: number;
  /** The map of what shines; null without one. */
  spec: (LeagueImage & { format: string }) | null;
  /** The league has one, but doesn't hand it out. */
  specSkipped: boolean;
}

export type Banner = LeagueImage & { format: 'tga' | 'png' };

export interface LiveryManifest {
  leagueId: string;
  leagueName: string;
  carPath: string;
  carName: string;
  banner: Banner | null;
  /** For drivers without an approved paint. */
  base: LeagueImage | null;
  noPaint: 'base' | 'default';
  drivers: readonly { custId: number; name: string; paint: LeaguePaint | null }[];
}

/** One file that was written into the car's folder. */
export interface FileRecord {
  /** What it was made from. */
  fp: string;
  custId: number;
  size: number;
  mtimeMs: number;
  hash: string;
}

export interface LiveryDriver {
  name: string;
  carNumber: string;
  team: string | null;
  flag: string;
}

export interface LiveryCarState {
  leagueId: string;
  leagueName: string;
  carPath: string;
  carName: string;
  /** The backend's, at the last complete sync; empty: the next one has work to do. */
  stateHash: string;
  /** By name. */
  files: Record<string, FileRecord>;
  custIds: number[];
  /** Files that must not be there, with their drivers. */
  absent?: Record<string, number>;
  syncedAt?: string;
  drivers?: Record<string, LiveryDriver & { updated: string }>;
}

export interface BannerRecord {
  leagueId: string;
  stateHash: string;
  /** Null: the league has no banner for this car. */
  hash: string | null;
  format: 'tga' | 'png';
  file: string | null;
  /** Only these drivers carry it. */
  custIds: number[];
}

export interface LiverySyncState {
  version: 1;
  lastSyncAt: string | null;
  /** By car path, as are the banners. */
  cars: Record<string, LiveryCarState>;
  banners: Record<string, BannerRecord>;
}
