// OBS 30 and older bring a browser that lacks these functions. Runs before any other code of the page. What is added here
// can be named in `lib` of the type projects `pages` and `common`, too.

const inArrays = {
  toSorted<T>(this: T[], compare?: (a: T, b: T) => number): T[] {
    return [...this].sort(compare);
  },
  toReversed<T>(this: T[]): T[] {
    return [...this].reverse();
  },
  toSpliced<T>(this: T[], ...change: [number, number, ...T[]]): T[] {
    const copy = [...this];
    copy.splice(...change);
    return copy;
  },
  with<T>(this: T[], index: number, value: T): T[] {
    const copy = [...this];
    copy[index < 0 ? copy.length + index : index] = value;
    return copy;
  },
};

function groupBy<T, K>(items: Iterable<T>, keyOf: (item: T, index: number) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  let index = 0;
  for (const item of items) {
    const key = keyOf(item, index++);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

function withResolvers<T>() {
  let resolve: ((value: T) => void) | undefined;
  let reject: ((reason: unknown) => void) | undefined;
  const promise = new Promise<T>((...both) => {
    [resolve, reject] = both;
  });
  return { promise, resolve, reject };
}

function canParse(url: string, base?: string): boolean {
  try {
    return Boolean(new URL(url, base));
  } catch {
    return false;
  }
}

/** Ends with the first of the signals. */
function any(signals: Iterable<AbortSignal>): AbortSignal {
  const ending = new AbortController();
  for (const signal of signals) {
    const end = () => ending.abort(signal.reason);
    if (signal.aborted) end();
    else signal.addEventListener('abort', end, { signal: ending.signal });
  }
  return ending.signal;
}

function checkVisibility(this: Element): boolean {
  const { display, opacity } = getComputedStyle(this);
  return display !== 'none' && opacity !== '0' && (this.parentElement?.checkVisibility() ?? true);
}

add(Array.prototype, inArrays);
add(Map, { groupBy });
add(Object, {
  groupBy: (...args: Parameters<typeof groupBy<unknown, string>>) => Object.fromEntries(groupBy(...args)),
});
add(Promise, { withResolvers });
add(URL, { canParse });
add(AbortSignal, { any });
add(Element.prototype, { checkVisibility });
// Without a layer above the page it shows where its styles put it.
add(HTMLElement.prototype, { showPopover() {} });

function add(home: object, functions: Readonly<Record<string, unknown>>): void {
  for (const [name, value] of Object.entries(functions)) {
    if (!(name in home)) Object.defineProperty(home, name, { value, configurable: true, writable: true });
  }
}
