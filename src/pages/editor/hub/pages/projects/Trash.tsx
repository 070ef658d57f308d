/*
 * Shows the deleted designs with the days each has left, and brings one back on request. The list
 * is read on opening; a successful restore drops the row here and tells the caller through
 * `onRestored`, without reading the trash again. Success and failure share one note above the
 * list. As the pressed button vanishes with its row, the place is remembered in a ref and a layout
 * effect moves the focus on once the list has changed.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ListedTrashEntry } from '#common/domain/designVersions.ts';
import { pluralText } from '../../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Empty, Loading } from '../../../../core/ui/Empty.tsx';
import { editorApi } from '../../../api/editorApi.ts';
import { restoreDeleted } from '../../../graphic/designs.ts';
import { PageNote } from '../../cards/NoteView.tsx';
import type { HubNote } from '../../cards/useDesignCardActions.ts';
import { PageHeading } from '../../PageHeading.tsx';
import '../pagesTexts.ts';
import './projects.css';

/**
 * The days left are rounded up and are at least 1: with 36 hours to go, 1.5 becomes 2, and an
 * entry whose time has just run out still reads 1.
 */
const DAY_MS = 24 * 60 * 60 * 1000;
const daysKeys = { one: 'control.studio.trash.dayLeft', other: 'control.studio.trash.daysLeft' };

/** The day that has begun counts. */
const daysLeft = ({ expiresAt }: ListedTrashEntry) =>
  Math.max(1, Math.ceil((Date.parse(expiresAt) - Date.now()) / DAY_MS));

/** Deleted looks and graphics, as long as they can be had back. `onRestored`: the lists of designs are old now. */
export function Trash({ onBack, onRestored }: { onBack: () => void; onRestored: () => void }) {
  const t = useTranslate();
  const language = useLanguage();
  // Null means still loading. A failed read sets an empty list, which ends the loading sign, and
  // the failure note then keeps the "empty" picture away.
  const [items, setItems] = useState<readonly ListedTrashEntry[] | null>(null);
  const [note, setNote] = useState<HubNote | null>(null);
  // The entry being restored. Its own button is busy and the others are disabled, so restores run
  // one at a time.
  const [running, setRunning] = useState<ListedTrashEntry | null>(null);
  const back = useRef<HTMLButtonElement>(null);
  const list = useRef<HTMLUListElement>(null);
  /** The place of the row that has gone, until the keyboard has found a new one. */
  const gone = useRef<number | null>(null);

  // The focus goes to the page's heading first, so that the keyboard and screen readers start at
  // the new page. A new `t` runs all of this again, the reading included.
  useEffect(() => {
    back.current?.closest('.hub-main')?.querySelector<HTMLElement>('[data-hub-heading]')?.focus();
    void editorApi.listTrash().then((answer) => {
      setItems(answer.ok ? answer.trash : []);
      if (!answer.ok) {
        setNote({ text: t('control.studio.trash.error', { code: answer.error }), isFailure: true });
      }
    });
  }, [t]);
  // A layout effect, because the new rows must be in the DOM before a button is looked up, and the
  // focus should move before the browser paints.
  useLayoutEffect(() => {
    const place = gone.current;
    // Cleared before any return, so that one removal moves the focus once at most.
    gone.current = null;
    if (place === null || !items) return;
    // When the focused button is removed, the document's body counts as active. That case, and a
    // focus still inside the list, may be moved.
    const now = document.activeElement;
    // Whoever works elsewhere by now stays there.
    if (now && now !== document.body && !list.current?.contains(now)) return;
    // There is one button per row, so a row's place is its button's place. After the last of three
    // rows goes, place 2 becomes min(2, 1) = 1, the new last row. In an empty list the index is
    // -1, nothing is found, and the back button takes the focus.
    const keys = [...(list.current?.querySelectorAll('button') ?? [])];
    (keys[Math.min(place, keys.length - 1)] ?? back.current)?.focus();
  }, [items]);

  async function restore(item: ListedTrashEntry) {
    setRunning(item);
    const { kind, id, name } = item;
    const answer = await restoreDeleted(kind, id);
    setRunning(null);
    // On failure the row stays, so the restore can be tried again. A clash with something that
    // exists is told by name, other errors by their code.
    if (!answer.ok) {
      const text =
        answer.error === 'exists'
          ? t('control.studio.trash.exists', { name })
          : t('control.studio.trash.failed', { code: answer.error });
      return setNote({ text, isFailure: true });
    }
    // A graphic that was published when deleted gets a text of its own, saying that it is back as
    // a draft.
    const isOffAir = kind === 'graphic' && item.published !== undefined;
    setNote({ text: t(`control.studio.trash.${isOffAir ? 'backAsDraft' : 'restored'}`, { name }) });
    // Must come before `setItems`: the place is looked up while the entry is still in the list,
    // and the layout effect reads it when the list changes.
    gone.current = items?.indexOf(item) ?? null;
    setItems(items?.filter((other) => other !== item) ?? null);
    onRestored();
  }

  return (
    <>
      <div className="pj-back">
        <Button ref={back} kind="quiet" size="s" icon="chevron-left" onClick={onBack}>
          {t('control.studio.trash.back')}
        </Button>
      </div>
      <PageHeading title={t('control.studio.trash.title')} hint={t('control.studio.trash.sub')} />
      <div className="hub-body">
        <section>
          <PageNote note={note} />
          {!items && <Loading />}
          {items?.length === 0 && !note?.isFailure && (
            <Empty icon="trash" fact={t('control.studio.trash.empty')} />
          )}
          {items && items.length > 0 && (
            <ul ref={list} className="pj-trash">
              {items.map((item) => (
                <li key={`${item.kind}:${item.id}`}>
                  <span>
                    <b className="ui-cut">{item.name}</b>
                    <small>
                      {t(`control.studio.design.${item.kind === 'look' ? 'broadcast' : 'graphic'}`)}
                      {' · '}
                      {pluralText(language, daysLeft(item), daysKeys)}
                    </small>
                  </span>
                  <Button
                    aria-label={t('control.studio.trash.restoreAria', { name: item.name })}
                    busy={running === item}
                    disabled={running !== null && running !== item}
                    onClick={() => void restore(item)}
                  >
                    {t('control.studio.trash.restore')}
                  </Button>
                </li>
              ))}
            </ul>
          )}
        </section>
      </div>
    </>
  );
}
