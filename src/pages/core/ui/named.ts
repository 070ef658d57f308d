import type { Translate } from '#common/lib/translateType.ts';
import './uiTexts.ts';

interface Named {
  readonly id: string;
  readonly name: string;
}

/** How a thing is called that nobody has named yet: its id says nothing to anybody. */
export function shownName(t: Translate, name: string): string {
  return name.trim() || t('control.stings.partners.unnamed');
}

/** For a choice among them. */
export function nameOptions(t: Translate, things: readonly Named[]): { value: string; label: string }[] {
  return things.map(({ id, name }) => ({ value: id, label: shownName(t, name) }));
}
