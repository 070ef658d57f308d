/*
 * Edits one camera link: the stream, its parameters, and buttons to use the mock stream or clear
 * the link. Typed text is read by readStream, and withStream turns the result into the next link
 * for the parent's onChange. Nothing is stored here; the link comes back through the props, and a
 * false from onChange means the change failed.
 */
import { type ReactNode, useState } from 'react';
import { MOCK_STREAM_ID } from '#common/domain/scene/cameras/cameraIds.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { lacksVideoRelay } from '../../core/cameras/camViewLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { readStream, withStream } from './camInput.ts';
import '../kit/form.css';
import './cameraFormTexts.ts';

const LONGEST_PARAMS = 200;

interface Props {
  /** Whose camera it is. */
  label: string;
  link: CamLink | undefined;
  /** Null: no camera. False: it couldn't be stored. */
  onChange: (link: CamLink | null) => boolean;
  /** Further buttons. */
  children?: ReactNode;
}

/** One person's stream at the video relay. */
export function CamLinkRows({ label, link, onChange, children }: Props) {
  const t = useTranslate();
  // Follows the typing: set as soon as the text can't be read, and taken back by Escape or by one
  // of the buttons.
  const [isWrong, setWrong] = useState(false);
  // Serves as the key of the outer block. Raising it makes React build the fields anew, which
  // drops unfinished text.
  const [round, setRound] = useState(0);
  // With no link both are empty, which also hides the parameters and the clear button.
  const { streamId = '', params = '' } = link ?? {};
  // The way of the two buttons. Clearing passes an empty id and empty params; the mock stream
  // keeps the present params. If onChange refuses, the typed text and the error stay as they are.
  const replace = (id: string) => {
    // What is typed in the fields goes with it.
    if (!onChange(withStream(link, id, id ? params : ''))) return;
    // The new key rebuilds only the fields. This state belongs to the component around them, so
    // the error would remain.
    setWrong(false);
    setRound(round + 1);
  };
  return (
    <div key={round} className="form-block">
      <div className="ui-line">
        <span title={t('control.broadcast.cam.hint')}>{label}</span>
        <TextField
          label={t('control.broadcast.cam.idFor', { name: label })}
          placeholder={t('control.broadcast.cam.ph')}
          value={streamId}
          error={isWrong ? t('control.broadcast.cam.invalid') : null}
          onInput={(event) => setWrong(readStream(event.currentTarget.value) === null)}
          onKeyDown={({ key }) => key === 'Escape' && setWrong(false)}
          onCommit={(text) => {
            const id = readStream(text);
            // Unreadable text gives false. The stream already stored gives true without a call to
            // onChange, and a new one is sent with the current params.
            return id !== null && (id === streamId || onChange(withStream(link, id, params)));
          }}
        />
      </div>
      {lacksVideoRelay(link) && <p className="form-note warn">{t('control.broadcast.cam.noRelay')}</p>}
      {streamId && (
        <div className="ui-line">
          <span title={t('control.broadcast.cam.paramsTip')}>{t('control.broadcast.cam.params')}</span>
          <TextField
            label={t('control.broadcast.cam.paramsFor', { name: label })}
            placeholder="quality=1"
            maxLength={LONGEST_PARAMS}
            value={params}
            onCommit={(text) => onChange(withStream(link, streamId, text))}
          />
        </div>
      )}
      <div className="form-keys">
        {streamId !== MOCK_STREAM_ID && (
          <Button size="s" onClick={() => replace(MOCK_STREAM_ID)}>
            {t('control.broadcast.cam.useMock')}
          </Button>
        )}
        {streamId && (
          <Button size="s" onClick={() => replace('')}>
            {t('control.broadcast.cam.clear')}
          </Button>
        )}
        {children}
      </div>
    </div>
  );
}
