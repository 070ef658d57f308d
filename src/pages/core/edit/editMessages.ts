// What the program monitor and the page in it tell each other about the layout editor.
import { isRecord } from '#common/lib/isRecord.ts';
import { idleLayoutEdit, type LayoutEditState } from './LayoutEditContext.ts';

const SOURCE = 'qor.layoutEdit';

export type EditMessage =
  | { readonly type: 'state'; readonly state: LayoutEditState }
  | { readonly type: 'ready' }
  | { readonly type: 'set-active'; readonly key: string | null }
  | { readonly type: 'pick-content'; readonly key: string; readonly has: boolean };

/** Never fails: the other side may be gone. */
export function postEdit(to: Window | null | undefined, message: EditMessage): void {
  try {
    to?.postMessage({ source: SOURCE, ...message }, location.origin);
  } catch {
    // It asks again when it is back.
  }
}

/** Hears only the window that is expected, and only while it shows a page of ours. */
export function onEditMessage(from: () => Window | null | undefined, hear: (message: EditMessage) => void) {
  const listener = ({ data, origin, source }: MessageEvent) => {
    if (origin !== location.origin || source === null || source !== from()) return;
    const message = readMessage(data);
    if (message) hear(message);
  };
  addEventListener('message', listener);
  return () => removeEventListener('message', listener);
}

function readMessage(data: unknown): EditMessage | null {
  if (!isRecord(data) || data.source !== SOURCE) return null;
  const { type, key, has, state } = data;
  if (type === 'ready') return { type };
  if (type === 'set-active') return { type, key: typeof key === 'string' ? key : null };
  if (type === 'pick-content' && typeof key === 'string' && typeof has === 'boolean') {
    return { type, key, has };
  }
  return type === 'state' && isRecord(state) ? { type, state: { ...idleLayoutEdit, ...state } } : null;
}
