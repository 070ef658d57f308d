import { useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { overlayDisplayName } from '../../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Select } from '../../../../core/ui/Select.tsx';
import { PictureFrame } from '../../../../overlays/PictureFrame.tsx';
import { Ground } from '../../../canvas/Backdrop.tsx';
import { useLook } from '../../../look/lookEditor.ts';
import { LookPicture } from '../../../preview/sheet/LookPicture.tsx';
import { LookStage } from '../../../preview/sheet/LookStage.tsx';
import { sheetOverlays } from '../../../preview/sheet/sheetOverlays.ts';
import { useLinkedGraphics } from '../../../preview/sheet/useLinkedGraphics.ts';
import '../../../canvas/canvas.css';
import '../pagesTexts.ts';

/** Each shows another side of a brand: rows, names, logos, large pictures. */
const scenes = (
  [
    ...['leaderboard', 'driver-card', 'corner-bug', 'status', 'battle'],
    ...['results', 'podium', 'grid', 'race-info'],
  ] as readonly OverlayKey[]
).filter((key) => sheetOverlays.includes(key));

/** One graphic of the look, as large as there is room. It stays in sight while the settings scroll. */
export function BrandPreview() {
  const t = useTranslate();
  const look = useLook((now, { tried }) => tried?.look ?? now);
  const graphics = useLinkedGraphics(look);
  const [scene, setScene] = useState<OverlayKey>('leaderboard');
  const nameOf = (key: string) => overlayDisplayName(key, undefined, t) ?? key;
  return (
    <aside className="bk-preview" aria-label={t('control.studio.brand.preview')}>
      <header>
        <b>{t('control.studio.brand.preview')}</b>
        <Select
          label={t('control.studio.brand.previewScene')}
          value={scene}
          options={scenes.map((key) => ({ value: key, label: nameOf(key) }))}
          onChange={setScene}
        />
      </header>
      <div className="bk-stage">
        <Ground own={scene} place={{ inset: 0 }} />
        <LookStage look={look}>
          <PictureFrame key={scene} label={nameOf(scene)} zoomed>
            <LookPicture overlayKey={scene} graphic={graphics[scene]} />
          </PictureFrame>
        </LookStage>
      </div>
      <p>{t('control.studio.brand.previewNote')}</p>
    </aside>
  );
}
