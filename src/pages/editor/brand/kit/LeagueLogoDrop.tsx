/*
 * Takes a logo by drag and drop or through a file button and hands it to useLogo, which supplies
 * the picture, the reading state and the messages shown below. Both ways end in the same take
 * call. The only state held here is whether something is being dragged over the area.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { logoTypes } from './checkLogo.ts';
import { useLogo } from './useLogo.ts';
import './kitTexts.ts';
import './kit.css';

/** The league's logo: a file is dropped on it, or chosen. */
export function LeagueLogoDrop({ isLarge = false }) {
  const t = useTranslate();
  const { logo, isReading, problem, notice, take, remove } = useLogo('leagueLogo');
  const [isOver, setOver] = useState(false);
  return (
    <div className="kit-part">
      <span>{t('control.studio.kit.logo')}</span>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys below do the same for the keyboard. */}
      <div
        className={`kit-drop ${isLarge ? 'large' : ''}`}
        data-over={isOver ? '' : undefined}
        onDragOver={(event) => {
          // Without this the browser does not accept a drop here, and the drop handler would not
          // run.
          event.preventDefault();
          // Dragover keeps firing, so the highlight returns at once when crossing a child element
          // has caused a dragleave.
          setOver(true);
        }}
        onDragLeave={() => setOver(false)}
        onDrop={(event) => {
          // Keeps the browser from opening the dropped file in place of the editor.
          event.preventDefault();
          // A drop is not followed by a dragleave, so the highlight has to be ended here.
          setOver(false);
          // Of several files the first is taken. Dragged text brings no file, and then nothing
          // happens.
          const [file] = event.dataTransfer.files;
          if (file) void take(file);
        }}
      >
        {logo ? (
          <img src={logo} alt={t('control.studio.kit.logoAlt')} />
        ) : (
          <>
            <Icon name="photo" size={isLarge ? 32 : 24} />
            <b>{t('control.studio.kit.logoDrop')}</b>
            <small>{t('control.studio.kit.logoDropHint')}</small>
          </>
        )}
      </div>
      <div className="kit-keys">
        <FileButton
          accept={logoTypes}
          aria-label={t('control.studio.kit.logoUploadAria')}
          busy={isReading}
          onPick={([file]) => void take(file)}
        >
          {t(logo ? 'control.studio.brand.logoReplace' : 'control.studio.kit.logoChoose')}
        </FileButton>
        {(logo || isReading) && (
          <Button kind="quiet" onClick={remove}>
            {t('control.themes.remove')}
          </Button>
        )}
      </div>
      {problem && <Message>{problem}</Message>}
      {notice && (
        <p className="ui-section-hint" role="status">
          {notice}
        </p>
      )}
    </div>
  );
}
