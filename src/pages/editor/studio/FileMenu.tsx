/*
 * Builds the file menu of a surface and shows the dialog of the entry that is open. Which one is
 * open lives in the shared openFileEntry store, so the menu, the "?" key, tour requests and other
 * components open dialogs by setting an id there. The id is then looked up in the surface's
 * dialogs, and an id without one shows nothing.
 */
import { useEffect } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { isTyped } from '../../core/ui/isTyped.ts';
import { MenuButton, type MenuItem } from '../../core/ui/Menu.tsx';
import { useTourRequests } from '../guides/tour/useTourRequests.ts';
import type { Surface } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { fileMenu } from './bar.ts';
import { fileEntries, openFileEntry } from './fileEntries.ts';

/** By the entry what it does; null where it can't be done now. */
export type FileActions = Readonly<Record<string, (() => void) | null | undefined>>;

interface Props {
  surface: Surface;
  /** What needs no dialog of its own. */
  actions: FileActions;
}

/** What is done with the whole design. */
export function FileMenu({ surface, actions }: Props) {
  const t = useTranslate();
  useShortcutKey();
  useTourRequests(() => openFileEntry.set('help'));
  // The assistant is loaded apart from the menu and resumed once after mounting. `void` keeps the
  // promise from being returned to React as a cleanup.
  useEffect(() => void import('./assistant.tsx').then(({ assistant }) => assistant.resume()), []);
  const open = useStore(openFileEntry, (id) => id);
  const dialogs = fileMenu[surface];
  let group = 0;
  let lastGroup = 0;
  const items = fileEntries.flatMap(({ id, icon, keys, begins }): MenuItem[] => {
    if (begins) group += 1;
    const own = actions[id];
    // Undefined falls back to the dialog of that id, while null takes the entry out even where a
    // dialog exists.
    const act = own === undefined ? dialogs[id] && (() => openFileEntry.set(id)) : own;
    if (!act) return [];
    const item = { label: t(`control.studio.file.${id}`), icon, keys, onSelect: act };
    // Compared with the group of the last entry shown: if group 2 has no entry left, going from 1
    // to 3 still gives a single rule.
    const isNewGroup = group !== lastGroup;
    lastGroup = group;
    return isNewGroup ? ['rule', item] : [item];
  });
  // The first entry shown may begin a group itself, and a rule above it would divide nothing.
  if (items[0] === 'rule') items.shift();
  const load = open === null ? undefined : dialogs[open];
  const Dialog = load && lazyPage(load);
  /** What ends late, such as a picture that is saved, leaves alone what was opened since. */
  const close = () => {
    // `open` is the id from the render that made this function. If exportImage ends after
    // shortcuts was set, the two differ and shortcuts stays.
    if (openFileEntry.get() === open) openFileEntry.set(null);
  };
  return (
    <>
      {items.length > 0 && (
        <MenuButton kind="quiet" label={t('control.studio.file.menu')} items={items}>
          {t('control.studio.file.menu')}
        </MenuButton>
      )}
      {Dialog && <Dialog onClose={close} />}
    </>
  );
}

/** "?" shows the sheet of all shortcuts. */
function useShortcutKey(): void {
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { key, ctrlKey, metaKey, altKey, target, defaultPrevented } = event;
      // Shift isn't checked, as many keyboard layouts need it to type "?".
      if (key !== '?' || ctrlKey || metaKey || altKey || defaultPrevented || isTyped(target)) return;
      event.preventDefault();
      openFileEntry.set('shortcuts');
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, []);
}
