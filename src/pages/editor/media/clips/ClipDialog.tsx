/*
 * Takes a clip that has already passed checkClipFile, asks for its name, still picture and
 * playback, then uploads it and puts it into the open graphic. The dialog begins with the poster
 * and size of that first check; another still moment runs the check again and replaces them.
 * Saving has two steps that fail separately: the upload, after which onStored is called, and the
 * adding to the graphic, which alone closes the dialog with true. One busy state tells which of
 * the slow jobs is running.
 */
import { useState } from 'react';
import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { editorApi } from '../../api/editorApi.ts';
import { useAddPicture } from '../useAddPicture.ts';
import type { ChosenClip } from './ClipsPanel.tsx';
import { checkClipFile } from './checkClipFile.ts';
import { clipErrorText } from './clipErrors.ts';

interface Props {
  clip: ChosenClip;
  onClose: (added: boolean) => void;
  /** It is among the saved ones now. */
  onStored: () => void;
}

/**
 * Shares of the clip's length, each with the last part of its text key. Object.entries hands the
 * shares out as strings, so the choices turn them back with Number: "0.5" becomes 0.5 again and
 * matches stillAt.
 */
const stills = { 0.1: 'frameNearStart', 0.5: 'frameMiddle', 0.9: 'frameNearEnd' } as const;

/** How a clip comes into the graphic. Whatever fails, the words that were typed stay. */
export function ClipDialog({ clip: { file, name: firstName, checked: first }, onClose, onStored }: Props) {
  const t = useTranslate();
  const add = useAddPicture();
  const [checked, setChecked] = useState(first);
  const [name, setName] = useState(firstName);
  // The same share as the default of checkClipFile, with which ClipsPanel had the first poster
  // made, so the marked choice fits the picture.
  const [stillAt, setStillAt] = useState(0.5);
  const [playback, setPlayback] = useState<'once' | 'loop'>('once');
  const [busy, setBusy] = useState<'still' | 'saving' | null>(null);
  const [problem, setProblem] = useState<string | null>(null);

  const takeStill = async (at: number) => {
    setStillAt(at);
    setBusy('still');
    const answer = await checkClipFile(file, at);
    setBusy(null);
    // Only a good answer replaces the poster and the size, so there is always a picture that can
    // be saved.
    if (answer.ok) setChecked(answer);
    setProblem(answer.ok ? null : clipErrorText(answer.error, t));
  };
  const save = async () => {
    setBusy('saving');
    setProblem(null);
    // The upload comes first because the animation in the graphic needs the id of the stored
    // record.
    const answer = await editorApi.uploadClip(file, name.trim());
    setBusy(null);
    if (!answer.ok) return setProblem(clipErrorText(answer.error, t));
    // The clip is stored from here on, even if the graphic then has no room for it, so the owner
    // hears of it before the adding is tried.
    onStored();
    const isAdded = add({
      dataUrl: checked.poster,
      width: checked.width,
      height: checked.height,
      name: name.trim(),
      animation: { id: answer.record.id, playback },
    });
    if (isAdded) onClose(true);
    else setProblem(t('control.builder.animGraphics.clipSavedNoFit'));
  };
  // The dialog's own closing comes through here as well as the cancel button, so disabling that
  // button would not be enough to keep the dialog open during a job.
  const leave = () => {
    if (!busy) onClose(false);
  };
  return (
    <Dialog
      title={t('control.builder.animSetup.title')}
      onClose={leave}
      actions={
        <>
          <Button kind="quiet" disabled={busy !== null} onClick={leave}>
            {t('control.builder.animGraphics.cancel')}
          </Button>
          <Button
            kind="primary"
            busy={busy === 'saving'}
            disabled={busy === 'still' || name.trim() === ''}
            onClick={() => void save()}
          >
            {t(
              busy === 'saving'
                ? 'control.builder.animGraphics.savingAnimation'
                : 'control.builder.animGraphics.addToCanvas',
            )}
          </Button>
        </>
      }
    >
      <div className="md-setup">
        <img className="md-poster" src={checked.poster} alt="" />
        <Line label={t('control.builder.animGraphics.name')}>
          <TextField value={name} maxLength={limits.name} onChange={setName} wide />
        </Line>
        <Line label={t('control.builder.animGraphics.stillFrame')}>
          <Segments
            value={stillAt}
            disabled={busy !== null}
            choices={Object.entries(stills).map(([at, key]) => ({
              value: Number(at),
              label: t(`control.builder.animGraphics.${key}`),
            }))}
            onChange={(at) => void takeStill(at)}
          />
        </Line>
        <p className="ui-section-hint">{t('control.builder.animGraphics.stillHelp')}</p>
        <Line label={t('control.builder.animGraphics.playbackLabel')}>
          <Segments
            value={playback}
            choices={[
              { value: 'once', label: t('control.builder.animGraphics.playOnce') },
              { value: 'loop', label: t('control.builder.animGraphics.playLoop') },
            ]}
            onChange={setPlayback}
          />
        </Line>
        {problem && <Message>{problem}</Message>}
      </div>
    </Dialog>
  );
}
