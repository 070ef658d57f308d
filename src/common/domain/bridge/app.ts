// The application itself: version, consent, tour, feedback.
import type { Subscribe } from './bridgeTypes.ts';

export interface AppBridge {
  getAppVersion(): Promise<string>;
  /** Null while only this machine is served. */
  getNetworkAddress(): Promise<NetworkAddress | null>;
  /** Queues a usage event when the operator has agreed to them; never fails. */
  track(name: string, props: Readonly<Record<string, unknown>>): Promise<void>;
  reportError(report: PageError): Promise<void>;
  getPolicyStatus(): Promise<{ acceptedVersion: string | null }>;
  acceptPolicy(version: string): Promise<void>;
  /** Null while the operator has not decided. */
  getTelemetryConsent(): Promise<boolean | null>;
  setTelemetryConsent(on: boolean): Promise<void>;
  startTour(chapter: string): Promise<void>;
  onTourStart: Subscribe<{ chapter?: string }>;
  openThirdPartyNotices(): Promise<{ error?: string }>;
  submitFeedback(feedback: Feedback): Promise<FeedbackAnswer>;
  reportEditorMilestone(report: { milestone?: string; mode?: string }): Promise<MilestoneAnswer>;
}

/** Where other machines find the pages. */
export interface NetworkAddress {
  /** "http://192.168.1.20:7878". */
  readonly origin: string;
  /** As "?key=", it lets a page change the show. */
  readonly key: string;
}

export interface PageError {
  message: string;
  stack?: string;
  source?: string;
}

export interface Feedback {
  kind: 'feedback';
  category: FeedbackCategory | '';
  message: string;
  contactOk: boolean;
}
/** In the order of the form. */
export const feedbackCategories = ['bug', 'idea', 'praise', 'question', 'other'] as const;
export type FeedbackCategory = (typeof feedbackCategories)[number];
export type FeedbackAnswer =
  | { ok: true; linked: boolean }
  | { ok: false; reason: 'invalid' | 'rate_limited' | 'unavailable' | 'offline'; retryAfterMs?: number };
export type MilestoneAnswer = { ok: true } | { ok: false; error: 'invalid_report' };
