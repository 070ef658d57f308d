// What a new look can be made from, as a list to choose from.
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SelectOption } from '../../../core/ui/Select.tsx';
import { type LookState, useLook } from '../../look/lookEditor.ts';
import type { Asked } from '../../look/lookFor.ts';
import '../broadcastTexts.ts';

/**
 * The prefix in each value keeps ids of the three sources apart in one list, and `newLookFrom`
 * reads it to know where to search.
 */
export function useLookSources(): readonly SelectOption[] {
  const t = useTranslate();
  const { saved, bundled } = useLook((_, state) => state.lists);
  return [
    ...themeList.map(({ id, name }) => ({
      value: `builtin:${id}`,
      label: name,
      group: t('control.te.deriveBuiltins'),
    })),
    ...saved.map(({ id, name }) => ({
      value: `custom:${id}`,
      label: name,
      group: t('control.te.deriveMine'),
    })),
    ...bundled.map(({ theme, bundleName }) => ({
      value: `bundle:${theme.id}`,
      label: `${theme.name} — ${bundleName}`,
      group: t('control.te.derivePacks'),
    })),
  ];
}

/** Null for one that has gone in the meantime. */
export function newLookFrom(choice: string, { saved, bundled }: LookState['lists']): Asked | null {
  // Only the first colon separates, so an id may hold more of them: 'bundle:a:b' gives the kind
  // 'bundle' and the id 'a:b'.
  const at = choice.indexOf(':');
  const [kind, id] = [choice.slice(0, at), choice.slice(at + 1)];
  // A built-in theme is passed on by its id without a lookup, whereas the other kinds need the
  // whole look to copy.
  if (kind === 'builtin') return { theme: id };
  const own = saved.find((look) => look.id === id);
  if (kind === 'custom') return own ? { copy: own } : null;
  // Any kind other than the two above is searched for among the bundles.
  const delivered = bundled.find((one) => one.theme.id === id);
  return delivered ? { copy: delivered.theme, pack: delivered.bundleId } : null;
}
