/*
 * Edits the draft of one takeover preset, which the caller owns. Each field reads its value from
 * the draft and sends a patch through change; nothing is kept here, so a field moves only when the
 * caller passes a new draft. Saving and cancelling are handed on to EntryEditor. An optional value
 * that is emptied goes out as undefined, which the fields read as not set. The choices for the
 * large label and the event line are not stored as such but worked out from which draft fields are
 * set.
 */
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { TAKEOVER_STYLES } from '#common/domain/stings.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { EntryEditor } from './EntryEditor.tsx';
import { styleName } from './styleName.ts';

/**
 * The draft is not changed in place: change takes the fields that differ, and onSave takes a whole
 * preset.
 */
interface Props {
  draft: TakeoverPreset;
  change: (patch: Patch<TakeoverPreset>) => void;
  onSave: (preset: TakeoverPreset) => void;
  onCancel: () => void;
}

interface PartProps {
  draft: TakeoverPreset;
  change: (patch: Patch<TakeoverPreset>) => void;
}

/**
 * In milliseconds, like the field that uses it. It is separate from the limit of the same name in
 * the dock panel, which is 5000.
 */
const MAX_HOLD_MS = 4000;

/**
 * The wall settings appear for the kinetic style alone, and choosing another style patches only
 * style, so they stay in the draft. A hold of 0 stands for no hold of its own: an unset value is
 * shown as 0, and committing 0 stores undefined.
 */
export function TakeoverPresetEditor({ draft, change, onSave, onCancel }: Props) {
  const t = useTranslate();
  // These three decide on the note at the end. It appears only for a preset that has no sponsors
  // list but still has a logo in sponsorLogo and a sponsor other than 'none'. Even an empty list
  // hides it, since an array is truthy.
  const { sponsors, sponsor, sponsorLogo } = draft;
  return (
    <EntryEditor
      {...{ draft, change, onSave, onCancel }}
      namePlaceholder={t('control.stings.editor.namePlaceholder')}
      maxLength={80}
    >
      <Line label={t('control.stings.editor.style')}>
        <Select
          size="s"
          value={draft.style}
          options={Object.keys(TAKEOVER_STYLES).map((style) => ({
            value: style,
            label: styleName(style, t),
          }))}
          onChange={(style) => change({ style })}
        />
      </Line>
      <Colours draft={draft} change={change} />
      {draft.style === 'kinetic' && <Wall draft={draft} change={change} />}
      <LargeLabel draft={draft} change={change} />
      <Line label={t('control.stings.editor.hold')} tip={t('control.stings.editor.holdTitle')}>
        <NumberField
          size="s"
          value={draft.holdMs ?? 0}
          min={0}
          max={MAX_HOLD_MS}
          step={100}
          unit={t('control.stings.unit.ms')}
          onCommit={(holdMs) => change({ holdMs: holdMs || undefined })}
        />
      </Line>
      <EventLine draft={draft} change={change} />
      {!sponsors && sponsor !== 'none' && sponsorLogo && (
        <p className="stg-note">{t('control.stings.editor.placementsLegacy')}</p>
      )}
    </EntryEditor>
  );
}

/**
 * Both colours are optional. Emptying a field and pressing the button beside it do the same thing,
 * setting the colour to undefined, and the button is disabled while there is nothing to clear. The
 * placeholders are only shown, not stored.
 */
function Colours({ draft, change }: PartProps) {
  const t = useTranslate();
  return (
    <>
      <Line label={t('control.stings.editor.accent')} tip={t('control.stings.editor.accentTitle')}>
        <ColourField
          value={draft.accent ?? ''}
          placeholder="#b06bff"
          onCommit={(colour) => change({ accent: colour || undefined })}
        />
        <Button size="s" kind="quiet" disabled={!draft.accent} onClick={() => change({ accent: undefined })}>
          {t('control.stings.editor.useTheme')}
        </Button>
      </Line>
      <Line label={t('control.stings.editor.ink')} tip={t('control.stings.editor.inkTitle')}>
        <ColourField
          value={draft.ink ?? ''}
          placeholder="#ffffff"
          onCommit={(colour) => change({ ink: colour || undefined })}
        />
        <Button size="s" kind="quiet" disabled={!draft.ink} onClick={() => change({ ink: undefined })}>
          {t('control.stings.editor.useDefault')}
        </Button>
      </Line>
    </>
  );
}

/** The words that fill the picture in one of the styles. */
function Wall({ draft, change }: PartProps) {
  // The source has its own field in the draft, so the text box stays open when its text is
  // emptied. Switching the source patches wallSource alone, which means a custom text is still
  // there on the way back.
  const t = useTranslate();
  // A draft without a source shows as 'live', but nothing is written until a choice is made.
  const source = draft.wallSource ?? 'live';
  return (
    <>
      <Line label={t('control.stings.editor.wall')} tip={t('control.stings.editor.wallTitle')}>
        <Segments
          size="s"
          value={source}
          choices={[
            { value: 'live', label: t('control.stings.editor.wallLive') },
            { value: 'custom', label: t('control.stings.editor.wallCustom') },
            { value: 'generic', label: t('control.stings.editor.wallGeneric') },
          ]}
          onChange={(wallSource) => change({ wallSource })}
        />
      </Line>
      {source === 'custom' && (
        <span title={t('control.stings.editor.wallTextTitle')}>
          <TextArea
            label={t('control.stings.editor.wallText')}
            rows={4}
            maxLength={2000}
            value={draft.wallText ?? ''}
            onChange={(text) => change({ wallText: text || undefined })}
          />
        </span>
      )}
    </>
  );
}

function LargeLabel({ draft, change }: PartProps) {
  const t = useTranslate();
  // hideLabel wins over any label. After that only undefined means the default, so an empty string
  // still counts as custom. The text field therefore passes '' on as it is: turned into undefined,
  // it would switch the mode to default and the field would vanish while the user is clearing it.
  const mode = draft.hideLabel ? 'none' : draft.label === undefined ? 'default' : 'custom';
  return (
    <>
      <Line label={t('control.stings.editor.heroMode')} tip={t('control.stings.editor.heroModeTitle')}>
        <Segments
          size="s"
          value={mode}
          choices={[
            { value: 'default', label: t('control.stings.editor.heroDefault') },
            { value: 'custom', label: t('control.stings.editor.heroCustom') },
            { value: 'none', label: t('control.stings.editor.heroNone') },
          ]}
          onChange={(next) => {
            // Hiding leaves the label in the draft. With the label 'GO', going to none and then to
            // custom brings 'GO' back, whereas going to default drops it.
            if (next === 'none') change({ hideLabel: true });
            else change({ hideLabel: undefined, label: next === 'custom' ? (draft.label ?? '') : undefined });
          }}
        />
      </Line>
      {mode === 'custom' && (
        <Line label={t('control.stings.editor.label')} tip={t('control.stings.editor.labelTitle')}>
          <TextField
            size="s"
            placeholder={t('control.stings.editor.labelPlaceholder')}
            maxLength={24}
            value={draft.label ?? ''}
            onChange={(label) => change({ label })}
          />
        </Line>
      )}
    </>
  );
}

/** The small line below the large word. */
function EventLine({ draft, change }: PartProps) {
  const t = useTranslate();
  // A set eventLabel, even an empty one, wins over eventFromSession. The choice below writes both
  // fields at once so that they can't both be set: session gives undefined and true, custom gives
  // a text and undefined, none gives undefined twice. Leaving custom drops the text, unlike the
  // large label, which survives being hidden.
  const mode = draft.eventLabel !== undefined ? 'custom' : draft.eventFromSession ? 'session' : 'none';
  return (
    <>
      <Line label={t('control.stings.editor.event')} tip={t('control.stings.editor.eventTitle')}>
        <Segments
          size="s"
          value={mode}
          choices={[
            { value: 'none', label: t('control.stings.editor.eventNone') },
            { value: 'session', label: t('control.stings.editor.eventSession') },
            { value: 'custom', label: t('control.stings.editor.eventCustom') },
          ]}
          onChange={(next) =>
            change({
              eventLabel: next === 'custom' ? (draft.eventLabel ?? '') : undefined,
              eventFromSession: next === 'session' || undefined,
            })
          }
        />
      </Line>
      {mode === 'custom' && (
        <Line label={t('control.stings.editor.eventLabel')}>
          <TextField
            size="s"
            placeholder={t('control.stings.editor.eventPlaceholder')}
            maxLength={80}
            value={draft.eventLabel ?? ''}
            onChange={(eventLabel) => change({ eventLabel })}
          />
        </Line>
      )}
    </>
  );
}
