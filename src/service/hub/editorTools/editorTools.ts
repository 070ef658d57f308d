// All tools, in the order in which the model reads them.
import type { EditorTool } from './contracts.ts';
import { readTools } from './readTools.ts';
import { writeTools } from './writeTools.ts';

/** The picture of a draft has an answer of its own kind: see `screenshotCanvasTool`. */
type ListedTool = Omit<EditorTool, 'run'> & Partial<Pick<EditorTool, 'run'>>;

export const editorTools: readonly ListedTool[] = [
  ...readTools,
  {
    name: 'screenshot_canvas',
    description:
      'A picture of an overlay draft, drawn with the race as it is now. Look at it after every change.',
    inputSchema: {
      type: 'object',
      properties: {
        draftId: { type: 'string', description: 'Default: the draft open in the editor, else the newest.' },
        target: { type: 'string', enum: ['draft', 'published'] },
        width: { type: 'number', description: 'In pixels, for a smaller picture.' },
      },
    },
  },
  ...writeTools,
];
