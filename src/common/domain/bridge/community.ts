// The library of designs that users share.

export interface CommunityBridge {
  /**
   * The query takes an offset but no page size, so a caller works out the next offset from what it
   * got: after 20 packages from offset 0 it asks for 20.
   */
  communityBrowse(query: {
    q: string;
    sort: 'most_used' | 'newest';
    tags: string[];
    offset?: number;
  }): Promise<CommunityAnswer<{ packages: CommunityPackageSummary[]; total: number }>>;
  communityDetail(id: string): Promise<CommunityAnswer<{ package: CommunityPackageSummary }>>;
  /**
   * `name`, with the `packageId` and `version` of `download`, is what communityRecordUse takes, so
   * a caller can record the use from this answer alone.
   */
  communityUse(id: string): Promise<
    CommunityAnswer<{
      name: string;
      bundle: object;
      download: {
        packageId: string;
        version: number;
        versionId: string;
        sha256: string;
        bytes: number;
        url: string;
      };
    }>
  >;
  communityRecordUse(use: { packageId: string; version: number; name: string }): Promise<void>;
  communityUsed(): Promise<
    CommunityAnswer<{
      /** `latest` is null without a newer version. */
      used: { packageId: string; name: string; version: number; latest: number | null }[];
    }>
  >;
  communityCreator(): Promise<
    CommunityAnswer<{
      profile: CreatorProfile | null;
      packages: OwnPackage[];
      canShare: boolean;
      termsVersion: string;
    }>
  >;
  /**
   * Wants texts where CreatorProfile may hold null: a form filled from a stored profile has to
   * turn a null `bio` or `supportUrl` into a text first.
   */
  communitySaveCreator(profile: {
    displayName: string;
    bio: string;
    supportUrl: string;
  }): Promise<CommunityAnswer<{ profile: CreatorProfile }>>;
  communityAcceptTerms(version: string): Promise<CommunityAnswer<{ profile: CreatorProfile }>>;
  /**
   * Success is typed as 'pending' and nothing else: it says that the version was handed in, not
   * that others can find it.
   */
  communitySubmit(
    meta: SubmissionMeta,
    bundle: object,
  ): Promise<CommunityAnswer<{ packageId: string; version: number; status: 'pending' }>>;
  communityReport(report: {
    packageId: string;
    reason: string;
    details: string;
  }): Promise<{ ok: true } | { ok: false; code: string }>;
}

/**
 * The fields of T lie beside `ok`, not under a key of their own, so a caller must test `ok` before
 * it reads them.
 */
export type CommunityAnswer<T> = ({ ok: true } & T) | { ok: false; code: string };

export interface CommunityPackageSummary {
  id: string;
  name: string;
  description: string;
  tags: string[];
  languages: string[];
  creator: { id: string; displayName: string; supportUrl: string | null };
  installCount: number;
  version: number;
  listedAt: string;
  updatedAt: string;
  preview: {
    base: string;
    colors: Record<string, string>;
    graphics: number;
    fontId?: string;
    motionFeel?: string;
  } | null;
  changelog: string | null;
  bytes: number;
  creatorBio: string | null;
}

export interface CreatorProfile {
  displayName: string;
  bio: string | null;
  supportUrl: string | null;
  termsAcceptedAt: string | null;
  termsVersion: string | null;
}
export interface OwnPackage {
  id: string;
  name: string;
  status: string;
  reason: string | null;
  /**
   * Null independently of `pendingVersion`: by the type a package may have one of the two, both or
   * neither.
   */
  version: number | null;
  pendingVersion: number | null;
  installCount: number;
  updatedAt: string;
}
export interface SubmissionMeta {
  /** Absent: a new package. */
  packageId?: string;
  name: string;
  description: string;
  tags: string[];
  languages: string[];
  changelog: string;
}
