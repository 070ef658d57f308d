import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { setBrand } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { checkLogo, type LogoCheck, leagueLogoSize, logoTypes } from './checkLogo.ts';
import './kitTexts.ts';
import './kit.css';

/** The league's logo: a file is dropped on it, or chosen. A logo that can't be taken leaves the old one. */
export function LeagueLogoDrop({ isLarge = false }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const logo = useLook((look) => look.brand?.leagueLogo);
  const [isOver, setOver] = useState(false);
  const [checked, setChecked] = useState<LogoCheck | null>(null);

  const take = async (file: File) => {
    setChecked(null);
    const { id } = editor.draft;
    const answer = await checkLogo(file, leagueLogoSize, () => editor.draft, 'leagueLogo', t);
    // Another look may have been opened in the meantime.
    if (editor.draft.id !== id) return;
    setChecked(answer);
    if (answer.ok) editor.edit(setBrand({ leagueLogo: answer.dataUrl }));
  };
  return (
    <div className="kit-part">
      <span>{t('control.studio.kit.logo')}</span>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys below do the same for the keyboard. */}
      <div
        className={`kit-drop ${isLarge ? 'large' : ''}`}
        data-over={isOver ? '' : undefined}
        onDragOver={(event) => {
          event.preventDefault();
          setOver(true);
        }}
        onDragLeave={() => setOver(false)}
        onDrop={(event) => {
          event.preventDefault();
          setOver(false);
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
          onPick={([file]) => void take(file)}
        >
          {t(logo ? 'control.studio.brand.logoReplace' : 'control.studio.kit.logoChoose')}
        </FileButton>
        {logo && (
          <Button
            kind="quiet"
            onClick={() => {
              setChecked(null);
              editor.edit(setBrand({ leagueLogo: null }));
            }}
          >
            {t('control.themes.remove')}
          </Button>
        )}
      </div>
      {checked?.ok === false && <Message>{checked.problem}</Message>}
      {checked?.ok && checked.notice && (
        <p className="ui-section-hint" role="status">
          {checked.notice}
        </p>
      )}
    </div>
  );
}
