// One line a tool call, for the feed that the operator watches.
import { isRecord } from '#common/lib/isRecord.ts';
import type { Arguments, ToolResult } from './contracts.ts';

/**
 * The texts come from the model and may be of any length or type. Each is cut to this many
 * characters, and what is no string becomes empty.
 */
const LENGTH = 60;
const short = (value: unknown) => (typeof value === 'string' ? value.trim().slice(0, LENGTH) : '');

type Summary = (args: Arguments, draftId: string) => string;
/**
 * With neither id given, the line ends in a space, which `summarizeToolCall` trims away.
 */
const withId = (tool: string): Summary => {
  return ({ overlayId, id }) => `${tool} ${short(overlayId) || short(id)}`;
};

const summaries: Readonly<Record<string, Summary>> = {
  get_overlay: withId('get_overlay'),
  get_canvas_state: withId('get_canvas_state'),
  list_assets: withId('list_assets'),
  create_overlay({ template, name }) {
    const from = short(template);
    if (from && from !== 'blank') return `create_overlay from template ${from}`;
    return `create_overlay '${short(name) || 'untitled'}'`;
  },
  // One element in an overlay named Pit board gives `update_overlay: 1 element on 'Pit board'`.
  // Without a list of elements the count is left out, without a name the ending.
  update_overlay({ overlay }) {
    const { elements, name } = isRecord(overlay) ? overlay : {};
    const count = Array.isArray(elements)
      ? `: ${elements.length} element${elements.length === 1 ? '' : 's'}`
      : '';
    return `update_overlay${count}${short(name) && ` on '${short(name)}'`}`;
  },
  update_theme_draft({ theme }) {
    const name = isRecord(theme) ? short(theme.name) : '';
    return `update_theme_draft${name && ` '${name}'`}`;
  },
  delete_overlay: ({ id }, draftId) => `delete_overlay ${short(id) || draftId}`,
  add_asset: ({ overlayId }, draftId) => `add_asset to ${short(overlayId) || draftId}`,
  // `clear` is tested by type because the empty string has a meaning: all overrides. When a call
  // both clears and patches, the line tells only of the clearing. A patch shows at most six of its
  // keys.
  set_mock_state({ clear, patch, fieldSize }) {
    if (typeof clear === 'string') return `set_mock_state: clear ${short(clear) || 'all'}`;
    if (isRecord(patch)) return `set_mock_state: ${Object.keys(patch).slice(0, 6).join(', ') || 'patch'}`;
    return `set_mock_state${typeof fieldSize === 'number' ? `: field size ${fieldSize}` : ''}`;
  },
};

/**
 * A refused call is told by its error alone, since its arguments may be malformed. `Object.hasOwn`
 * keeps a tool name such as `toString` from finding an inherited function, and a tool without an
 * entry is told by its name.
 */
export function summarizeToolCall(tool: string, args: Arguments, result: ToolResult): string {
  if (!result.ok) return `${tool} rejected: ${result.error || 'error'}`;
  const summary = Object.hasOwn(summaries, tool) ? summaries[tool] : undefined;
  return summary ? summary(args, result.draftId ?? '').trim() : tool;
}
