import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { leagueOf } from '../../look/lookFor.ts';
import { LookGroundContext } from '../../look/lookGround.ts';
import { openLook } from '../../look/openLook.ts';
import { BroadcastPreview } from '../../preview/BroadcastPreview.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import type { CustomTheme } from '../../state/look.ts';
import { useStore } from '../../state/store.ts';

/** A look as a still picture. */
export function LookThumbnail({ look }: { look: CustomTheme }) {
  const t = useTranslate();
  const { theme } = useTheme();
  // Over what its own league has: a logo on air is another's.
  const ground = useStore(openLook(), ({ lists: { leagues } }) => {
    const league = leagueOf(look, leagues, theme);
    const entry = leagues.entries.find((one) => one.league.id === league);
    return entry && league !== leagues.liveId ? entry.theme : null;
  });
  return (
    <>
      <LookGroundContext value={ground}>
        <BroadcastPreview look={look} label="" framing="card" />
      </LookGroundContext>
      <Badge>{t('control.studio.design.pages', { n: sheetOverlays.length })}</Badge>
    </>
  );
}
