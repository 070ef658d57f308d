/*
 * Draws a small still picture of a sting with the same layers that the overlay uses, in the theme
 * of the overlay that the moment belongs to. StingChoices uses it for the band and the takeovers;
 * the operator's graphics have their own thumbnail.
 */
import type { StingKind } from '#common/domain/stings.ts';
import '../../../core/texts/graphics/graphicsTexts.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { stingOverlayOf } from '../../../logic/stings/stingPlay.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { StingLayers } from '../../../overlays/program/stings/StingLayers.tsx';
import type { ShownPlay } from '../../../overlays/program/stings/useStingStage.ts';
import '../../../overlays/program/stings/stings.css';

interface Props {
  moment: StingKind;
  play: ShownPlay;
  label: string;
}

/**
 * Empty, as no graphic is drawn here, and made once so that each render passes the same map.
 */
const noGraphics = new Map();

/** The sting in the middle of its cover, standing still. */
export function StingThumbnail({ moment, play, label }: Props) {
  // The overlay follows from the moment and decides the theme, so the caller does not pass it.
  const overlay = stingOverlayOf(moment);
  const look = useOverlayThemeId(overlay);
  return (
    <PictureFrame label={label}>
      <OffAir overlayKey={overlay}>
        <div className="st-wrap">
          <StingLayers
            {...{ overlay, look }}
            shown={[{ key: 1, play, about: {} }]}
            docs={noGraphics}
            still
            onDone={() => {}}
          />
        </div>
      </OffAir>
    </PictureFrame>
  );
}
