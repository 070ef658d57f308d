/*
 * Saves, applies and deletes named presets of the scene config, and locks the layout. The chosen
 * preset, the failure message and the question before replacing are local state, while the presets
 * and the lock come from the config. Submitting the form saves at once for a new name and asks
 * first for one that is taken. A locked layout blocks applying and saving, but a preset can still
 * be deleted.
 */
import { useState } from 'react';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import './sceneTexts.ts';

/** Looks of the whole show that the operator keeps under a name. */
export function PresetsField() {
  const t = useTranslate();
  const { config, setters, actions } = useSceneConfig();
  const { presets, layoutLocked } = config;
  // Holds the name as it was picked; what is used below is the checked value derived from it.
  const [chosen, setChosen] = useState('');
  // The typed name is kept under this key, and is emptied only after a save that worked.
  const [name, setName] = useKeptState('presets.name', '');
  const [hasFailed, setFailed] = useState(false);
  const [isAsking, setAsking] = useState(false);
  // Another window may have deleted it.
  const preset = presets.some((one) => one.name === chosen) ? chosen : '';
  // The action reports whether it saved. On failure the typed name stays, so that the operator can
  // change it and try again under the message.
  const save = () => {
    const isSaved = actions.savePreset(name);
    setFailed(!isSaved);
    if (isSaved) setName('');
  };
  // The delete button takes the chosen preset as its key. Another choice therefore mounts a new
  // button, and a confirmation begun for one preset cannot carry over to the next.
  return (
    <Line
      size="l"
      label={t('control.settings.scene.presets.label')}
      hint={t('control.settings.scene.presets.hint')}
    >
      <Toggle
        on={layoutLocked}
        onChange={setters.setLayoutLocked}
        words={[t('control.settings.scene.presets.lock'), t('control.settings.scene.presets.lock')]}
      />
      <div className="set-winrow">
        <Select
          label={t('control.settings.scene.presets.applyAria')}
          value={preset}
          options={[
            { value: '', label: t('control.settings.scene.presets.savedPresets') },
            ...presets.map((one) => ({ value: one.name, label: one.name })),
          ]}
          onChange={setChosen}
        />
        <Button disabled={layoutLocked || preset === ''} onClick={() => actions.applyPreset(preset)}>
          {t('control.settings.scene.presets.apply')}
        </Button>
        <ConfirmButton
          key={preset}
          icon="trash"
          disabled={preset === ''}
          words={t('control.settings.scene.presets.delete')}
          onConfirm={() => {
            actions.deletePreset(preset);
            // Goes back to the placeholder, so that a preset saved later under the same name is
            // not chosen by itself.
            setChosen('');
          }}
        />
      </div>
      <form
        className="set-winrow"
        onSubmit={(event) => {
          // Without this the browser would submit the form and load the page anew.
          event.preventDefault();
          // Compares the trimmed name: with "Race night" saved, typing "Race night " asks before
          // it replaces. A blank name does not get here, as the disabled submit button also stops
          // the Enter key.
          if (presets.some((one) => one.name === name.trim())) setAsking(true);
          else save();
        }}
      >
        <TextField
          label={t('control.settings.scene.presets.newName')}
          placeholder={t('control.settings.scene.presets.newName')}
          value={name}
          maxLength={60}
          disabled={layoutLocked}
          onChange={(text) => {
            setName(text);
            // The message belongs to the last attempt, so the next edit takes it away.
            setFailed(false);
          }}
          wide
        />
        <Button type="submit" disabled={layoutLocked || name.trim() === ''}>
          {t('control.settings.scene.presets.save')}
        </Button>
      </form>
      {isAsking && (
        <ConfirmDialog
          title={t('control.settings.scene.presets.replace', { name: name.trim() })}
          confirmWords={t('control.settings.scene.presets.replaceYes')}
          onCancel={() => setAsking(false)}
          onConfirm={() => {
            // Closes the question first, so that it is gone whether or not the save works, and a
            // failure shows in the line below.
            setAsking(false);
            save();
          }}
        />
      )}
      {hasFailed && <Message>{t('control.settings.scene.presets.failed')}</Message>}
    </Line>
  );
}
