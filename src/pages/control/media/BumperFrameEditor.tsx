// How an advert stands around the race, or beside a clip.
import equal from 'fast-deep-equal';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { clampFrameWindow, type FrameWindow } from '#common/domain/scene/media/windows.ts';
import type { Patch } from '#common/lib/patched.ts';
import { hasCrewCam } from '../../core/cameras/crewCams.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { isUnsafeAddress } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { DriverSelect } from '../../forms/kit/DriverSelect.tsx';
import {
  applyFramePreset,
  bumperWindows,
  maxFrameWindows,
  templatePresets,
} from '../../overlays/program/bumper/bumperFrameGeometry.ts';

/**
 * The upload of a clip is run by the parent. `onClipFile` only hands the file over, `isBusy`
 * reports the progress back, and the result arrives as a new `clipUrl` in `advert`.
 */
interface Props {
  advert: MediaItem;
  onChange: (patch: Patch<MediaItem>) => void;
  isBusy: boolean;
  onClipFile: (file: File) => void;
}

/** Shows nothing for templates that cover the whole picture. */
export function BumperFrameEditor({ advert, onChange, isBusy, onClipFile }: Props) {
  const t = useTranslate();
  const { template } = advert;
  // The field name serves as text key, as the value to read and as the key of the patch. Cleared
  // text is stored as undefined, not as ''. This is called as a plain function on purpose: a
  // component defined inside another is a new type at each render, so React would remount the
  // input and typing would lose its focus.
  const textField = (field: 'url' | 'clipUrl' | 'slogan', placeholder?: string) => (
    <Line label={t(`control.bumpers.frame.${field}`)}>
      <TextField
        size="s"
        placeholder={placeholder}
        value={advert[field] ?? ''}
        onChange={(text) => onChange({ [field]: text || undefined })}
        error={
          field === 'clipUrl' && isUnsafeAddress(advert.clipUrl) ? t('control.upload.addressUnsafe') : null
        }
      />
    </Line>
  );
  // The file button and the `clipUrl` field are two ways to fill the same value. This branch
  // returns early because 'split' has no windows to edit here.
  if (template === 'split') {
    return (
      <>
        {textField('url', t('control.bumpers.frame.urlPlaceholder'))}
        <Line label={t('control.bumpers.frame.clipFile')}>
          <FileButton
            size="s"
            icon="upload"
            accept=".mkv,video/*,image/*"
            busy={isBusy}
            onPick={([file]) => onClipFile(file)}
          >
            {t('control.bumpers.editor.mediaFile')}
          </FileButton>
        </Line>
        {textField('clipUrl', t('control.bumpers.editor.mediaUrlPlaceholder'))}
      </>
    );
  }
  // Leaves 'squeeze' and 'windows' as the possible templates from here on. FrameWindowsEditor
  // needs exactly these two, as it looks up presets and the window limit by template.
  if (template !== 'squeeze' && template !== 'windows') return null;
  return (
    <>
      <p className="stg-note">{t('control.bumpers.frame.hint')}</p>
      {template === 'squeeze' && textField('slogan')}
      {template === 'squeeze' && (
        <FramePhotoPicker photo={advert.photo} onChange={(photo) => onChange({ photo })} />
      )}
      <FrameWindowsEditor
        template={template}
        windows={bumperWindows(advert)}
        onChange={(windows) => onChange({ windows })}
      />
    </>
  );
}

/**
 * The field may be absent from an advert. The picker works with a full object, so the empty case
 * is taken out of the type.
 */
type Photo = NonNullable<MediaItem['photo']>;
/**
 * Each value is stored as the photo's source and also ends a text key, as in
 * `control.bumpers.frame.photo.focus`.
 */
const photoSources = ['none', 'focus', 'custId'] as const;

/**
 * The default stands in for an advert without a photo, so the first choice already writes a
 * complete object: picking 'focus' gives `{ source: 'focus', custId: null }`. A change of source
 * spreads the old photo and thereby keeps `custId`, so the chosen driver is still there after
 * switching to 'none' and back.
 */
function FramePhotoPicker({
  photo = { source: 'none', custId: null },
  onChange,
}: {
  /**
   * Undefined has to be passed openly, as the property itself is not optional. The default above
   * then takes over.
   */
  photo: Photo | undefined;
  onChange: (photo: Photo) => void;
}) {
  const t = useTranslate();
  return (
    <>
      <Line label={t('control.bumpers.frame.photo')} tip={t('control.bumpers.frame.photoHint')}>
        <Select
          size="s"
          value={photo.source}
          options={photoSources.map((value) => ({ value, label: t(`control.bumpers.frame.photo.${value}`) }))}
          onChange={(source) => onChange({ ...photo, source })}
        />
      </Line>
      {photo.source === 'custId' && (
        <DriverLine custId={photo.custId} onChange={(custId) => onChange({ ...photo, custId })} />
      )}
    </>
  );
}

/**
 * Shared by the photo picker and the windows with a driver camera. Null means that no driver is
 * chosen.
 */
function DriverLine({
  custId,
  onChange,
}: {
  custId: number | null;
  onChange: (custId: number | null) => void;
}) {
  const t = useTranslate();
  return (
    <Line label={t('control.bumpers.frame.driver')}>
      <DriverSelect noneLabel={t('control.bumpers.frame.driverNone')} value={custId} onChange={onChange} />
    </Line>
  );
}

/** Px that a new window is moved from the last one. */
const STEP = 64;

/**
 * `onChange` takes the whole new list, never a patch for one window, so each caller has to carry
 * the untouched windows along.
 */
interface WindowsProps {
  template: 'squeeze' | 'windows';
  windows: readonly FrameWindow[];
  onChange: (windows: readonly FrameWindow[]) => void;
}

/**
 * Holds no state: each edit builds a new list from `windows` and sends it up. With 'squeeze' only
 * the presets and the sides can be changed. With 'windows' each window also has a source, and
 * windows can be added and removed, down to one.
 */
function FrameWindowsEditor({ template, windows, onChange }: WindowsProps) {
  const t = useTranslate();
  // Passed on to the presets as their limit, and the add button disappears once the list is this
  // long.
  const most = maxFrameWindows(template);
  const isFree = template === 'windows';
  const add = () => {
    // A new window takes the size of the last one and stands 64 px further right and down, so the
    // two don't cover each other exactly: after x 100, y 200 comes x 164, y 264. For an empty list
    // the start is -64, which the step below turns into 0, 0 at 640 by 360.
    const { x, y, w, h } = windows.at(-1) ?? { x: -STEP, y: -STEP, w: 640, h: 360 };
    // Starts without a camera, so both ids are null until a source that needs one is picked.
    const next = {
      x: x + STEP,
      y: y + STEP,
      w,
      h,
      source: 'transparent',
      custId: null,
      crewId: null,
    } as const;
    // Clamped after the shift, since each added window moves on by another step.
    onChange([...windows, clampFrameWindow(next)]);
  };
  // Windows have no id and are known by their place in the list, which is also their key. A patch
  // is merged into its window before the clamp, so `clampFrameWindow` sees all four sides and not
  // only the changed one.
  return (
    <>
      <Line label={t('control.bumpers.frame.windows')}>
        {templatePresets[template].map((preset) => (
          <Button key={preset} size="s" onClick={() => onChange(applyFramePreset(preset, windows, most))}>
            {t(`control.bumpers.frame.preset.${preset}`)}
          </Button>
        ))}
      </Line>
      {windows.map((window, index) => (
        <WindowFields
          key={index}
          place={index + 1}
          window={window}
          hasSource={isFree}
          onChange={(patch) =>
            onChange(windows.map((one, i) => (i === index ? clampFrameWindow({ ...one, ...patch }) : one)))
          }
          onRemove={
            isFree && windows.length > 1 ? () => onChange(windows.filter((_, i) => i !== index)) : null
          }
        />
      ))}
      {isFree && windows.length < most && (
        <div>
          <Button size="s" icon="plus" onClick={add}>
            {t('control.bumpers.frame.addWindow')}
          </Button>
        </div>
      )}
    </>
  );
}

/**
 * `place` counts from 1 and is only for the label. A null `onRemove` takes the button away, which
 * keeps the last window from being deleted.
 */
interface WindowProps {
  place: number;
  window: FrameWindow;
  hasSource: boolean;
  onChange: (patch: Partial<FrameWindow>) => void;
  onRemove: (() => void) | null;
}

/**
 * Each letter is the field to patch, the end of its text key and, in capitals, the mark in the
 * input: 'w' patches `w` and shows 'W'.
 */
const sides = ['x', 'y', 'w', 'h'] as const;
const windowSources = ['transparent', 'driverCam', 'crewCam'] as const;

/**
 * Choosing a source patches `source` alone. The ids of driver and crew member are separate fields,
 * and each one's picker shows only while its source is chosen.
 */
function WindowFields({ place, window, hasSource, onChange, onRemove }: WindowProps) {
  const t = useTranslate();
  const { x, y, w, h, source } = window;
  // Made once for both display and copying, so the copied text is exactly the one on screen.
  const position = t('control.bumpers.frame.obs', { x, y, w, h });
  return (
    <fieldset className="adv-window">
      <Line label={t('control.bumpers.frame.window', { n: place })}>
        {sides.map((side) => (
          <NumberField
            key={side}
            plain
            size="s"
            className="adv-side"
            mark={side.toUpperCase()}
            label={t(`control.bumpers.frame.${side}`)}
            value={window[side]}
            onCommit={(value) => onChange({ [side]: value })}
          />
        ))}
        {onRemove && (
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={t('control.bumpers.frame.removeWindow')}
            onClick={onRemove}
          />
        )}
      </Line>
      {hasSource && (
        <Line label={t('control.bumpers.frame.source')}>
          <Select
            size="s"
            value={source}
            options={windowSources.map((value) => ({
              value,
              label: t(`control.bumpers.frame.source.${value}`),
            }))}
            onChange={(next) => onChange({ source: next })}
          />
        </Line>
      )}
      {hasSource && source === 'driverCam' && (
        <DriverLine custId={window.custId} onChange={(custId) => onChange({ custId })} />
      )}
      {hasSource && source === 'crewCam' && (
        <CrewSelect crewId={window.crewId} onChange={(crewId) => onChange({ crewId })} />
      )}
      <div className="ui-line stg-note" title={t('control.bumpers.frame.obsHint')}>
        <span>{position}</span>
        <CopyButton
          size="s"
          text={position}
          words={[t('control.bumpers.frame.copy'), t('control.bumpers.frame.copied')]}
        />
      </div>
    </fieldset>
  );
}

/**
 * The select works with strings, so '' stands for no crew member on screen and is turned back into
 * null on the way out.
 */
function CrewSelect({ crewId, onChange }: { crewId: string | null; onChange: (id: string | null) => void }) {
  const t = useTranslate();
  // The selector builds a new array on each call, so the results are compared by content with
  // `equal`; by reference they would always differ. Members without an id can't be stored as a
  // choice and are dropped. The label falls back from name to role to id: a name of '  ' with the
  // role 'Host' shows 'Host'.
  const crew = useSceneValue(
    ({ broadcastTeam }) =>
      broadcastTeam.members
        .filter(hasCrewCam)
        .flatMap(({ id, name, role }) =>
          id ? [{ value: id, label: name.trim() || role.trim() || id }] : [],
        ),
    equal,
  );
  // True if the stored member has left the list or no longer passes `hasCrewCam`. Its bare id is
  // then added as an option, so the select can still show the stored choice: with '7' stored and
  // '3' and '5' in the crew, the options are none, '3', '5' and '7'.
  const isAway = crewId !== null && !crew.some(({ value }) => value === crewId);
  return (
    <>
      <Line label={t('control.bumpers.frame.crew')}>
        <Select
          size="s"
          value={crewId ?? ''}
          options={[
            { value: '', label: t('control.bumpers.frame.crewNone') },
            ...crew,
            ...(isAway ? [{ value: crewId, label: crewId }] : []),
          ]}
          onChange={(id) => onChange(id || null)}
        />
      </Line>
      {crew.length === 0 && <p className="stg-note">{t('control.bumpers.frame.crewEmpty')}</p>}
    </>
  );
}
