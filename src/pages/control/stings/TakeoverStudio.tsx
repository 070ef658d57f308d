/*
 * Manages the takeover presets stored in the scene's stings: listing, editing, deleting,
 * rehearsing and choosing one for each way. An edit lives in a draft from useEditedEntry and
 * reaches the scene only on save, while partner placements are written to the stored preset at
 * once. Both paths end in store, which replaces or appends by id. The preset shown is shared by
 * the list, the placements and the rehearsal, whereas the two choices at the end look at the scene
 * config alone. Deleting also clears the choices that point at the preset.
 */
import { useState } from 'react';
import { read } from '#common/domain/scene/section.ts';
import { type TakeoverPreset, takeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { designStingId, isTakeoverStyle, type StingId, takeoverStingId } from '#common/domain/stings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select, type SelectOption } from '../../core/ui/Select.tsx';
import { useEditedEntry } from '../../core/windows/useEditedEntry.ts';
import { newStingId } from './newStingId.ts';
import { partnerPieces } from './partnerPieces.ts';
import { styleName } from './styleName.ts';
import { TakeoverPresetEditor } from './TakeoverPresetEditor.tsx';
import { useFireSting } from './useFireSting.ts';

/** Full-screen stings in designed styles: make one, put partners on it, try it out, and choose which ones play. */
export function TakeoverStudio() {
  const t = useTranslate();
  const { setStings } = useSceneControls().setters;
  const { takeoverPresets: presets, replayTakeover, liveTakeover } = useSceneValue((config) => config.stings);
  const [selectedId, select] = useState<string | null>(null);
  // Calling edit with a preset opens the editor on it, and edit(null) closes it. The editor is
  // keyed by the draft's id, so React mounts a fresh one when another preset is opened.
  const [edited, edit, change] = useEditedEntry('stings.takeover', presets);
  const find = (id: string | null) => presets.find((preset) => preset.id === id);
  // Falls back step by step: the preset picked here, then the one chosen for replays, then the
  // first. A picked id that no longer exists just falls through, and an empty list leaves this
  // undefined, which the parts below have to handle.
  const shown = find(selectedId) ?? find(replayTakeover) ?? presets[0];

  // Replaces the preset with the same id in its place, or appends it if there is none. With a and
  // b stored, saving b gives a and the new b, and saving c gives a, b, c. The result of setStings
  // is returned so that a caller can tell whether the patch went out.
  const store = (preset: TakeoverPreset) => {
    const stored = presets.map((one) => (one.id === preset.id ? preset : one));
    const isSent = setStings({ takeoverPresets: find(preset.id) ? stored : [...presets, preset] });
    if (isSent) select(preset.id);
    return isSent;
  };
  // The stored sponsors win over those in the draft, which may date from before a placement was
  // made; otherwise saving would undo that placement. A preset not stored yet keeps its own. The
  // editor closes only if the patch was sent, so the draft isn't lost when it wasn't.
  const save = (preset: TakeoverPreset) => {
    // Partners are placed beside the editor, also while it is open.
    const { sponsors } = find(preset.id) ?? preset;
    if (store({ ...preset, ...(sponsors && { sponsors }) })) edit(null);
  };
  // The list and the choices that name the preset change in one patch, so neither way is left
  // pointing at a preset that is gone. A choice of something else isn't touched.
  const remove = ({ id }: TakeoverPreset) => {
    setStings({
      takeoverPresets: presets.filter((preset) => preset.id !== id),
      ...(replayTakeover === id && { replayTakeover: null }),
      ...(liveTakeover === id && { liveTakeover: null }),
    });
    select(null);
    // Only the draft of the deleted preset is closed; an edit of another one stays open.
    if (edited?.id === id) edit(null);
  };
  return (
    <PanelBlock
      id="stings.studio"
      title={t('control.stings.takeoverSection')}
      summary={t('control.stings.studio.optional')}
    >
      <p className="stg-note">{t('control.stings.studio.defaultOffNote')}</p>
      <h4 className="ui-caption">{t('control.stings.studio.step1')}</h4>
      <PresetRow presets={presets} shown={shown} onSelect={select} onEdit={edit} onRemove={remove} />
      <div>
        <Button
          size="s"
          icon="plus"
          onClick={() => edit(read(takeoverPreset, { id: newStingId(), style: 'timecode' }))}
        >
          {t('control.stings.addPreset')}
        </Button>
      </div>
      {edited && (
        <TakeoverPresetEditor
          key={edited.id}
          draft={edited}
          change={change}
          onSave={save}
          onCancel={() => edit(null)}
        />
      )}
      <Partners shown={shown} onChange={store} />
      <h4 className="ui-caption">{t('control.stings.studio.step3')}</h4>
      <Rehearsal shown={shown} />
      <TakeoverChoice way="replay" />
      <TakeoverChoice way="live" />
    </PanelBlock>
  );
}

interface PresetRowProps {
  presets: readonly TakeoverPreset[];
  shown: TakeoverPreset | undefined;
  onSelect: (id: string) => void;
  onEdit: (preset: TakeoverPreset) => void;
  onRemove: (preset: TakeoverPreset) => void;
}

function PresetRow({ presets, shown, onSelect, onEdit, onRemove }: PresetRowProps) {
  const t = useTranslate();
  // The preset waiting for confirmation is kept apart from the one shown, so the dialog's text and
  // the deletion stay with the same preset even if the selection changes meanwhile.
  const [doomed, doom] = useState<TakeoverPreset | null>(null);
  // Tells whether the preset about to go is chosen for either way, which selects the stronger
  // question in the dialog.
  const isArmed = useSceneValue(({ stings }) =>
    [stings.replayTakeover, stings.liveTakeover].includes(doomed?.id ?? ''),
  );
  // This return must stay below the hooks, because React needs the same hooks to run on each
  // render, with or without a preset.
  if (!shown) return <p className="stg-note">{t('control.stings.studio.noPreset')}</p>;
  // Joins name, style and number of placements, leaving the last out when there are none. A preset
  // called Intro with two placements reads as Intro, its style name and the count text for n = 2.
  const labelOf = ({ name, style, sponsors = [] }: TakeoverPreset) =>
    [
      name || t('control.stings.unnamed'),
      styleName(style, t),
      ...(sponsors.length > 0 ? [t('control.stings.studio.partnerCount', { n: sponsors.length })] : []),
    ].join('  -  ');
  const name = doomed?.name || t('control.stings.unnamed');
  return (
    <div className="ui-line">
      <Select
        size="s"
        className="stg-wide"
        label={t('control.stings.takeoverPresets')}
        value={shown.id}
        options={presets.map((preset) => ({ value: preset.id, label: labelOf(preset) }))}
        onChange={onSelect}
      />
      <span className="stg-set">
        <Button
          size="s"
          kind="quiet"
          icon="pencil"
          label={t('control.stings.edit')}
          onClick={() => onEdit(shown)}
        />
        <Button
          size="s"
          kind="quiet"
          icon="x"
          label={t('control.stings.deletePreset')}
          onClick={() => doom(shown)}
        />
      </span>
      {doomed && (
        <ConfirmDialog
          title={t(
            isArmed ? 'control.stings.deletePresetConfirmArmed' : 'control.stings.deletePresetConfirm',
            {
              name,
            },
          )}
          confirmWords={t('control.stings.delete')}
          onConfirm={() => {
            onRemove(doomed);
            doom(null);
          }}
          onCancel={() => doom(null)}
        />
      )}
    </div>
  );
}

/**
 * Writes to two places: the list of partners goes to the scene through setPartners, and the
 * placements go into the shown preset through onChange. The latter stores at once and without the
 * editor's draft, which is why save takes the sponsors from the stored preset. Partners can be
 * edited even when there is no preset to place them on.
 */
function Partners({
  shown,
  onChange,
}: {
  shown: TakeoverPreset | undefined;
  onChange: (preset: TakeoverPreset) => boolean;
}) {
  const t = useTranslate();
  const { setPartners } = useSceneControls().setters;
  const partners = useSceneValue((config) => config.partners);
  const impressions = useSceneValue((config) => config.partnerImpressions);
  const Logos = lazyPage(partnerPieces.logos);
  const Placements = lazyPage(partnerPieces.placements);
  return (
    <>
      <h4 className="ui-caption">{t('control.stings.studio.step2')}</h4>
      <Logos partners={partners} impressions={impressions} onChange={setPartners} />
      {shown ? (
        <>
          <h4 className="ui-caption">
            {t('control.stings.studio.placementsOn', { name: shown.name || t('control.stings.unnamed') })}
          </h4>
          <Placements
            partners={partners}
            value={shown.sponsors ?? []}
            onChange={(sponsors) => onChange({ ...shown, sponsors })}
          />
        </>
      ) : (
        <p className="stg-note">{t('control.stings.studio.noPreset')}</p>
      )}
    </>
  );
}

/** Only the preview window plays it. */
function Rehearsal({ shown }: { shown: TakeoverPreset | undefined }) {
  const t = useTranslate();
  const { setStings } = useSceneControls().setters;
  // The rehearsal sends this number plus one, so playing the same preset twice still changes the
  // config. The first rehearsal gets 1, the next 2.
  const before = useSceneValue(({ stings }) => stings.previewFire?.nonce ?? 0);
  // The button for the preview window appears only where the bridge offers showWindow. A failure
  // to open the window is swallowed on purpose, and rehearsing doesn't depend on it.
  const { showWindow } = getBridge();
  return (
    <>
      <div className="stg-keys start">
        {showWindow && (
          <Button size="s" icon="app-window" onClick={() => void showWindow('preview').catch(() => {})}>
            {t('control.stings.studio.openPreview')}
          </Button>
        )}
        <Button
          size="s"
          disabled={!shown}
          title={t('control.stings.rehearseTitle')}
          onClick={() =>
            shown &&
            setStings({ previewFire: { id: takeoverStingId(shown.id), nonce: before + 1, dir: 'replay' } })
          }
        >
          {t('control.stings.rehearse')}
        </Button>
      </div>
      <p className="stg-note">{t('control.stings.studio.rehearseNote')}</p>
    </>
  );
}

const choiceTexts = {
  replay: { label: 'control.stings.takeoverReplay', title: 'control.stings.takeoverReplayTitle' },
  live: { label: 'control.stings.takeoverLive', title: 'control.stings.takeoverLiveTitle' },
} as const;

/**
 * One choice serves presets and designs, though their ids are stored differently: a preset by its
 * bare id, a design by the full sting id from designStingId. The option with the empty value
 * stands for no takeover and is stored as null.
 */
function TakeoverChoice({ way }: { way: 'replay' | 'live' }) {
  const t = useTranslate();
  const fire = useFireSting();
  const { setStings } = useSceneControls().setters;
  const { takeoverPresets, designs = [], ...stings } = useSceneValue((config) => config.stings);
  const isOpen = useSceneValue((config) => config.popups.stings && config.stings.enabled);
  const key = way === 'replay' ? 'replayTakeover' : 'liveTakeover';
  const chosen = stings[key];
  // A missing name and one made of spaces both show as unnamed.
  const name = (text = '') => text.trim() || t('control.stings.unnamed');
  const options: SelectOption[] = [
    { value: '', label: t('control.stings.takeoverNone') },
    ...takeoverPresets
      .filter(({ style }) => isTakeoverStyle(style))
      .map((preset) => ({ value: preset.id, label: name(preset.name) })),
    ...designs.map((design) => ({
      value: designStingId(design.id),
      label: name(design.name),
      group: t('control.stings.designSection'),
    })),
  ];
  // A bare preset id has to be turned into a sting id before it can be fired, while a design's id
  // already is one. Nothing chosen leaves null, which disables the button, as do stings that are
  // switched off.
  const isPreset = takeoverPresets.some(({ id }) => id === chosen);
  const id: StingId | null = chosen && (isPreset ? takeoverStingId(chosen) : chosen);
  const canFire = isOpen && id !== null;
  const { label, title } = choiceTexts[way];
  return (
    <Line label={t(label)} tip={t(title)}>
      <Select
        size="s"
        value={chosen ?? ''}
        options={options}
        onChange={(next) => setStings({ [key]: next || null })}
      />
      <Button
        size="s"
        disabled={!canFire}
        title={t(canFire ? 'control.stings.fireTitle' : 'control.stings.armFirst')}
        onClick={() => id && fire(id)}
      >
        {t('control.stings.fire')}
      </Button>
    </Line>
  );
}
