/*
 * Draws one overlay of the look at a time, with a select to change it. The look on trial, if there
 * is one, goes before the edited one, and the same look supplies both the linked graphics and the
 * scope in which the picture is drawn. The chosen overlay also decides which still race is handed
 * down in place of the live data.
 */
import { useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { LiveDataOverrideContext } from '../../../../core/live/LiveDataOverrideContext.ts';
import { overlayDisplayName } from '../../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Select } from '../../../../core/ui/Select.tsx';
import { PictureFrame } from '../../../../overlays/PictureFrame.tsx';
import { Ground } from '../../../canvas/Backdrop.tsx';
import { useLook } from '../../../look/lookEditor.ts';
import { LookScope } from '../../../preview/LookScope.tsx';
import { useStillRaceOf } from '../../../preview/race/stillRace.ts';
import { LookPicture } from '../../../preview/sheet/LookPicture.tsx';
import { useLinkedGraphics } from '../../../preview/sheet/useLinkedGraphics.ts';
import '../pagesTexts.ts';

/** Each shows another side of a brand: rows, names, logos, large pictures. */
const scenes: readonly OverlayKey[] = [
  ...(['leaderboard', 'driver-card', 'corner-bug', 'status', 'battle'] as const),
  ...(['results', 'podium', 'grid', 'race-info'] as const),
];

/** One graphic of the look, as large as there is room. It stays in sight while the settings scroll. */
export function BrandPreview() {
  const t = useTranslate();
  // A look that is merely being tried shows here without having been taken over; when the trial
  // ends, the preview falls back to the edited look.
  const look = useLook((now, { tried }) => tried?.look ?? now);
  const graphics = useLinkedGraphics(look);
  const [overlayKey, setScene] = useState<OverlayKey>('leaderboard');
  const race = useStillRaceOf(overlayKey);
  // Falls back to the bare key, so that an option or the frame is never left without a label.
  const nameOf = (key: string) => overlayDisplayName(key, undefined, t) ?? key;
  // The frame has the overlay as its key: another scene mounts a new frame, and nothing kept by
  // the former picture carries over.
  return (
    <aside className="bk-preview" aria-label={t('control.studio.brand.preview')}>
      <header>
        <b>{t('control.studio.brand.preview')}</b>
        <Select
          label={t('control.studio.brand.previewScene')}
          value={overlayKey}
          options={scenes.map((key) => ({ value: key, label: nameOf(key) }))}
          onChange={setScene}
        />
      </header>
      <div className="bk-stage">
        <Ground kind="look" own={null} />
        <PictureFrame key={overlayKey} label={nameOf(overlayKey)} zoomed>
          <LiveDataOverrideContext value={race}>
            <LookScope look={look}>
              <LookPicture overlayKey={overlayKey} graphic={graphics[overlayKey]} />
            </LookScope>
          </LiveDataOverrideContext>
        </PictureFrame>
      </div>
      <p>{t('control.studio.brand.previewNote')}</p>
    </aside>
  );
}
