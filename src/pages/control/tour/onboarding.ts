// What a first start asks and shows: only what is still open.
import type { AppBridge } from '#common/domain/bridge/app.ts';
import { deployment } from '#common/domain/deployment.ts';

/** Who accepted an older version is asked again. */
export const TERMS_VERSION = '2026-11-16';

/** "licence" stands for the terms. */
export type OnboardingStep = 'licence' | 'privacy' | 'start';

export interface Onboarding {
  readonly steps: readonly OnboardingStep[];
  readonly index: number;
}

const WELCOME_KEY = 'qor.welcome.v1';

/** These end with an answer only. */
export function isBlocking(onboarding: Onboarding | null): boolean {
  const step = onboarding?.steps[onboarding.index];
  return step === 'licence' || step === 'privacy';
}

/** A question that can't be asked or answered is none: nobody is held up by a service that fails. */
export async function openOnboardingSteps(
  bridge: Pick<Partial<AppBridge>, 'getPolicyStatus' | 'getTelemetryConsent'>,
  termsUrl = deployment.termsUrl,
): Promise<OnboardingStep[]> {
  const [policy, consent] = await Promise.all([
    // Without published terms there is nothing to accept.
    termsUrl ? answerOf(bridge.getPolicyStatus) : undefined,
    answerOf(bridge.getTelemetryConsent),
  ]);
  return [
    ...(policy && policy.acceptedVersion !== TERMS_VERSION ? (['licence'] as const) : []),
    ...(consent === null ? (['privacy'] as const) : []),
    ...(isWelcomePending() ? (['start'] as const) : []),
  ];
}

export function markWelcomeShown(): void {
  try {
    localStorage.setItem(WELCOME_KEY, '1');
  } catch {
    // Where the browser keeps nothing it isn't shown by itself either.
  }
}

function isWelcomePending(): boolean {
  try {
    return localStorage.getItem(WELCOME_KEY) === null;
  } catch {
    return false;
  }
}

async function answerOf<T>(ask: (() => Promise<T>) | undefined): Promise<T | undefined> {
  return ask?.().catch(() => undefined);
}
