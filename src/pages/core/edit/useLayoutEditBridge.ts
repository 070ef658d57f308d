/*
 * Holds the editor's state on the side that embeds the page and mirrors it into the frame. Every
 * change posts the whole state down. What comes back asks for it again, names the active overlay
 * or tells of content; an active key set from inside is stored here first and returns with the
 * next post.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { onEditMessage, postEdit } from './editMessages.ts';
import { idleLayoutEdit, type LayoutEditState } from './LayoutEditContext.ts';

/** For the window that shows the program page in a frame: what the operator edits there. */
export function useLayoutEditBridge(frame: HTMLIFrameElement | null) {
  const [state, setState] = useState(idleLayoutEdit);
  const [content, setContent] = useState<{ key: string; has: boolean } | null>(null);

  // Gets a new identity with each frame or state, which is what makes the effect below post again.
  const send = useCallback(() => postEdit(frame?.contentWindow, { type: 'state', state }), [frame, state]);
  useEffect(send, [send]);
  useEffect(
    () =>
      onEditMessage(
        () => frame?.contentWindow,
        (message) => {
          // A page that was still loading missed the earlier posts, so it gets the present state
          // when it reports.
          if (message.type === 'ready') send();
          if (message.type === 'set-active') setState((before) => ({ ...before, activeKey: message.key }));
          if (message.type === 'pick-content') setContent({ key: message.key, has: message.has });
        },
      ),
    [frame, send],
  );

  // `setState` never changes, so the setters can keep their identity too.
  const setters = useMemo(() => createSetters(setState), []);
  // An answer about the overlay that was looked at before says nothing about this one.
  const pickContent = content !== null && content.key === state.previewKey ? content : null;
  return { ...state, ...setters, pickContent };
}

function createSetters(change: (step: (before: LayoutEditState) => LayoutEditState) => void) {
  const set =
    <K extends keyof LayoutEditState>(field: K) =>
    (value: LayoutEditState[K]) =>
      change((before) => ({ ...before, [field]: value }));
  // A key that is listed goes out, another is added at the end: 'a' turns ['a', 'b'] into ['b'],
  // and then into ['b', 'a'].
  const toggle = (field: 'forcedKeys' | 'hiddenKeys') => (key: string) =>
    change((before) => ({
      ...before,
      [field]: before[field].includes(key)
        ? before[field].filter((other) => other !== key)
        : [...before[field], key],
    }));
  return {
    setEditing: set('editing'),
    setAspectLocked: set('aspectLocked'),
    setForcedKeys: set('forcedKeys'),
    setHiddenKeys: set('hiddenKeys'),
    setActiveKey: set('activeKey'),
    setPreviewKey: set('previewKey'),
    toggleForced: toggle('forcedKeys'),
    toggleHidden: toggle('hiddenKeys'),
  };
}
