/*
 * Shows the pictures that an image setting can take and a key to upload another. Logos of the look
 * come first, then the assets of the graphic, all brought into one shape with a source, a name and
 * an address. The source is what pictureNow reads and setPicture writes, while the address serves
 * only to draw the image. An upload is read first and then put in with fillWaitingPicture.
 */
import { useRef } from 'react';
import { assetPrefix } from '#common/document/format/elements.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { useLabel } from '../../../core/ui/lineContext.ts';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useFileReading } from '../../../core/ui/useFileReading.ts';
import { fillWaitingPicture } from '../../doc/quickSettings.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { pictureTypes } from '../../media/checkImageFile.ts';
import { readPicture } from '../../media/readPicture.ts';
import { pictureNow, type Setting, setPicture } from './settingEdits.ts';
import '../raceDayTexts.ts';

/**
 * Each name is used three times: as key in the brand, as end of the text key and in the source,
 * where teamLogo becomes brand:teamLogo. Their order is the order on screen.
 */
const logos = ['leagueLogo', 'leagueMark', 'teamLogo'] as const;

/** One of the look's logos, a picture that the graphic has already, or a new one. */
export function PictureSetting({ control }: { control: Setting<'image'> }) {
  const t = useTranslate();
  const label = useLabel(undefined);
  const builder = useBuilder();
  const group = useRef<HTMLFieldSetElement>(null);
  const { brand } = useBrandKit();
  const { isReading, read, stop } = useFileReading();
  const now = useGraphic((draft) => pictureNow(draft, control));
  const assets = useGraphic((draft) => draft.assets ?? []);
  const pictures = [
    ...logos.flatMap((logo) => {
      // A logo that the look doesn't have gives an empty list, which flatMap leaves out, so there
      // is no button without an image.
      const address = brand[logo];
      const name = t(`control.studio.frame.brand.logo.${logo}`);
      return address ? { source: `brand:${logo}`, name, address: resolveMediaPath(address) } : [];
    }),
    ...assets.map(({ id, dataUrl }, index) => ({
      source: assetPrefix + id,
      name: t('control.builder.assets.graphicN', { n: index + 1 }),
      address: dataUrl,
    })),
  ];
  const upload = async (file: File) => {
    const image = await read(readPicture(file, builder.draft));
    // Without a picture the draft stays as it is.
    if (!image) return;
    // Only the first layer of the setting is named as target; the whole control goes along with
    // it.
    const targetId = control.targets[0]?.elementId ?? '';
    builder.change(fillWaitingPicture({ control, targetId }, image.dataUrl));
  };
  return (
    <span className="opt-pictures">
      <fieldset ref={group} aria-label={label} {...useArrowKeys(group, 'grid')}>
        {pictures.map(({ source, name, address }) => (
          <button
            key={source}
            type="button"
            aria-label={name}
            title={name}
            aria-pressed={source === now}
            onClick={() => {
              // Stopped before anything else: a file still being read could otherwise finish later
              // and replace the picture just chosen. This happens on a click on the current
              // picture too.
              stop();
              // Choosing the picture that is already there makes no change to the graphic.
              if (source !== now) builder.change(setPicture(control, source));
            }}
          >
            <img src={address} alt="" />
          </button>
        ))}
      </fieldset>
      <FileButton
        size="s"
        icon="upload"
        accept={pictureTypes}
        busy={isReading}
        onPick={([file]) => void upload(file)}
      >
        {t('control.studio.quick.upload')}
      </FileButton>
    </span>
  );
}
