/*
 * Holds the list of pictures waiting to be imported and carries them from a chosen file to an
 * entry in the scene. add() appends rows and checks their files one by one; apply() uploads the
 * rows that its caller reports as ready and then writes their addresses in a single scene change.
 * Rows are updated by id, so a late answer finds its row even if the list has grown meanwhile.
 * Refs carry what running loops must see at once: the newest rows, the cancel wish and whether the
 * component is gone.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { storePicture } from '../../../core/server/uploads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { artRefusalText, STORAGE_FULL } from './artFaultText.ts';
import type { ArtRow, ArtStatus } from './artImport.ts';
import { checkArtFile, isArtType } from './checkArtFile.ts';

export interface ImportRow extends ArtRow {
  readonly id: number;
  readonly file: File;
  /** Address of the picture in this page; empty for what is none. */
  readonly thumb: string;
  /**
   * Null until an upload was tried. A row with an error can be tried again, while a done row is
   * left out of later batches.
   */
  readonly result: { readonly state: 'done' } | { readonly state: 'error'; readonly text: string } | null;
}

export interface ImportSummary {
  readonly added: number;
  readonly skipped: number;
  readonly failed: number;
  readonly cancelled: number;
  readonly isFull: boolean;
}

/** More at once would fill the storage. */
export const MAX_FILES = 200;
/** What systems leave in folders. */
const isLeftover = ({ name }: File) => name.startsWith('.') || /^(thumbs\.db|desktop\.ini)$/i.test(name);
const isSame = (a: File, b: File) =>
  a.name === b.name && a.size === b.size && a.lastModified === b.lastModified;

/** The pictures that are about to be taken in, and the way there. */
export function useArtImport(profileId: string) {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const [rows, setRows] = useState<readonly ImportRow[]>([]);
  const [progress, setProgress] = useState<{ done: number; total: number } | null>(null);
  const [summary, setSummary] = useState<ImportSummary | null>(null);
  const [isCapped, setCapped] = useState(false);
  // Kept up to date on each render, because the unmount cleanup is created once and would
  // otherwise see the first, empty list and release no thumbnails.
  const newest = useRef(rows);
  newest.current = rows;
  const nextId = useRef(1);
  const isGone = useRef(false);
  const isCancelled = useRef(false);

  const change = useCallback(
    (id: number, part: Partial<ImportRow>) =>
      setRows((all) => all.map((row) => (row.id === id ? { ...row, ...part } : row))),
    [],
  );
  // The flag is set back on mount because React can run cleanup and effect again for the same
  // component, as Strict Mode does in development.
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
      releaseThumbs(newest.current);
    };
  }, []);

  // A file is dropped when it equals a listed one or an earlier one of the same call, by name,
  // size and modification time.
  async function add(files: readonly File[]) {
    const known = newest.current.map((row) => row.file);
    const fresh = files.filter((file, index) => {
      const before = [...known, ...files.slice(0, index)];
      return !isLeftover(file) && !before.some((other) => isSame(other, file));
    });
    // With 195 rows listed and 10 fresh files, room is 5: five are added and isCapped becomes
    // true.
    const room = MAX_FILES - known.length;
    setCapped(fresh.length > room);
    setSummary(null);
    const added = fresh.slice(0, room).map(
      (file): ImportRow => ({
        id: nextId.current++,
        file,
        fileName: file.name,
        thumb: isArtType(file) ? URL.createObjectURL(file) : '',
        check: { state: 'pending' },
        choice: 'auto',
        number: '',
        result: null,
      }),
    );
    setRows((all) => [...all, ...added]);
    for (const { id, file } of added) {
      const check = await checkArtFile(file);
      if (isGone.current) return;
      change(id, { check });
    }
  }

  /** One after another; what was stored is written at once at the end. */
  async function apply(statuses: readonly ArtStatus[]) {
    // Statuses are matched to rows by index, so the caller must pass them in the order of rows. A
    // row without a status is skipped.
    const batch = rows.flatMap((row, index) => {
      const { status, key, target } = statuses[index] ?? {};
      const isReady = status === 'ready' && key && target && row.result?.state !== 'done';
      return isReady
        ? [{ row, key, map: target.kind === 'driver' ? 'byEntryKey' : 'byProfileNumber' } as const]
        : [];
    });
    const doneBefore = rows.filter((row) => row.result?.state === 'done').length;
    const urls: Record<'byEntryKey' | 'byProfileNumber', Record<string, string>> = {
      byEntryKey: {},
      byProfileNumber: {},
    };
    const stored: number[] = [];
    let failed = 0;
    let isFull = false;
    isCancelled.current = false;
    setSummary(null);
    for (const [done, { row, key, map }] of batch.entries()) {
      // Looked at between uploads only: one that is under way runs to its end and still counts.
      if (isCancelled.current || isGone.current || isFull) break;
      setProgress({ done, total: batch.length });
      const answer = await storePicture('carnum', row.file);
      if (answer.ok) {
        urls[map][key] = answer.url;
        stored.push(row.id);
      } else {
        failed += 1;
        isFull = answer.status === STORAGE_FULL;
        change(row.id, { result: { state: 'error', text: artRefusalText(t, answer) } });
      }
    }
    setProgress(null);
    // Read after the uploads, not before, so that entries assigned while they ran survive the
    // merge below. For a key on both sides the new address wins.
    const art = store.read().ovalPylon.numberArt;
    // Nothing is written if no upload succeeded or the profile has vanished meanwhile; the
    // setter's own answer decides the rest.
    const isWritten =
      stored.length > 0 &&
      profileId in art.profiles &&
      setters.setOvalPylon({
        numberArt: {
          byEntryKey: { ...art.byEntryKey, ...urls.byEntryKey },
          byProfileNumber: { ...art.byProfileNumber, ...urls.byProfileNumber },
        },
      });
    if (isWritten) for (const id of stored) change(id, { result: { state: 'done' } });
    const added = isWritten ? stored.length : 0;
    // Of 12 rows, 2 done before and 7 in the batch, 3 are skipped. If 4 are stored, 1 fails and
    // the loop then stops, 2 count as cancelled. Should the scene write not succeed, the 4 stored
    // ones count as failed, giving 5.
    setSummary({
      added,
      skipped: rows.length - doneBefore - batch.length,
      failed: failed + stored.length - added,
      cancelled: batch.length - stored.length - failed,
      isFull,
    });
  }

  function clear() {
    releaseThumbs(rows);
    setRows([]);
    setSummary(null);
    setCapped(false);
  }
  const cancel = () => {
    isCancelled.current = true;
  };
  return { rows, progress, summary, isCapped, add, change, apply, cancel, clear };
}

function releaseThumbs(rows: readonly ImportRow[]): void {
  for (const { thumb } of rows) if (thumb) URL.revokeObjectURL(thumb);
}
