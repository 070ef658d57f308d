import {
  type ChangeEvent,
  createContext,
  type KeyboardEvent,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { addTyping } from './typing.ts';
import { backToWork } from './workPlace.ts';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** After such a pause what is typed counts as meant, even if nobody leaves the field before a crash. */
const PAUSE_MS = 1000;

interface Options {
  readonly leaves?: boolean;
  /** What `store` gives back false for, at once or in a promise, such as without a connection, stays in the field. */
  readonly keepsUnsent?: boolean;
  /**
   * The stored value: given, a pause in the typing stores too, and Escape gives back what was there before. Not for what
   * viewers see at once: half a word would be on air.
   */
  readonly storedAtPauses?: string | undefined;
}

/** Whose values the fields show, where the same fields go on to the next thing: what couldn't be stored stays behind. */
export const DraftSubjectContext = createContext('');

/**
 * What is being typed in a field, until it is stored by Enter or by leaving the field, or dropped by Escape. A field
 * that goes from the page while somebody types stores it too.
 * `typed` is null while the field shows its stored value.
 */
export function useDraft(
  store: (text: string) => unknown,
  { leaves = false, keepsUnsent = false, storedAtPauses }: Options = {},
) {
  const [typed, setTyped] = useState<string | null>(null);
  // The field may be left before it is drawn again.
  const latest = useRef<string | null>(null);
  const atPause = useRef<{ readonly text: string; readonly before: string } | null>(null);
  const [isUnsent, setUnsent] = useState(false);
  const subject = use(DraftSubjectContext);
  const shownSubject = useRef(subject);
  useEffect(() => {
    shownSubject.current = subject;
  }, [subject]);
  const set = (text: string | null, unsent = false) => {
    latest.current = text;
    if (text === null) atPause.current = null;
    setTyped(text);
    setUnsent(unsent);
  };
  /** What was there before a pause stored something; undefined when nothing was, or somebody else has changed it since. */
  const beforePauses = () => {
    const pause = atPause.current;
    return pause && storedAtPauses?.trim() === pause.text.trim() ? pause.before : undefined;
  };
  const settle = () => {
    const text = latest.current;
    const before = beforePauses();
    // Somebody else may have changed it since.
    const isStored = text !== null && text === atPause.current?.text;
    set(null);
    if (text === null || isStored) return;
    const answer = store(text);
    if (answer instanceof Promise) {
      void answer.then((said) => {
        // Somebody may type on, or the field stand for something else by now.
        if (said === false && keepsUnsent && latest.current === null && shownSubject.current === subject)
          set(text, true);
      });
    }
    if (answer !== false) return;
    // Otherwise half of what was typed would stay.
    if (before !== undefined) store(before);
    if (keepsUnsent) set(text, true);
  };
  const drop = () => {
    const before = beforePauses();
    set(null);
    if (before !== undefined) store(before);
  };
  const dropUnsent = useEffectEvent(() => {
    if (isUnsent) set(null);
  });
  useEffect(() => () => dropUnsent(), [subject]);
  const onGone = useRef(() => {});
  useEffect(() => {
    // What couldn't be stored before may be out of date by now.
    onGone.current = isUnsent ? () => {} : settle;
  });
  useEffect(() => () => onGone.current(), []);
  const isTyping = typed !== null && !isUnsent;
  useEffect(() => (isTyping ? addTyping(() => onGone.current()) : undefined), [isTyping]);
  const storePause = useEffectEvent(() => {
    const text = latest.current;
    if (text === null || storedAtPauses === undefined || store(text) === false) return;
    atPause.current = { text, before: beforePauses() ?? storedAtPauses };
  });
  const hasPauses = isTyping && storedAtPauses !== undefined;
  useEffect(() => {
    if (!hasPauses) return undefined;
    const timer = setTimeout(() => storePause(), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [hasPauses, typed]);
  const field = {
    // Ctrl+Z is about its letters only until they are stored.
    'data-stored': typed === null || undefined,
    onChange: (event: ChangeEvent<Field>) => set(event.target.value),
    onBlur: settle,
    onKeyDown: (event: KeyboardEvent<Field>) => {
      if (event.key === 'Enter' && !(event.target instanceof HTMLTextAreaElement)) {
        settle();
      } else if (event.key === 'Escape') {
        // The first Escape belongs to the field, the next to what the field stands in.
        if (latest.current !== null) event.stopPropagation();
        drop();
      } else {
        return;
      }
      // What the field stands in would lead the keyboard on to the next of its keys.
      if (leaves && leave(event.currentTarget) && event.key === 'Escape') event.stopPropagation();
    },
  };
  return { typed, isUnsent, drop, settle, field };
}

/** A panel beside its key keeps the keyboard, and Escape still closes it. True: the picture has it. */
function leave(field: HTMLElement): boolean {
  const panel = field.closest<HTMLElement>('[popover] [tabindex="-1"]');
  if (panel) panel.focus({ preventScroll: true });
  else if (backToWork(field)) return true;
  else field.blur();
  return false;
}
