/*
 * Manages the list of sponsor pictures, which can be added as a file or as an address and removed
 * one by one. A file is turned into a PNG small enough to be stored within the settings, while an
 * address is stored as typed after a trial load. Both ways end in the same append, which starts
 * from the store's current list and not from the one last drawn. They also share the reading state
 * and the error line, and a full list disables both.
 */
import { useState } from 'react';
import { MAX_SPONSOR_IMAGES } from '#common/domain/scene/partners/sponsors.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useFileReading } from '../../core/ui/useFileReading.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { logoToPng } from '../kit/logoToPng.ts';
import { refusedLogoText } from '../kit/refusedLogoText.ts';
import './sponsorFormTexts.ts';
import './sponsors.css';

/** The strap is so large; every page gets the pictures with the settings, so they are kept small. */
const LIMITS = { maxW: 900, maxH: 260, maxBytes: 200_000 };

/** The pictures that take turns in the strap. */
export function SponsorImages() {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const images = useSceneValue((config) => config.sponsors.images);
  // Only decides which note an empty list gets; a logo of nothing but spaces does not count.
  const hasLogos = useSceneValue(({ partners }) => partners.some(({ logo }) => logo.trim()));
  const [address, setAddress] = useKeptState('sponsors.address', '');
  const { isReading, read } = useFileReading();
  const [error, setError] = useState<string | null>(null);
  const isFull = images.length >= MAX_SPONSOR_IMAGES;

  // A picture takes a while to be made: others may have come meanwhile.
  const append = (image: string) => setters.setSponsors({ images: [...store.read().sponsors.images, image] });
  // Hands back the setter's result, by which the address field knows whether it may be emptied.
  const upload = async (file: File) => {
    setError(null);
    if (!file.type.startsWith('image/')) return setError(t('control.ovf.sponsor.errType'));
    try {
      const url = await read(logoToPng(file, LIMITS));
      // Measured on the finished string, not on the chosen file, so a large file may pass once it
      // is scaled down. A length of exactly 200,000 is still accepted.
      if (url.length > LIMITS.maxBytes) setError(t('control.ovf.sponsor.errSize', { name: file.name }));
      else append(url);
    } catch (refusal) {
      // A failure without a text of its own is reported as a wrong type.
      setError(refusedLogoText(t, refusal) ?? t('control.ovf.sponsor.errType'));
    }
  };
  const addAddress = async () => {
    const trimmed = address.trim();
    // Enter in the text field does not go through the button, so its conditions are checked here
    // again.
    if (!trimmed || isReading) return;
    setError(null);
    // The resolved address is tried, but the trimmed text is stored and resolved again when drawn.
    // The field is emptied only after a successful append, so an address that fails stays there to
    // be corrected.
    if (!(await read(hasPicture(resolveMediaPath(trimmed))))) setError(t('control.ovf.sponsor.errAddress'));
    else if (append(trimmed)) setAddress('');
  };
  // The same picture may be in the list twice, so the position is part of the key, and removal
  // goes by position as well.
  return (
    <div className="form-block">
      {images.length === 0 ? (
        <p className="form-note">{t(`control.ovf.sponsor.${hasLogos ? 'ofPartners' : 'empty'}`)}</p>
      ) : (
        <ul className="spf-images">
          {images.map((image, index) => (
            <li key={`${index} ${image}`}>
              <img src={resolveMediaPath(image)} alt="" />
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={t('control.ovf.sponsor.remove')}
                onClick={() => setters.setSponsors({ images: images.filter((_, at) => at !== index) })}
              />
            </li>
          ))}
        </ul>
      )}
      <div>
        <FileButton
          icon="upload"
          accept="image/png,image/svg+xml,image/webp,image/jpeg"
          disabled={isFull}
          busy={isReading}
          onPick={([file]) => void upload(file)}
        >
          {t('control.ovf.sponsor.uploadImage')}
        </FileButton>
      </div>
      <div className="spf-address">
        <TextField
          label={t('control.ovf.sponsor.urlPlaceholder')}
          placeholder={t('control.ovf.sponsor.urlPlaceholder')}
          value={address}
          disabled={isFull}
          onChange={setAddress}
          onKeyDown={(event) => event.key === 'Enter' && void addAddress()}
        />
        <Button busy={isReading} disabled={isFull || address.trim() === ''} onClick={() => void addAddress()}>
          {t('control.ovf.sponsor.add')}
        </Button>
      </div>
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
    </div>
  );
}

/** Viewers' pages load it under the same rules as this one. */
async function hasPicture(address: string): Promise<boolean> {
  const picture = new Image();
  picture.src = address;
  // Resolves only when the picture has been loaded and can be decoded. A failure becomes false, so
  // the caller needs no catch.
  return picture.decode().then(
    () => true,
    () => false,
  );
}
