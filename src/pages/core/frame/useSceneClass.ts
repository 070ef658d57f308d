import { useLayoutEffect } from 'react';

/** Class → mounted overlays that want it: the program page holds many at once. */
const users = new Map<string, number>();

/** Marks the page with "overlay" and these classes while the component is mounted, so that their styles apply. */
export function useSceneClass(...names: string[]): void {
  const joined = ['overlay', ...names].join(' ');
  useLayoutEffect(() => {
    const classes = joined.split(' ');
    for (const name of classes) count(name, 1);
    return () => {
      for (const name of classes) count(name, -1);
    };
  }, [joined]);
}

function count(name: string, change: 1 | -1): void {
  const left = (users.get(name) ?? 0) + change;
  users.set(name, left);
  document.documentElement.classList.toggle(name, left > 0);
}
