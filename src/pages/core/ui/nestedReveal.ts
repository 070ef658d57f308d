import { listeners } from '#common/lib/listeners.ts';

interface NestedReveal {
  /** As the block shows it. */
  readonly title: string;
  readonly open: boolean;
}

const asked = listeners<NestedReveal>();

export const onNestedReveal = asked.subscribe;

/** Opens a block of settings to show what is in it, or closes it again unless the operator had it open himself. */
export function requestNestedReveal(title: string, open: boolean): void {
  asked.emit({ title, open });
}
