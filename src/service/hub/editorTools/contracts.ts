// What the tools of an outside AI model work with, and what they answer.
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import type { DataScopeStores } from '../../document/store/createDataScopeStores.ts';
import type { Log } from '../../lib/log.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import type { MockField } from '../../sim/types.ts';
import type { DesignRouteOptions } from '../server/designStore.ts';
import type { DraftKind, EditorAiSession } from './createEditorAiSession.ts';

export interface ScreenshotRequest {
  kind: 'draft' | 'published';
  id: string;
  /** Pixels; narrows the picture. */
  width?: number;
}

export interface ToolContext {
  session: EditorAiSession;
  designs: DesignRouteOptions;
  /** Whether the operator may change looks and graphics. */
  canEdit(): boolean;
  tables: DataScopeStores['customData'] | undefined;
  mockField: MockField | null;
  /** What the race tells now; null before the first telemetry. */
  liveState(): BindingContext | null;
  /** Of the texts in templates. */
  language(): string;
  /** Absent where no browser can draw. */
  renderScreenshot?: (request: ScreenshotRequest) => Promise<{ pngBase64: string } | null>;
  log: Log;
}

export type Arguments = DesignRecord;

interface Touched {
  /** The draft that was read or changed. */
  draftId?: string;
  /** Of a changed draft; a graphic when absent. */
  kind?: DraftKind;
}
/** `payload` goes to the model. */
export type ToolResult = Touched &
  ({ ok: true; payload: object } | { ok: false; error: string; payload?: object });

export interface EditorTool {
  name: string;
  description: string;
  /** JSON Schema. */
  inputSchema: { type: 'object'; properties: Readonly<Record<string, object>>; required?: readonly string[] };
  /** Changes drafts. */
  mutating?: true;
  run(args: Arguments, context: ToolContext): ToolResult | Promise<ToolResult>;
}
