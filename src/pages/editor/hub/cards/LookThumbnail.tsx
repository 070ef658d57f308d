import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { LookScope } from '../../preview/LookScope.tsx';
import { useStillRaceOf } from '../../preview/race/stillRace.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import type { CustomTheme } from '../../state/look.ts';

/** Small enough that names in the tower can be read on a card. */
const frame = { w: 860, h: 484 };
/** They tell looks apart. On the small frame they move into three corners. */
const shown: readonly (readonly [OverlayKey, transform?: string])[] = [
  ['status', 'translate(167px, 24px) scale(0.5)'],
  ['leaderboard'],
  ['corner-bug', 'translate(405px, 164px)'],
];

/** A look as a still picture. */
export function LookThumbnail({ look }: { look: CustomTheme }) {
  const t = useTranslate();
  const race = useStillRaceOf('leaderboard');
  return (
    <>
      <PictureFrame label="" canvas={frame}>
        <LiveDataOverrideContext value={race}>
          <LookScope look={look}>
            {shown.map(([key, transform]) => (
              <div key={key} className="hub-look-part" style={{ transform }}>
                <OffAir overlayKey={key} />
              </div>
            ))}
          </LookScope>
        </LiveDataOverrideContext>
      </PictureFrame>
      <Badge>{t('control.studio.design.pages', { n: sheetOverlays.length })}</Badge>
    </>
  );
}
