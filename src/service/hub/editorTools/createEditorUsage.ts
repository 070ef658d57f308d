// What the editors are used for in one run, as usage events: which steps somebody reached, never what he made.
import { isRecord } from '#common/lib/isRecord.ts';
import type { AiDriveReport } from './createEditorAiSession.ts';

type Surface = 'theme' | 'builder' | 'studio';
type Counter = 'save' | 'publish' | 'apply';

/**
 * The order matters: the last four are those that pages may report. A name added at the end would
 * push "template_chosen" out of them.
 */
const milestones = [
  'opened',
  'first_edit',
  'publish',
  'apply',
  'export',
  'import',
  'template_save',
  'overlay_publish',
  'bundle_delete',
  'ai_enable',
  'template_chosen',
  'data_connected',
  'motion_applied',
  'overlay_on_air',
] as const;
type Milestone = (typeof milestones)[number];
/** Only pages know of these. */
const reportable: readonly unknown[] = milestones.slice(-4);
/**
 * "mixed" is missing here because mode() works it out from several of these.
 */
const modes: readonly unknown[] = ['studio', 'theme', 'builder'] satisfies Surface[];

/**
 * What one request adds to the run. All fields are optional, and noteEditorRequest() applies each
 * one that is there.
 */
export interface RouteUsage {
  milestone?: Milestone;
  counter?: Counter;
  surface?: Surface;
  ai?: true;
  /** The editor is open. */
  opens?: true;
}

/**
 * Not the same as having no entry: a request with this usage marks the run as active, yet reaches
 * no milestone, not even "opened".
 */
const counts: RouteUsage = {};
const opens: RouteUsage = { opens: true };
const theme: RouteUsage = { surface: 'theme', opens: true };
const builder: RouteUsage = { surface: 'builder', opens: true };
const studio: RouteUsage = { surface: 'studio', opens: true };
const reads = (usage: RouteUsage, ...paths: string[]) => paths.map((path) => [`GET ${path}`, usage] as const);
const writes = (usage: RouteUsage, ...paths: string[]) =>
  paths.map((path) => [`POST ${path}`, usage] as const);

/**
 * Keys are the method, a space and the path after the prefix, and they must match exactly; a path
 * with a variable part would not be found.
 */
const usages: ReadonlyMap<string, RouteUsage> = new Map([
  ...writes({ milestone: 'ai_enable', ai: true, opens: true }, '/ai/enable'),
  ...writes(opens, '/ai/disable', '/ai/feedback'),
  ...writes(counts, '/ai/beat'),
  ...reads(counts, '/ai/status', '/ai/activity'),
  ...writes({ ai: true }, '/mcp'),
  ...reads(opens, '/mock-state', '/bundles'),
  ...writes(opens, '/mock-state/set', '/mock-state/field', '/mock-state/clear'),
  ...reads(theme, '/drafts', '/themes', '/fonts', '/bundle-themes', '/draft', '/theme'),
  ...writes({ ...theme, milestone: 'first_edit', counter: 'save' }, '/draft'),
  ...writes({ ...theme, milestone: 'publish', counter: 'publish' }, '/theme'),
  ...writes(theme, '/draft/delete', '/theme/delete', '/font', '/font/delete'),
  ...reads(builder, '/overlays', '/overlays/published', '/my-templates', '/my-template', '/overlay'),
  ...writes({ ...builder, milestone: 'template_save' }, '/my-template'),
  ...writes({ ...builder, milestone: 'first_edit', counter: 'save' }, '/overlay'),
  ...writes({ ...builder, milestone: 'overlay_publish', counter: 'publish' }, '/overlay/publish'),
  ...writes(builder, '/overlay/draft/delete', '/overlay/delete', '/overlay/unpublish', '/my-template/delete'),
  ...writes({ ...studio, milestone: 'first_edit', counter: 'save' }, '/overlays/bulk'),
  ...writes({ ...studio, milestone: 'apply', counter: 'apply' }, '/overlays/publish-bulk'),
  ...writes({ milestone: 'export', opens: true }, '/bundle/export'),
  ...writes({ milestone: 'import', opens: true }, '/bundle/import'),
  ...writes({ milestone: 'bundle_delete', opens: true }, '/bundle/delete'),
]);
const PREFIX = '/api/editor';

/** What a request of the editors counts as; undefined for those that don't count. */
export function editorRouteUsage(method: string, path: string): RouteUsage | undefined {
  // For example "post" and "/api/editor/overlay" look up "POST /overlay", which is a save in the
  // builder.
  return path.startsWith(PREFIX)
    ? usages.get(`${method.toUpperCase()} ${path.slice(PREFIX.length)}`)
    : undefined;
}

/**
 * All counts live in this closure and are never reset, so one call covers one run. Milestones and
 * AI sessions are sent as they happen; the rest waits for the summary.
 */
export function createEditorUsage(trackEvent: (name: string, props: Record<string, unknown>) => void) {
  const reached = new Set<Milestone>();
  const surfaces = new Set<unknown>();
  // Modes that pages name themselves; once there is one, the surfaces guessed from requests no
  // longer count.
  const declaredModes = new Set<unknown>();
  const done: Record<Counter, number> = { save: 0, publish: 0, apply: 0 };
  let scenes = 0;
  let aiUsed = false;
  let isActive = false;
  let isSent = false;

  // Sends each milestone once in a run, however often its request comes.
  function reach(milestone: Milestone) {
    if (reached.has(milestone)) return;
    reached.add(milestone);
    // Graphics go on air without the editor, too.
    if (milestone !== 'overlay_on_air') isActive = true;
    trackEvent('theme_editor_milestone', { milestone });
  }

  function mode(): unknown {
    // Sets keep the order of insertion and hold no duplicates, so a second entry means a different
    // mode: "theme" then "builder" gives "mixed", "theme" twice stays "theme". With none at all it
    // is "studio".
    const [first = 'studio', second] = declaredModes.size > 0 ? declaredModes : surfaces;
    return second ? 'mixed' : first;
  }

  return {
    noteEditorRequest(method: string, path: string) {
      const usage = editorRouteUsage(method, path);
      if (!usage) return;
      isActive = true;
      if (usage.surface) surfaces.add(usage.surface);
      if (usage.ai) aiUsed = true;
      if (usage.counter) done[usage.counter] += 1;
      // Before the milestone of the request itself, so that a run whose first request is a save
      // sends "opened" and then "first_edit".
      if (usage.opens) reach('opened');
      if (usage.milestone) reach(usage.milestone);
    },
    /** How many built-in overlays a look replaces. */
    noteScenesReplaced(count: number) {
      // The highest count, not the sum: 3, then 10, then 4 leaves 10.
      scenes = Math.max(scenes, count);
      if (count > 0) isActive = true;
    },
    /** From a page. */
    reportEditorMilestone(report: unknown): { ok: true } | { ok: false; error: 'invalid_report' } {
      // Anything but a record becomes an empty one, which the check below refuses because it names
      // neither a milestone nor a mode.
      const { milestone, mode: declared } = isRecord(report) ? report : {};
      const isValid =
        (milestone !== undefined || declared !== undefined) &&
        (milestone === undefined || reportable.includes(milestone)) &&
        (declared === undefined || modes.includes(declared));
      // One wrong part refuses the whole report before anything is noted, so a good milestone
      // beside an unknown mode is not counted either.
      if (!isValid) return { ok: false, error: 'invalid_report' };
      if (milestone !== undefined) reach(milestone as Milestone);
      if (declared !== undefined) {
        declaredModes.add(declared);
        isActive = true;
      }
      return { ok: true };
    },
    // Sent at once for each session that ends. It leaves isActive alone, so by itself it brings
    // about no summary.
    reportAiDriveSession({ toolsCalled, screenshots, rateLimited, end }: AiDriveReport) {
      aiUsed = true;
      trackEvent('ai_drive_session', {
        tools_called: group(toolsCalled, groups.many),
        screenshots: group(screenshots, groups.some),
        rate_limited: rateLimited,
        end: { operator: 'stopped', expired: 'expired', shutdown: 'quit' }[end],
      });
    },
    /** At the end of a run in which an editor was used; once. */
    sendEditorSessionSummary() {
      // A call in an unused run does not set isSent, so a later call can still send the summary.
      if (isSent || !isActive) return;
      isSent = true;
      trackEvent('theme_editor_session', {
        mode: mode(),
        saves: group(done.save, groups.many),
        publishes: group(done.publish, groups.some),
        applies: group(done.apply, groups.few),
        scenes_replaced: group(scenes, groups.scenes),
        ai_used: aiUsed,
      });
    },
  };
}

/** Exact figures would tell one operator from another. By where each group begins. */
const groups = {
  many: { 1: '1-10', 11: '11-50', 51: '50+' },
  some: { 1: '1-5', 6: '6+' },
  few: { 1: '1', 2: '2-5', 6: '5+' },
  scenes: { 1: '1-3', 4: '4-10', 11: '10+' },
} as const;

/**
 * Finds the highest beginning that the value reaches. This relies on integer keys being listed in
 * ascending order, wherever they stand in the literal. With the groups for scenes, 7 passes 1 and
 * 4 but not 11, which gives "4-10"; 0 passes none and gives "0".
 */
function group(value: number, names: Readonly<Record<number, string>>): string {
  const start = Object.keys(names).findLast((from) => value >= Number(from));
  return start === undefined ? '0' : (names[Number(start)] ?? '0');
}
