// Earlier versions of the operator's designs, and the designs that were deleted.

export const designKinds = ['graphic', 'look'] as const;
export type DesignKind = (typeof designKinds)[number];

export const versionLimits = {
  /** Newest versions that are kept of a design, and labelled ones beyond them. */
  newest: 20,
  labelled: 10,
  /** Characters of a label. */
  label: 60,
  /** Of all versions together, in characters of JSON. */
  characters: 48 * 1024 * 1024,
  trashDays: 30,
} as const;

export type DesignDoc = Readonly<Record<string, unknown>>;

export interface DesignVersion {
  /** "ver-" and a UUID. */
  id: string;
  kind: DesignKind;
  designId: string;
  name: string;
  /** ISO time. */
  createdAt: string;
  by: 'you';
  label?: string;
  doc: DesignDoc;
}

/** Holds the draft, the published copy or both. */
export interface TrashEntry {
  kind: DesignKind;
  /** Of the design. */
  id: string;
  name: string;
  /** ISO time. */
  deletedAt: string;
  draft?: DesignDoc;
  published?: DesignDoc;
}

export type ListedTrashEntry = TrashEntry & {
  /** ISO time. */
  expiresAt: string;
};

export function isDesignKind(value: unknown): value is DesignKind {
  return designKinds.some((kind) => kind === value);
}
