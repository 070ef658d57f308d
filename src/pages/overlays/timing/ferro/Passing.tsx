import { type ReactElement, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';

interface State {
  readonly shown: ReactElement | null;
  /** What was there before anything came: it doesn't come in. */
  readonly first: string | null;
  readonly leaving: readonly ReactElement[];
}

/**
 * Shows the element with the key that it is given. One that is taken away stays until its style sheet has let it out:
 * `data-pass` around it says "before", "in" and then "out".
 */
export function Passing({ children }: { children: ReactElement | null | false }) {
  const next = children || null;
  const [state, setState] = useState<State>({ shown: next, first: next?.key ?? null, leaving: [] });
  if (state.shown !== next) setState(stepPassing(state, next));

  return [...state.leaving, ...(state.shown ? [state.shown] : [])].map((element) => {
    const isLeaving = element !== state.shown;
    const forget = () =>
      setState((now) => ({ ...now, leaving: now.leaving.filter(({ key }) => key !== element.key) }));
    return (
      <Phase key={element.key} pass={passOf(element, isLeaving, state.first)} onGone={forget}>
        {element}
      </Phase>
    );
  });
}

function stepPassing({ shown, first, leaving }: State, next: ReactElement | null): State {
  if (shown?.key === next?.key) return { shown: next, first, leaving };
  const others = leaving.filter(({ key }) => key !== next?.key);
  return { shown: next, first: null, leaving: shown ? [...others, shown] : others };
}

type Pass = 'in' | 'out' | undefined;

function passOf({ key }: ReactElement, isLeaving: boolean, first: string | null): Pass {
  if (isLeaving) return 'out';
  return key === first ? undefined : 'in';
}

function Phase({ pass, onGone, children }: { pass: Pass; onGone: () => void; children: ReactElement }) {
  const place = useRef<HTMLDivElement>(null);
  const gone = useEffectEvent(onGone);
  const [isBefore, setBefore] = useState(pass === 'in');
  useLayoutEffect(() => {
    // Asking makes the browser take note of where it comes from.
    place.current?.firstElementChild?.getAnimations();
    setBefore(false);
  }, []);
  useEffect(() => {
    if (pass !== 'out') return;
    let isBack = false;
    const exits = place.current?.firstElementChild?.getAnimations() ?? [];
    void Promise.allSettled(exits.map(({ finished }) => finished)).then(() => {
      if (!isBack) gone();
    });
    return () => {
      isBack = true;
    };
  }, [pass]);
  return (
    <div ref={place} className="fe-pass" data-pass={isBefore ? 'before' : pass}>
      {children}
    </div>
  );
}
