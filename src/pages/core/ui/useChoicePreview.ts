import {
  type FocusEvent,
  type KeyboardEvent,
  type PointerEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useHoverPreview } from '../windows/hoverPreview.ts';
import {
  HOVER_DELAY_MS,
  type HoverEvent,
  type HoverPreview,
  hoverPreviewStep,
  noPreview,
} from './hoverPreviewStep.ts';

interface Options<C> {
  onApply: (choice: C) => void;
  /** Shows the choice without making it; null ends that. Without it, nothing is tried out. */
  onTry?: (choice: C | null) => void;
  /** The choice is in use already. */
  isCurrent?: (choice: C) => boolean;
}

/**
 * For a row of choices: one shows while the pointer rests on it or the keyboard is there, and a press makes it. `bind` gives
 * what each button needs; `tried` is the name of what shows now.
 */
export function useChoicePreview<C>({ onApply, onTry, isCurrent = () => false }: Options<C>) {
  const [isWanted] = useHoverPreview();
  const isEnabled = isWanted && onTry !== undefined;
  const [state, setState] = useState<HoverPreview<C>>(noPreview);
  const latest = useRef(state);
  const elements = useRef(new Map<string, Element>());
  const dispatch = useCallback((event: HoverEvent<C>) => {
    const next = hoverPreviewStep(latest.current, event);
    if (next === latest.current) return;
    latest.current = next;
    setState(next);
  }, []);

  useEffect(() => {
    if (state.phase !== 'pending') return;
    const timer = setTimeout(() => dispatch({ type: 'timer', seq: state.seq }), HOVER_DELAY_MS);
    return () => clearTimeout(timer);
  }, [state, dispatch]);
  useEffect(() => {
    if (!isEnabled) dispatch({ type: 'disable' });
  }, [isEnabled, dispatch]);

  const shown = state.phase === 'previewing' ? state : null;
  const show = useRef(onTry);
  useEffect(() => {
    show.current = onTry;
  });
  const isShown = useRef(false);
  const endTry = useCallback(() => {
    if (isShown.current) show.current?.(null);
    isShown.current = false;
  }, []);
  useEffect(() => {
    if (!shown) return;
    isShown.current = true;
    show.current?.(shown.candidate);
    // What is around the choices hears only the next press of Escape.
    const onKeyDown = (event: globalThis.KeyboardEvent) => {
      if (event.key !== 'Escape') return;
      event.preventDefault();
      event.stopPropagation();
      dispatch({ type: 'escape' });
    };
    document.addEventListener('keydown', onKeyDown, true);
    return () => {
      document.removeEventListener('keydown', onKeyDown, true);
      endTry();
    };
  }, [shown, dispatch, endTry]);

  const commit = (choice: C) => {
    dispatch({ type: 'commit' });
    endTry();
    if (!isCurrent(choice)) onApply(choice);
  };
  const leave = () => dispatch({ type: 'leave', now: Date.now() });
  const bind = (candidate: C, label: string, key = label) => ({
    'data-choice': '',
    // Who comes with a button held down is dragging something.
    onPointerEnter: ({ buttons }: PointerEvent) =>
      isEnabled && buttons === 0 && dispatch({ type: 'hover', candidate, label, key, now: Date.now() }),
    onPointerLeave: leave,
    onBlur: leave,
    onFocus: ({ currentTarget }: FocusEvent) => {
      if (isCurrent(candidate)) leave();
      // A panel that a press has opened puts the focus on its first choice: nobody asked to see that one.
      else if (isEnabled && currentTarget.matches(':focus-visible'))
        dispatch({ type: 'focus', candidate, label, key });
    },
    onClick: () => commit(candidate),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key !== 'Enter') return;
      event.preventDefault();
      if (!event.repeat) commit(candidate);
    },
    // A choice that disappears takes its preview along.
    ref: (element: Element | null) => {
      if (!element) return;
      elements.current.set(key, element);
      return () => {
        elements.current.delete(key);
        queueMicrotask(() => {
          const now = latest.current;
          if (now.phase !== 'idle' && now.key === key && !elements.current.has(key))
            dispatch({ type: 'escape' });
        });
      };
    },
  });
  return { bind, tried: shown?.label ?? null };
}
