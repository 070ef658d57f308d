/*
 * Builds the form for one advert draft. The draft belongs to the caller: a field sends a patch
 * through `change` and shows the new value when the draft comes back in the props, while saving
 * and cancelling are left to EntryEditor. The kind of the draft picks the media fields or the card
 * fields. Both work on the same `files` object, so one upload state drives the busy buttons, the
 * progress bar, the messages and the uploading flag. Card templates with a frame get their extra
 * fields from BumperFrameEditor, which patches the same draft.
 */
import { isImageUrl, type MediaItem } from '#common/domain/scene/media/item.ts';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { isUnsafeAddress, resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { isFrameTemplate } from '../../overlays/program/bumper/bumperFrameGeometry.ts';
import { EntryEditor } from '../stings/EntryEditor.tsx';
import { BumperFrameEditor } from './BumperFrameEditor.tsx';
import { HeavyVideoWarning } from './HeavyVideoWarning.tsx';
import { useAdvertFiles } from './useAdvertFiles.ts';

interface Props {
  /**
   * Not copied into state here, so a patch that the caller drops is not shown either.
   */
  draft: MediaItem;
  change: (patch: Patch<MediaItem>) => void;
  onSave: (advert: MediaItem) => void;
  onCancel: () => void;
}

/**
 * Seconds, as the hold field shows them. The draft keeps milliseconds: 2.5 in the field is stored
 * as 2500, and the largest entry, 3600, as 3600000.
 */
const MAX_HOLD_SEC = 3600;
/**
 * The order here is the order in the template list. Each value also ends a text key, so 'split' is
 * labelled by `control.bumpers.template.split`, and a new template needs its own text there.
 */
const templates = [
  ...(['logo', 'logo-tagline', 'sponsor-race-moment', 'sponsor-winner'] as const),
  ...(['split', 'squeeze', 'windows'] as const),
];

/** Beside "Winner" stands who won. */
const taglineWords: Readonly<Record<string, string | undefined>> = {
  'sponsor-winner': 'control.bumpers.editor.winner',
  'sponsor-race-moment': 'control.bumpers.editor.moment',
};

/** Changes a copy of the advert until it is saved. */
export function AdvertEditor({ draft, change, onSave, onCancel }: Props) {
  // Text keys are turned into words during render, which is why the constants of this module hold
  // keys and not labels.
  const t = useTranslate();
  // Called once here and handed down, because a media file, a logo and a clip all report through
  // the same progress and error. A second call in the field components would split that state from
  // the messages shown below them.
  const files = useAdvertFiles(draft.id);
  // A card counts as filled from the start. Media needs an address with more than blanks in it: '
  // ' is trimmed to '' and leaves the entry incomplete.
  const hasContent = draft.kind === 'card' || Boolean(draft.mediaUrl?.trim());
  // Only the 'split' template has a clip field. A bad `clipUrl` left over from it must not hold up
  // a card that was switched to 'logo', where there would be no field to correct it in.
  const clip = draft.template === 'split' ? draft.clipUrl : undefined;
  // Checks just the address that the current kind uses. A draft keeps its `mediaUrl` when it is
  // switched to a card, and that leftover doesn't count here.
  const isUnsafe = isUnsafeAddress(draft.kind === 'card' ? clip : draft.mediaUrl);
  // Media that isn't recognised as a picture is treated as video, and this decides which note
  // stands under the hold time.
  const isVideo = draft.kind === 'media' && !isImageUrl(draft.mediaUrl ?? '');
  return (
    <EntryEditor
      {...{ draft, change, onSave, onCancel }}
      namePlaceholder={t('control.bumpers.editor.namePlaceholder')}
      className="adv-editor"
      maxLength={120}
      isIncomplete={!hasContent || isUnsafe}
      isUploading={files.progress !== null}
    >
      <Line label={t('control.bumpers.editor.type')}>
        <Segments
          size="s"
          value={draft.kind}
          choices={[
            { value: 'card', label: t('control.bumpers.editor.typeCard') },
            { value: 'media', label: t('control.bumpers.editor.typeMedia') },
          ]}
          onChange={(kind) => change({ kind })}
        />
      </Line>
      {draft.kind === 'media' ? (
        <MediaFields draft={draft} change={change} files={files} />
      ) : (
        <CardFields draft={draft} change={change} files={files} />
      )}
      {files.progress !== null && <progress className="stg-progress" value={files.progress} />}
      {files.error && <Message>{files.error}</Message>}
      <HeavyVideoWarning warnings={files.warnings} freeBytes={files.freeBytes} />
      {files.notice && <p className="stg-note">{files.notice}</p>}
      <Line label={t('control.bumpers.editor.hold')}>
        <NumberField
          size="s"
          value={draft.holdMs / 1000}
          min={0}
          max={MAX_HOLD_SEC}
          step={0.5}
          decimals={1}
          unit="s"
          onCommit={(seconds) => change({ holdMs: Math.round(seconds * 1000) })}
        />
      </Line>
      <p className="stg-note">
        {t(isVideo ? 'control.bumpers.editor.holdPlayToEnd' : 'control.bumpers.editor.holdCard')}
      </p>
    </EntryEditor>
  );
}

interface FieldsProps {
  draft: MediaItem;
  change: (patch: Patch<MediaItem>) => void;
  files: ReturnType<typeof useAdvertFiles>;
}

/**
 * `value` goes into the draft and `key` names its label. `as const` keeps the values as exact
 * literals instead of plain strings.
 */
const fits = [
  { value: 'contain', key: 'control.bumpers.editor.fitContain' },
  { value: 'cover', key: 'control.bumpers.editor.fitCover' },
  { value: 'fill', key: 'control.bumpers.editor.fitFill' },
] as const;

/**
 * A picked file and a typed address both end up in `mediaUrl`, so the later one wins. Each also
 * replaces `durationMs`: an upload brings its own length, or undefined if that is null, and typing
 * clears it, since the old length belonged to the previous file.
 */
function MediaFields({ draft, change, files }: FieldsProps) {
  const t = useTranslate();
  const limit = t('control.upload.mediaLimit', { max: { bytes: uploadLimits.mediaBytes } });
  // The default lets the string checks below run without a guard when no address is set.
  const { mediaUrl = '' } = draft;
  return (
    <>
      <Line label={limit}>
        {isImageUrl(mediaUrl) && <img className="adv-logo" src={resolveMediaPath(mediaUrl)} alt="" />}
        <FileButton
          size="s"
          icon="upload"
          accept=".mkv,video/*,image/*"
          busy={files.progress !== null}
          onPick={([file]) =>
            files.take(file, (mediaUrl, durationMs) =>
              change({ mediaUrl, durationMs: durationMs ?? undefined }),
            )
          }
        >
          {t('control.bumpers.editor.mediaFile')}
        </FileButton>
      </Line>
      <Line label={t('control.bumpers.editor.mediaUrl')}>
        <TextField
          size="s"
          placeholder={t('control.bumpers.editor.mediaUrlPlaceholder')}
          // A small picture is part of the advert: its address is all of its bytes.
          value={mediaUrl.startsWith('data:') ? '' : mediaUrl}
          onChange={(text) => change({ mediaUrl: text.trim() || undefined, durationMs: undefined })}
          error={isUnsafeAddress(draft.mediaUrl) ? t('control.upload.addressUnsafe') : null}
        />
      </Line>
      <Line label={t('control.bumpers.editor.fit')}>
        <Segments
          size="s"
          value={draft.fit}
          choices={fits.map(({ value, key }) => ({ value, label: t(key) }))}
          onChange={(fit) => change({ fit })}
        />
      </Line>
      {!isImageUrl(mediaUrl) && (
        <Check checked={draft.loop === true} onChange={(loop) => change({ loop: loop || undefined })}>
          {t('control.bumpers.editor.loop')}
        </Check>
      )}
    </>
  );
}

/**
 * A logo comes from a file or from a partner of the scene. The tagline line is left out for 'logo'
 * and for frame templates. BumperFrameEditor is rendered for each template and decides itself
 * whether it has anything to show. A clip goes through the same `files.take` as media, but its
 * length is not kept.
 */
function CardFields({ draft, change, files }: FieldsProps) {
  const t = useTranslate();
  const { template, logo } = draft;
  // Partners without a logo have nothing to offer in this menu, and with none left the menu button
  // is gone too. The filter stands outside the selector, so the selector returns the stored list
  // and not a new array on each call.
  const partners = useSceneValue((config) => config.partners).filter((partner) => partner.logo);
  return (
    <>
      <Line label={t('control.bumpers.editor.template')}>
        <Select
          size="s"
          value={template}
          options={templates.map((value) => ({ value, label: t(`control.bumpers.template.${value}`) }))}
          onChange={(next) => change({ template: next })}
        />
      </Line>
      <Line label={t('control.bumpers.editor.logo')}>
        {logo && <img className="adv-logo" src={resolveMediaPath(logo)} alt="" />}
        <FileButton
          size="s"
          icon="upload"
          accept="image/*"
          busy={files.progress !== null}
          onPick={([file]) => files.takeLogo(file, (next) => change({ logo: next }))}
        >
          {t('control.bumpers.editor.mediaFile')}
        </FileButton>
        {partners.length > 0 && (
          <MenuButton
            size="s"
            label={t('control.bumpers.editor.partner')}
            items={partners.map(({ name, logo: own }) => ({
              label: name || t('control.bumpers.unnamed'),
              // The logo is replaced in any case, the name only if it is blank. With the name '  '
              // the patch holds both logo and name; with 'Spring sale' it holds the logo alone,
              // because spreading `false` adds no fields.
              onSelect: () => change({ logo: own, ...(!draft.name.trim() && { name }) }),
            }))}
          >
            {t('control.bumpers.editor.partner')}
          </MenuButton>
        )}
      </Line>
      {template !== 'logo' && !isFrameTemplate(template) && (
        <Line label={t(taglineWords[template] ?? 'control.bumpers.editor.tagline')}>
          <TextField
            size="s"
            maxLength={200}
            value={draft.tagline ?? ''}
            onChange={(text) => change({ tagline: text || undefined })}
          />
        </Line>
      )}
      <BumperFrameEditor
        advert={draft}
        onChange={change}
        isBusy={files.progress !== null}
        onClipFile={(file) => files.take(file, (clipUrl) => change({ clipUrl }))}
      />
    </>
  );
}
