import type { CommunityAnswer, CommunityBridge } from '#common/domain/bridge/community.ts';
import type { CheckedProfile, CheckedQuery, CheckedReport } from './checkInput.ts';
import type { PreparedSubmission } from './prepareSubmission.ts';

type Answer<Call extends keyof CommunityBridge> = ReturnType<CommunityBridge[Call]>;

/** The library of shared designs. Takes checked input; nothing here rejects. */
export interface CommunityClient {
  browse(query: CheckedQuery): Answer<'communityBrowse'>;
  detail(packageId: string): Answer<'communityDetail'>;
  use(packageId: string): Answer<'communityUse'>;
  /** The newest version of each package, by its id. */
  latest(ids: readonly string[]): Promise<CommunityAnswer<{ versions: Readonly<Record<string, number>> }>>;
  creator(): Answer<'communityCreator'>;
  saveCreator(profile: CheckedProfile): Answer<'communitySaveCreator'>;
  acceptTerms(version: string): Answer<'communityAcceptTerms'>;
  submit(submission: PreparedSubmission): Answer<'communitySubmit'>;
  report(report: CheckedReport): Answer<'communityReport'>;
}
