import { useState } from 'react';
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { useFileReading } from '../../core/ui/useFileReading.ts';
import { logoToPng } from '../kit/logoToPng.ts';
import { refusedLogoText } from '../kit/refusedLogoText.ts';
import { SponsorBayRows } from '../kit/SponsorBayRows.tsx';
import '../../core/texts/forms/formTexts.ts';
import './towerFormTexts.ts';
import './tower.css';

/** Twice as large as the tower's head shows it; it goes to every page with the settings. */
const LIMITS = { maxW: 760, maxH: 320, maxBytes: 200_000 };

const { heightPx, scalePct } = ovalPylon.fields.sponsorLogo.fields;

/** The logo at the head of the pylon tower. */
export function PylonSponsorSettings() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const logo = useSceneValue((config) => config.ovalPylon.sponsorLogo);
  const { isReading, read, stop } = useFileReading('pylon sponsor');
  const [error, setError] = useState<string | null>(null);
  const set = (part: Partial<typeof logo>) => setters.setOvalPylon({ sponsorLogo: part });
  const upload = async (file: File) => {
    setError(null);
    if (!file.type.startsWith('image/')) return setError(t('control.pylon.sponsor.errType'));
    try {
      const url = await read(logoToPng(file, LIMITS));
      if (url.length > LIMITS.maxBytes) setError(t('control.pylon.sponsor.errSize'));
      else set({ url });
    } catch (refusal) {
      setError(refusedLogoText(t, refusal) ?? t('control.pylon.sponsor.errType'));
    }
  };
  return (
    <>
      <Line label={t('control.pylon.sponsor')}>
        {logo.url && <img className="twf-logo" src={resolveMediaPath(logo.url)} alt="" />}
        <FileButton icon="upload" accept="image/*" busy={isReading} onPick={([file]) => void upload(file)}>
          {t('control.pylon.sponsor.upload')}
        </FileButton>
        {(logo.url || isReading) && (
          <Button
            kind="quiet"
            icon="x"
            label={t('control.pylon.sponsor.remove')}
            onClick={() => {
              stop();
              set({ url: null });
            }}
          />
        )}
      </Line>
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
      <Line label={t('control.pylon.sponsor.height')}>
        <NumberField
          value={logo.heightPx}
          min={heightPx.min}
          max={heightPx.max}
          step={10}
          unit="px"
          onCommit={(value) => set({ heightPx: value })}
        />
      </Line>
      <Line label={t('control.pylon.sponsor.scale')}>
        <NumberField
          value={logo.scalePct}
          min={scalePct.min}
          max={scalePct.max}
          step={5}
          unit="%"
          onCommit={(value) => set({ scalePct: value })}
        />
      </Line>
      <SponsorBayRows sponsorLogo={logo} onChange={set} />
    </>
  );
}
