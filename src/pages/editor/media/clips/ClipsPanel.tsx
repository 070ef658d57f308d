/*
 * Lists the stored clips and takes one from a file, the starter or the list, so that ClipDialog
 * can add it to the graphic. All three ways go through check, which reads the file, tests it with
 * checkClipFile and opens the dialog by setting chosen. A graphic takes one clip, so choosing is
 * off while an image in it has an animation. The list is read when the panel appears, and again
 * after a clip was stored or removed or on a retry.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import { overlayBaseUrl } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty, Loading } from '../../../core/ui/Empty.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { editorApi } from '../../api/editorApi.ts';
import { walkElements } from '../../doc/walk.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { ClipDialog } from './ClipDialog.tsx';
import { ClipRow } from './ClipRow.tsx';
import { type CheckedClip, checkClipFile } from './checkClipFile.ts';
import { clipErrorText } from './clipErrors.ts';
import '../mediaTexts.ts';
import '../media.css';

/** Plays as it is, and shows what a clip can be. */
const starter = { path: '/clips/sponsor-reveal.webm', name: 'Sponsor reveal' };

/**
 * The state holds null besides these two while the first answer is awaited, and the loading bars
 * show then.
 */
type Saved = { readonly records: readonly ClipRecord[] } | { readonly error: string };

export interface ChosenClip {
  readonly file: File;
  readonly name: string;
  readonly checked: Extract<CheckedClip, { ok: true }>;
}

/** Short silent videos: one of them plays in the graphic. */
export function ClipsPanel() {
  const t = useTranslate();
  // The id of the first clip found in the graphic, or undefined. It turns choosing off and marks
  // the row of that clip as used.
  const clipId = useGraphic((draft) =>
    walkElements(draft)
      .map(({ element }) => (element.type === 'image' ? element.animation?.id : undefined))
      .find((id) => id !== undefined),
  );
  const [saved, setSaved] = useState<Saved | null>(null);
  const [chosen, setChosen] = useState<ChosenClip | null>(null);
  const [busy, setBusy] = useState(false);
  const [status, setStatus] = useState('');
  // Of two files that are checked at once, only the later counts; none after the panel has gone.
  const checking = useRef(0);

  // The old list stays in view until the answer comes, because nothing is cleared here.
  const reload = useCallback(async () => {
    const answer = await editorApi.listClips();
    setSaved(answer.ok ? answer : { error: answer.error });
  }, []);
  useEffect(() => {
    void reload();
    return () => {
      // Makes the turn of a running check outdated, so its result is dropped when it arrives.
      checking.current++;
    };
  }, [reload]);

  // Takes a function instead of a file, so that a download belongs to the check: the turn is taken
  // and busy is on before it starts. A string from it is an error code and skips checkClipFile.
  const check = async (read: () => Promise<File | string>) => {
    const turn = ++checking.current;
    setBusy(true);
    setStatus('');
    const file = await read();
    const checked: CheckedClip =
      typeof file === 'string' ? { ok: false, error: file } : await checkClipFile(file);
    // If a second check has begun, the counter is at 2 and this turn is 1. The first then leaves
    // without touching busy, which belongs to the second by now.
    if (turn !== checking.current) return;
    setBusy(false);
    if (!checked.ok) return setStatus(clipErrorText(checked.error, t));
    // A string was refused above already; this line tells TypeScript that only a File is left.
    if (typeof file === 'string') return;
    // "Goal.WEBM" becomes "Goal", cut to the same length that the name field of the dialog allows.
    const name = file.name.replace(/\.webm$/i, '').slice(0, limits.name);
    setChosen({ file, name, checked });
  };
  const isOff = busy || clipId !== undefined;
  const records = saved && 'records' in saved ? saved.records : [];
  return (
    <div className="md-clips">
      <p className="ui-section-hint">{t('control.builder.animGraphics.help')}</p>
      <p className="ui-section-hint">
        {t('control.builder.animGraphics.supportedDetail', {
          sec: limits.durationMs / 1000,
          width: limits.width,
          height: limits.height,
          fps: limits.fps,
          mb: limits.bytes / 1024 / 1024,
        })}
      </p>
      {clipId !== undefined && <p role="note">{t('control.builder.animGraphics.hasClipNote')}</p>}
      <div className="md-keys">
        <FileButton
          icon="movie"
          accept="video/webm,.webm"
          disabled={isOff}
          onPick={([file]) => void check(() => Promise.resolve(file))}
        >
          {t('control.builder.animGraphics.chooseAnimation')}
        </FileButton>
        <Button disabled={isOff} onClick={() => void check(() => fetchClip(starter.path, starter.name))}>
          {t('control.builder.animGraphics.tryStarter')}
        </Button>
      </div>
      <p role="status" className="ui-section-hint">
        {busy ? t('control.builder.animGraphics.preparing') : status}
      </p>
      {!saved && <Loading bars={[70, 50]} />}
      {saved && 'error' in saved && (
        <Empty
          isError
          fact={clipErrorText(saved.error, t)}
          action={
            <Button
              size="s"
              onClick={() => {
                // Brings the loading bars back, which reload doesn't do by itself.
                setSaved(null);
                void reload();
              }}
            >
              {t('control.studio.save.retry')}
            </Button>
          }
        >
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      {records.length > 0 && (
        <>
          <b>{t('control.builder.animGraphics.savedClipsSummary', { count: records.length })}</b>
          <ul className="md-list">
            {records.map((record) => (
              <ClipRow
                key={record.id}
                record={record}
                isUsed={record.id === clipId}
                isOff={isOff}
                busy={busy}
                onUse={() => void check(() => fetchClip(clipMediaPath(record.id), record.name))}
                onRemoved={() => void reload()}
              />
            ))}
          </ul>
        </>
      )}
      {chosen && (
        <ClipDialog
          clip={chosen}
          onClose={(added) => {
            // Takes the dialog away, so the next clip gets a new one whose state starts from its
            // own name and poster.
            setChosen(null);
            if (added) setStatus(t('control.builder.animGraphics.clipSaved'));
          }}
          onStored={() => void reload()}
        />
      )}
    </div>
  );
}

/** The code of an error when it can't be had. */
async function fetchClip(path: string, name: string): Promise<File | string> {
  // A request that fails altogether becomes null and gives "network"; an answer with any status
  // outside 200 to 299 gives "clip_missing".
  const response = await fetch(overlayBaseUrl() + path).catch(() => null);
  if (!response) return 'network';
  if (!response.ok) return 'clip_missing';
  // checkClipFile goes by the ending of the name, so it is put on here; check takes it off again
  // for the dialog.
  return new File([await response.blob()], `${name}.webm`, { type: 'video/webm' });
}
