/*
 * Takes files from a drop, a file picker or a folder picker, matches them to cars and stores the
 * ones that are ready in the given set. Files go from the drop area through add into the rows of
 * useArtImport; the statuses are computed from these rows and the candidates on render, and apply
 * gets them back when the operator confirms. Corrections in a row change the rows and so the
 * statuses. While a run has progress, the inputs are locked and a cancel button appears.
 */
import equal from 'fast-deep-equal';
import { type DragEvent, useEffect, useMemo, useRef, useState } from 'react';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { ArtImportRow } from './ArtImportRow.tsx';
import { artCandidates, artImportStatuses } from './artImport.ts';
import { ART_TYPES } from './checkArtFile.ts';
import { droppedFiles } from './droppedFiles.ts';
import { type ImportSummary, MAX_FILES, useArtImport } from './useArtImport.ts';
import '../towerFormTexts.ts';
import '../tower.css';

/** Takes in many pictures at once, each for the car that its name tells. */
export function BulkNumberArtImport({ profileId }: { profileId: string }) {
  // Import is keyed by the set, so React mounts it anew when another set is chosen. State held in
  // it and its hooks then starts afresh and rows matched for one set aren't carried into another.
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  return (
    <Disclosure
      title={t('control.bulkArt.head')}
      hint={t('control.bulkArt.intro')}
      open={isOpen}
      onToggle={setOpen}
    >
      <Import key={profileId} profileId={profileId} />
    </Disclosure>
  );
}

function Import({ profileId }: { profileId: string }) {
  const t = useTranslate();
  const candidates = useCandidates();
  const art = useSceneValue((config) => config.ovalPylon.numberArt);
  const { rows, progress, summary, isCapped, add, change, apply, cancel, clear } = useArtImport(profileId);
  // Has one status for each row in the same order, so both are read by the same index below. It
  // has to be computed over all rows together, since a conflict depends on the others.
  const statuses = useMemo(
    () => artImportStatuses(rows, candidates, profileId),
    [rows, candidates, profileId],
  );
  const isBusy = progress !== null;
  // A stored row stays in the list and its status can still be ready, so it is taken out of the
  // count here. With three ready rows of which one is done, the button says 2 and stays enabled;
  // at 0 it is disabled.
  const ready = rows.filter(
    (row, index) => statuses[index]?.status === 'ready' && row.result?.state !== 'done',
  ).length;
  return (
    <>
      <DropArea disabled={isBusy} onFiles={(files) => void add(files)} />
      {isCapped && <p className="form-note warn">{t('control.bulkArt.capped', { n: MAX_FILES })}</p>}
      {rows.length > 0 && (
        <>
          <ul className="twf-import">
            {rows.map((row, index) => {
              // The guard below is for the index access. A picture counts as replacing another if
              // its key is in either map; a status without a key replaces nothing.
              const status = statuses[index];
              return (
                status && (
                  <ArtImportRow
                    key={row.id}
                    row={row}
                    status={status}
                    candidates={candidates}
                    replaces={
                      status.key !== null &&
                      (status.key in art.byEntryKey || status.key in art.byProfileNumber)
                    }
                    disabled={isBusy}
                    onChange={(part) => change(row.id, part)}
                  />
                )
              );
            })}
          </ul>
          <div className="form-keys">
            <Button kind="primary" disabled={isBusy || ready === 0} onClick={() => void apply(statuses)}>
              {t('control.bulkArt.apply', { n: ready })}
            </Button>
            {isBusy && <Button onClick={cancel}>{t('control.bulkArt.cancel')}</Button>}
            <Button kind="quiet" disabled={isBusy} onClick={clear}>
              {t('control.bulkArt.clear')}
            </Button>
          </div>
        </>
      )}
      {progress && (
        <p className="form-note" role="status">
          <progress value={progress.done} max={progress.total} />{' '}
          {t('control.bulkArt.progress', { ...progress })}
        </p>
      )}
      {summary && (
        <p className="form-note" role="status">
          {summaryText(t, summary)}
        </p>
      )}
    </>
  );
}

/** Everybody whom a picture could be for. */
function useCandidates() {
  // Stays empty until the list is read, and also where the bridge has no getRosterCsv, because the
  // optional call then skips the whole chain.
  const [roster, setRoster] = useState<readonly { custId: number; name: string }[]>([]);
  // The selector builds new objects each time, so the comparison has to be by content. Just the
  // three fields that matching needs are picked, which leaves lap times and the like out of it.
  const cars =
    useTopic(
      'standings',
      (standings) =>
        standings.cars.map(({ custId, driverName, carNumber }) => ({ custId, driverName, carNumber })),
      equal,
    ) ?? null;
  useEffect(() => {
    // Set when the component unmounts, so that a late answer no longer changes the state.
    let isGone = false;
    const take = (text: string | null | undefined) => {
      // A failed read arrives as null and is parsed as an empty text. Drivers without a display
      // name get an empty one, and artCandidates then drops them unless they are on the track.
      const drivers = [...parseRosterCsv(text ?? '').values()];
      if (!isGone) setRoster(drivers.map(({ custId, displayName = '' }) => ({ custId, name: displayName })));
    };
    // Without the list the drivers on the track are found all the same.
    getBridge()
      .getRosterCsv?.()
      .then(take, () => take(null));
    return () => {
      isGone = true;
    };
  }, []);
  // The fallback array is made inside the memo. Made outside, it would be a new dependency on each
  // render, and the candidates and statuses would be computed again each time.
  return useMemo(() => artCandidates(roster, cars ?? []), [roster, cars]);
}

function DropArea({ disabled, onFiles }: { disabled: boolean; onFiles: (files: readonly File[]) => void }) {
  const t = useTranslate();
  const [isOver, setOver] = useState(false);
  // The browser opens a folder dialog only from a file input, so the visible button clicks this
  // hidden one.
  const folder = useRef<HTMLInputElement>(null);
  const drop = (event: DragEvent) => {
    // Done even while disabled, since the browser would otherwise open the dropped file in place
    // of the page.
    event.preventDefault();
    setOver(false);
    // The transfer is handed over within the event, because the browser empties it once the
    // handler has ended.
    if (!disabled) void droppedFiles(event.dataTransfer).then(onFiles);
  };
  return (
    <section
      aria-label={t('control.bulkArt.drop')}
      className={`twf-drop ${isOver ? 'over' : ''}`}
      onDragOver={(event) => {
        // Without this the browser doesn't accept the section as a place to drop on, and onDrop
        // never fires.
        event.preventDefault();
        setOver(!disabled);
      }}
      onDragLeave={() => setOver(false)}
      onDrop={drop}
    >
      <span>{t('control.bulkArt.drop')}</span>
      <span className="form-keys">
        <FileButton size="s" accept={ART_TYPES} multiple disabled={disabled} onPick={onFiles}>
          {t('control.bulkArt.pickFiles')}
        </FileButton>
        <Button size="s" disabled={disabled} onClick={() => folder.current?.click()}>
          {t('control.bulkArt.pickFolder')}
        </Button>
        <input
          ref={folder}
          hidden
          type="file"
          webkitdirectory=""
          onChange={({ target }) => {
            // The files are copied into an array before the reset below, which empties the input's
            // own list.
            onFiles([...(target.files ?? [])]);
            // Lets the same folder be picked twice in a row; with the value unchanged the browser
            // would send no change event.
            target.value = '';
          }}
        />
      </span>
    </section>
  );
}

/**
 * The first sentence is always there, the others join when they apply. With 5 added, 1 skipped, 2
 * failed and none cancelled, the text is the summary and the failed sentence, with one space
 * between.
 */
function summaryText(t: Translate, { added, skipped, failed, cancelled, isFull }: ImportSummary): string {
  return [
    t('control.bulkArt.summary', { added, skipped }),
    failed > 0 && t('control.bulkArt.summary.failed', { n: failed }),
    cancelled > 0 && t('control.bulkArt.summary.cancelled', { n: cancelled }),
    isFull && t('control.bulkArt.summary.quota'),
  ]
    .filter(Boolean)
    .join(' ');
}
