// What the operator uses, told to the service: it sends it on only with the operator's consent. No caller ever fails or
// waits because of it.
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { getBridge } from '../bridge/getBridge.ts';

export function trackUsage(name: string, props: Readonly<Record<string, unknown>> = {}): void {
  void (async () => getBridge().track?.(name, props))().catch(() => {});
}

export function trackFeature(feature: string): void {
  trackUsage('feature_used', { feature });
}

/** Names of the operator's own graphics stay with him. */
export function trackOverlayToggled(key: string, enabled: boolean, source: string): void {
  trackUsage('overlay_toggled', { overlay: findOverlay(key) ? key : 'custom', enabled, source });
}

export function trackHelp(topic: string): void {
  trackUsage('help_opened', { topic });
}

const toldSettings = new Set<string>();

/** Which settings the operator changes, never their values; told once a page. */
export function trackSettings(group: string): void {
  if (toldSettings.has(group)) return;
  toldSettings.add(group);
  trackUsage('settings_changed', { group });
}

export function trackOnboarding(flow: string, step: string, outcome: string): void {
  trackUsage('onboarding_step', { flow, step, outcome });
}

export function trackShownError(code: string): void {
  trackUsage('error_shown', { code });
}

export function trackUpdatePrompt(action: string, mandatory?: boolean): void {
  trackUsage('update_prompt', { action, mandatory: mandatory === true });
}

/** Steps of working with designs that only the page sees. */
export type PageMilestone = 'template_chosen' | 'data_connected' | 'motion_applied' | 'overlay_on_air';

const reached = new Set<PageMilestone>();

export function milestoneReached(milestone: PageMilestone): boolean {
  return reached.has(milestone);
}

/** Told once a page. */
export function reachMilestone(milestone: PageMilestone): void {
  if (reached.has(milestone)) return;
  reached.add(milestone);
  void (async () => getBridge().reportEditorMilestone?.({ milestone }))().catch(() => {});
}
