import { createContext, type ReactNode, useEffect, useState } from 'react';
import { hasContent } from '../frame/overlayContent.ts';
import { PICK_CHECK_MS, PICK_EMPTY_GRACE_MS } from './constants.ts';
import { onEditMessage, postEdit } from './editMessages.ts';
import { idleLayoutEdit, LayoutEditContext } from './LayoutEditContext.ts';
import { measureOverlay } from './measureOverlayBox.ts';

/** Tells the monitor which overlay the operator has taken hold of. */
export const SetActiveKeyContext = createContext<(key: string | null) => void>(() => {});

/** For a page inside the monitor: follows what the operator does there. */
export function LayoutEditProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState(idleLayoutEdit);
  useEffect(() => {
    const leave = onEditMessage(
      () => host(),
      (message) => {
        if (message.type === 'state') setState(message.state);
      },
    );
    postEdit(host(), { type: 'ready' });
    return leave;
  }, []);
  usePickedContent(state.previewKey);
  return (
    <LayoutEditContext value={state}>
      <SetActiveKeyContext value={setActiveKey}>{children}</SetActiveKeyContext>
    </LayoutEditContext>
  );
}

function setActiveKey(key: string | null): void {
  postEdit(host(), { type: 'set-active', key });
}

/** Null when the page stands alone. */
function host(): Window | null {
  return window.parent === window ? null : window.parent;
}

/** Tells whether the overlay that the operator looks at shows anything; between two showings it still does. */
function usePickedContent(key: string | null): void {
  useEffect(() => {
    if (key === null) return;
    let told: boolean | null = null;
    let emptySince: number | null = null;
    const check = () => {
      const isShowing = showsContent(key);
      emptySince = isShowing ? null : (emptySince ?? Date.now());
      const has = emptySince === null;
      if (has === told || (!has && Date.now() - (emptySince ?? 0) < PICK_EMPTY_GRACE_MS)) return;
      told = has;
      postEdit(host(), { type: 'pick-content', key, has });
    };
    const timer = setInterval(check, PICK_CHECK_MS);
    return () => clearInterval(timer);
  }, [key]);
}

function showsContent(key: string): boolean {
  const overlays = document.querySelectorAll<HTMLElement>('[data-overlay]');
  const root = [...overlays].find((element) => element.dataset.overlay === key);
  return root !== undefined && hasContent(root) && measureOverlay(root) !== null;
}
