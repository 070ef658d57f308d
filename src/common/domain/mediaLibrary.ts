// Still pictures that the operator keeps for custom graphics.

export const mediaLibraryLimits = {
  items: 200,
  /** Versions of one picture. */
  revisions: 10,
  tags: 12,
  /** Characters of a tag and of a name. */
  tag: 32,
  name: 80,
  /** Width and height of a picture, in pixels. */
  side: 4096,
  /** Of the whole library as JSON: it is written anew with every change. */
  bytes: 64 * 1024 * 1024,
} as const;

/** Where a picture comes from, if not from the operator: "simShot" was taken by the simulator. */
export type MediaOrigin = 'simShot';

export interface MediaRevision {
  /** Counts from 1. */
  revision: number;
  dataUrl: string;
  /** SHA-256 of the picture's bytes, in lower-case hexadecimal. */
  checksum: string;
  /** ISO time. */
  createdAt: string;
}

export interface LibraryItem {
  /** "media-" and up to 64 letters, digits, "_" or "-". */
  id: string;
  name: string;
  tags: readonly string[];
  origin?: MediaOrigin;
  /** ISO time. */
  capturedAt?: string;
  revisions: readonly MediaRevision[];
}

export interface MediaLibrary {
  schemaVersion: 1;
  /** Goes up by one with every change. */
  revision: number;
  items: readonly LibraryItem[];
}

/** `expectedRevision`: the one that the sender last saw. */
export type MediaLibraryAction =
  | {
      type: 'save';
      expectedRevision: number;
      /** Adds a version to this item; without it, a picture that is new becomes an item of its own. */
      id?: string;
      name: string;
      tags: readonly string[];
      dataUrl: string;
      origin?: MediaOrigin;
      capturedAt?: string;
    }
  | { type: 'delete'; expectedRevision: number; id: string };

export type MediaLibraryResult =
  { ok: true; state: MediaLibrary; itemId?: string } | { ok: false; error: string };
