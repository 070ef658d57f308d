/*
 * Renders the settings of one takeover preset: accent colour, words, logo, caption, sponsors and
 * sounds. The controls hold no copy of the preset; each sends a small patch through change, which
 * writes the scene store, and the new values come back as the preset prop. The one piece of local
 * state remembers that custom words were chosen before any were typed. Defaults are passed on as
 * undefined rather than as values, so the reads here supply the fallback.
 */
import { useState } from 'react';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { stingForMoment } from '#common/domain/stingChoice.ts';
import { STING_KINDS, takeoverStingId } from '#common/domain/stings.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useLookEditor } from '../../look/lookEditor.ts';
import { KitColourField } from '../../style/KitColourField.tsx';
import { LogoLine } from './LogoLine.tsx';
import { SoundLines } from './SoundLines.tsx';
import { SponsorLines } from './SponsorLines.tsx';

const MAX_WORDS = 24;
const MAX_CAPTION = 80;
const wordChoices = ['default', 'custom', 'none'] as const;
const captions = ['event', 'incident', 'custom', 'none'] as const;

interface Props {
  preset: TakeoverPreset;
}

/** How a full-screen sting looks and sounds, at every moment that plays it. */
export function TakeoverTools({ preset }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const store = useSceneStore();
  // Counts the moments whose chosen sting is this preset. With two such moments the count is 2 and
  // the hint about the shared look shows; with one or none it stays away.
  const isShared = useSceneValue(
    (config) =>
      STING_KINDS.filter((kind) => stingForMoment(config, kind) === takeoverStingId(preset.id)).length > 1,
  );
  // Reads the list from the store at the time of the call, not from the last render, so that an
  // earlier change to another preset isn't written over. The patch carries the whole list; presets
  // with another id pass through as they are.
  const change = (patch: Patch<TakeoverPreset>) => {
    const { takeoverPresets } = store.read().stings;
    store.change({
      stings: {
        takeoverPresets: takeoverPresets.map((one) => (one.id === preset.id ? patched(one, patch) : one)),
      },
    });
  };
  // An empty field means the accent of the theme, so '' becomes undefined. Committing and
  // rehearsing a colour share this path, and so preview the same change that is later made.
  const setAccent = (colour: string) => change({ accent: colour || undefined });
  // Until a word is typed there is nothing to store.
  const [isOwn, setOwn] = useState(preset.label !== undefined);
  // The order matters: hideLabel wins over a stored label. A preset with the label "GO" and
  // hideLabel set reads as "none"; without hideLabel the same preset reads as "custom".
  const words = preset.hideLabel ? 'none' : isOwn || preset.label !== undefined ? 'custom' : 'default';
  const { caption = 'event', captionText = '' } = preset;
  const accent = t('control.studio.stings.accent');
  return (
    <>
      {isShared && <p className="ui-section-hint">{t('control.studio.stings.sharedLook')}</p>}
      <Line
        size="s"
        label={accent}
        mark={preset.accent && <ResetKey label={accent} onReset={() => change({ accent: undefined })} />}
      >
        <KitColourField
          value={preset.accent ?? ''}
          placeholder={t('control.studio.stings.themeAccent')}
          onCommit={setAccent}
          onTry={(colour) => editor.rehearse(colour === null ? null : () => setAccent(colour))}
        />
      </Line>
      <Line size="s" label={t('control.studio.stings.words')}>
        <Select
          value={words}
          options={wordChoices.map((value) => ({ value, label: t(`control.studio.stings.words.${value}`) }))}
          onChange={(next) => {
            // Opens the text field even though the patch below stores no label yet. Without it the
            // choice would fall back to "default" at once.
            setOwn(next === 'custom');
            if (next === 'none') change({ hideLabel: true });
            else change({ hideLabel: undefined, ...(next === 'default' && { label: undefined }) });
          }}
        />
      </Line>
      {words === 'custom' && (
        <Line size="s" label="">
          <TextField
            label={t('control.studio.stings.words.custom')}
            value={preset.label ?? ''}
            maxLength={MAX_WORDS}
            onCommit={(label) => change({ label: label.trim() || undefined })}
          />
        </Line>
      )}
      <LogoLine
        value={preset.logo ?? 'auto'}
        onChange={(logo) => change({ logo: logo === 'auto' ? undefined : logo })}
      />
      <Line size="s" label={t('control.studio.stings.caption')}>
        <Select
          value={caption}
          options={captions.map((value) => ({ value, label: t(`control.studio.stings.caption.${value}`) }))}
          onChange={(next) =>
            change({
              caption: next === 'event' ? undefined : next,
              captionText: next === 'custom' ? captionText : undefined,
            })
          }
        />
      </Line>
      {caption === 'custom' && (
        <Line size="s" label="">
          <TextField
            label={t('control.studio.stings.caption.custom')}
            value={captionText}
            maxLength={MAX_CAPTION}
            onCommit={(text) => change({ captionText: text })}
          />
        </Line>
      )}
      <SponsorLines sponsors={preset.sponsors ?? []} onChange={(sponsors) => change({ sponsors })} />
      <SoundLines sound={preset.sound} onChange={(sound) => change({ sound })} />
    </>
  );
}
