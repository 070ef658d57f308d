const known = [
  'create_overlay',
  'update_overlay',
  'delete_overlay',
  'add_asset',
  'update_theme_draft',
] as const;
const looks = ['set_mock_state', 'screenshot_canvas', 'get_operator_feedback'] as const;
type Known = (typeof known)[number] | (typeof looks)[number];

const named = (tool: string): tool is Known => [...known, ...looks].some((one) => one === tool);

/** What the assistant has done, or wanted to do, in the operator's words. */
export function toolWords(tool: string, ok: boolean): string {
  if (!ok) return 'control.ai.did.refused';
  return `control.ai.did.${named(tool) ? tool : 'read'}`;
}
