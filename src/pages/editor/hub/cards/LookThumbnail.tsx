import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { leagueOfLook } from '../../look/leagueDrafts.ts';
import { LookGroundContext } from '../../look/lookGround.ts';
import { BroadcastPreview } from '../../preview/BroadcastPreview.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import type { CustomTheme } from '../../state/look.ts';

/** A look as a still picture. */
export function LookThumbnail({ look }: { look: CustomTheme }) {
  const t = useTranslate();
  return (
    <>
      {/* A league's look has all that is the league's: a logo on air is another's. */}
      <LookGroundContext value={leagueOfLook(look) === null ? null : defaultThemeState}>
        <BroadcastPreview look={look} label="" framing="card" />
      </LookGroundContext>
      <Badge>{t('control.studio.design.pages', { n: sheetOverlays.length })}</Badge>
    </>
  );
}
