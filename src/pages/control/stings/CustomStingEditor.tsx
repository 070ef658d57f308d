/*
 * Edits one sting video of the operator: its source, how it fits the frame, and its use around
 * replays. The draft belongs to the parent; every field, the upload and the length detection send
 * patches through `change`, and nothing is stored before `onSave`. An upload or a typed address
 * sets `mediaUrl`, and where no length comes with it, the video is measured in the background.
 * `EntryEditor` adds the name, the keys and the check whether saving is possible.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { stingLimits } from '#common/domain/stingMedia.ts';
import type { Patch } from '#common/lib/patched.ts';
import { classifyUploadVideo } from '../../core/server/classifyUploadVideo.ts';
import { isUnsafeAddress } from '../../core/server/serverAddress.ts';
import { uploadSting } from '../../core/server/uploads.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { keep, kept } from '../../core/ui/useKeptState.ts';
import { coverWindow } from '../../logic/stings/stingTimingPlan.ts';
import { HeavyVideoWarning } from '../media/HeavyVideoWarning.tsx';
import { EntryEditor } from './EntryEditor.tsx';
import { LeadField, OptionalNumber } from './MsField.tsx';
import { nothingYet, useUpload } from './useUpload.ts';
import { videoLengthMs } from './videoLengthMs.ts';

interface Props {
  draft: MediaItem;
  change: (patch: Patch<MediaItem>) => void;
  onSave: (sting: MediaItem) => void;
  onCancel: () => void;
}

const fits = ['contain', 'cover', 'fill'] as const;

export function CustomStingEditor({ draft, change, onSave, onCancel }: Props) {
  const t = useTranslate();
  // The upload's state goes by the draft's id, the same id under which `EntryEditor` forgets it
  // when the editor is saved or cancelled.
  const upload = useUpload(draft.id);
  // A measured length enters the draft by the same path as one typed by hand.
  const isDetecting = useLength(draft, (durationMs) => change({ durationMs }));
  const length = t('control.stings.editor.length');
  // Such an address stays in the field with an error, and it blocks saving just as a missing one
  // does.
  const isUnsafe = isUnsafeAddress(draft.mediaUrl);
  // Committing an address also clears `durationMs`, since the old length belongs to the old video;
  // that is what makes `useLength` measure again. Length, reveal lead and cover are shown only
  // while the sting is used into or out of a replay, but hiding them doesn't clear their values.
  return (
    <EntryEditor
      {...{ draft, change, onSave, onCancel }}
      isUploading={upload.progress !== null}
      namePlaceholder={t('control.stings.editor.namePlaceholder')}
      maxLength={120}
      isIncomplete={!draft.mediaUrl?.trim() || isUnsafe}
    >
      <Upload upload={upload} onUploaded={change} />
      <Line label={t('control.stings.editor.orUrl')}>
        <TextField
          size="s"
          placeholder={t('control.stings.editor.urlPlaceholder')}
          value={draft.mediaUrl ?? ''}
          onCommit={(text) => change({ mediaUrl: text.trim() || undefined, durationMs: undefined })}
          error={isUnsafe ? t('control.upload.addressUnsafe') : null}
        />
      </Line>
      <Line label={t('control.stings.editor.fit')} tip={t('control.stings.editor.fitTitle')}>
        <Segments
          size="s"
          value={draft.fit}
          choices={fits.map((fit) => ({ value: fit, label: t(fitKeys[fit]) }))}
          onChange={(fit) => change({ fit })}
        />
      </Line>
      <span title={t('control.stings.editor.replayInTitle')}>
        <Check checked={draft.replayIn ?? false} onChange={(replayIn) => change({ replayIn })}>
          {t('control.stings.editor.replayIn')}
        </Check>
      </span>
      <span title={t('control.stings.editor.replayOutTitle')}>
        <Check checked={draft.replayOut ?? false} onChange={(replayOut) => change({ replayOut })}>
          {t('control.stings.editor.replayOut')}
        </Check>
      </span>
      {(draft.replayIn || draft.replayOut) && (
        <>
          <LeadField
            label={isDetecting ? `${length} ${t('control.stings.editor.detecting')}` : length}
            title={t('control.stings.editor.lengthTitle')}
            value={draft.durationMs}
            placeholder=""
            onChange={(durationMs) => change({ durationMs })}
          />
          <LeadField
            label={t('control.stings.editor.revealLeadOverride')}
            title={t('control.stings.editor.revealLeadOverrideTitle')}
            value={draft.revealLeadMs}
            placeholder={t('control.stings.editor.defaultPlaceholder')}
            onChange={(revealLeadMs) => change({ revealLeadMs })}
          />
          <StingCoverFields sting={draft} onChange={change} />
        </>
      )}
    </EntryEditor>
  );
}

/**
 * Needs a text key for each member of `fits`, as the choices are built by looking them up here.
 */
const fitKeys = {
  contain: 'control.stings.editor.fitContain',
  cover: 'control.stings.editor.fitCover',
  fill: 'control.stings.editor.fitFill',
} as const;

/** Reads the length of a video that has none yet; true meanwhile. One that was cleared by hand stays so. */
function useLength({ id, mediaUrl: url, durationMs }: MediaItem, onLength: (ms: number) => void) {
  const [isDetecting, setDetecting] = useState(false);
  const isKnown = durationMs !== undefined;
  // Calls the newest `onLength`, though the measuring may have begun several renders earlier.
  const tell = useEffectEvent(onLength);
  useEffect(() => {
    // Kept under the sting's id, so that each sting remembers its own address.
    const name = `length.${id}`;
    // Marks this address as done once it has a length. If the operator then clears the field,
    // `isKnown` turns false and the effect runs again, but the kept address equals `url` and it
    // stops at the next line. Another address differs from the kept one and is measured.
    if (isKnown) keep(name, url);
    if (!url || kept(name, '') === url) return;
    // Set by the cleanup when sting or address changes, when a length arrives from elsewhere, or
    // on unmount. A late answer is then dropped and can't overwrite what was typed meanwhile.
    let isOld = false;
    setDetecting(true);
    void videoLengthMs(url).then((ms) => {
      if (isOld) return;
      setDetecting(false);
      // Null means that no length was found: the field stays empty, and as nothing was kept,
      // opening the editor again tries once more.
      if (ms !== null) tell(ms);
    });
    return () => {
      isOld = true;
      // Needed because the next run may return early, with the length known or no address, and
      // would leave the label saying that it is still detecting.
      setDetecting(false);
    };
  }, [id, url, isKnown]);
  return isDetecting;
}

interface UploadProps {
  upload: ReturnType<typeof useUpload>;
  onUploaded: (video: Patch<MediaItem>) => void;
}

/**
 * Sends a picked file to the server and hands its address and length to the draft. Progress and
 * outcome are held by the caller, which also blocks saving while `progress` is not null.
 */
function Upload({ upload, onUploaded }: UploadProps) {
  const t = useTranslate();
  const { progress, setProgress, outcome, setOutcome } = upload;
  async function take(file: File | undefined) {
    // The picker may answer without a file; the last outcome then stays on show.
    if (!file) return;
    // Clears the error and warnings of the file before.
    setOutcome(nothingYet);
    // Zero already counts as running, so the bar appears and saving is blocked before the first
    // bytes are reported.
    setProgress(0);
    // 30 of 120 bytes give 0.25; a total of 0 gives 0 instead of a division by zero.
    const answer = await uploadSting(file, t, ({ sent, total }) => setProgress(total > 0 ? sent / total : 0));
    // Comes before the answer is looked at, so a refused upload also frees the save key.
    setProgress(null);
    if (!answer.ok) return setOutcome({ ...nothingYet, error: answer.error });
    const { url, durationMs, diskFreeBytes: freeBytes } = answer;
    // Warnings don't stop the video: it goes into the draft below all the same.
    setOutcome({
      ...nothingYet,
      warnings: classifyUploadVideo({ bytes: file.size, durationMs, freeBytesAfter: freeBytes }),
      freeBytes,
    });
    // A length the server couldn't tell becomes undefined, which leaves it to `useLength`. A known
    // one is rounded to whole milliseconds: 4033.6 becomes 4034.
    onUploaded({ mediaUrl: url, durationMs: durationMs === null ? undefined : Math.round(durationMs) });
  }
  // The limit is kept in milliseconds but shown in seconds.
  const limit = t('control.stings.editor.limit', {
    size: { bytes: stingLimits.bytes },
    sec: stingLimits.maxDurationMs / 1000,
  });
  return (
    <>
      <Line label={limit}>
        <FileButton
          size="s"
          icon="upload"
          busy={progress !== null}
          accept="video/*,.mkv"
          onPick={([file]) => void take(file)}
        >
          {t('control.stings.editor.uploadVideo')}
        </FileButton>
      </Line>
      {progress !== null && <progress className="stg-progress" value={progress} />}
      {outcome.error && <Message>{outcome.error}</Message>}
      <HeavyVideoWarning warnings={outcome.warnings} freeBytes={outcome.freeBytes} />
    </>
  );
}

type ItemPatch = Patch<MediaItem>;
type Cover = Pick<MediaItem, 'coverStartMs' | 'coverEndMs'>;

function StingCoverFields({ sting, onChange }: { sting: Cover; onChange: (cover: ItemPatch) => void }) {
  const t = useTranslate();
  const { coverStartMs, coverEndMs } = sting;
  // One of the two is enough to offer the clear key and to have the pair checked by `coverWindow`;
  // with neither set there is no message.
  const isSet = coverStartMs !== undefined || coverEndMs !== undefined;
  const unit = t('control.stings.unit.ms');
  // Each field sends both values, its own new one and the other as it stands, so that a patch
  // always describes the whole window.
  return (
    <>
      <Line label={t('control.stings.cover.title')} tip={t('control.stings.cover.hint')}>
        {isSet && (
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={t('control.stings.cover.clear')}
            onClick={() => onChange({ coverStartMs: undefined, coverEndMs: undefined })}
          />
        )}
        <OptionalNumber
          label={t('control.stings.cover.start')}
          placeholder={t('control.stings.cover.start')}
          unit={unit}
          value={coverStartMs}
          onChange={(next) => onChange({ coverStartMs: next, coverEndMs })}
        />
        <OptionalNumber
          label={t('control.stings.cover.end')}
          placeholder={t('control.stings.cover.end')}
          unit={unit}
          value={coverEndMs}
          onChange={(next) => onChange({ coverStartMs, coverEndMs: next })}
        />
      </Line>
      {isSet && !coverWindow(sting) && <Message>{t('control.stings.cover.invalid')}</Message>}
    </>
  );
}
