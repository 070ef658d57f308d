import { type ComponentType, createElement, useEffect, useReducer } from 'react';
import { textsArrived } from '../texts/translate.ts';
import { fetchCode } from './fetchCode.ts';

type Load<P> = () => Promise<ComponentType<P>>;

const pages = new WeakMap<object, ComponentType<never>>();
/** Of pages that were drawn before their code was here. */
const fetches = new WeakMap<object, Promise<void>>();
let underWay = 0;

/** Something that is drawn lacks its code: nobody can tell yet what it shows. */
export const isFetchingPages = () => underWay > 0;

/**
 * The component that the loader fetches when it is first drawn; until it can be had `Waiting` or nothing. React's own
 * way, `lazy`, shows what it waited for up to 300 ms late, which is seen on air, and never asks for it again.
 */
export function lazyPage<P extends object>(load: Load<P>, Waiting?: ComponentType): ComponentType<P> {
  const known = pages.get(load);
  if (known) return known as ComponentType<P>;
  let Loaded: ComponentType<P> | null = null;
  let fetching: Promise<void> | null = null;

  async function fetchPage() {
    underWay += 1;
    const component = await fetchCode(load);
    await textsArrived();
    Loaded = component;
    underWay -= 1;
  }

  function Page(props: P) {
    const [, draw] = useReducer((times: number) => times + 1, 0);
    const isWaiting = !Loaded;
    useEffect(() => {
      if (isWaiting) void fetching?.then(draw);
    }, [isWaiting]);
    if (Loaded) return createElement(Loaded, props);
    if (!fetching) {
      fetching = fetchPage();
      fetches.set(load, fetching);
    }
    return Waiting ? createElement(Waiting) : null;
  }
  pages.set(load, Page as ComponentType<never>);
  return Page;
}

/** Fetches the code ahead, so that it is drawn with the first picture. */
export async function preparePage(load: () => Promise<unknown>): Promise<void> {
  if (pages.has(load)) return fetches.get(load);
  const loaded = await load();
  await textsArrived();
  if (!pages.has(load)) pages.set(load, loaded as ComponentType<never>);
}
