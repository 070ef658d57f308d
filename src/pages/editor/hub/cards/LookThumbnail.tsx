/*
 * Draws a look as a small picture, its card-framed preview on its own ground, with a badge that
 * counts pages.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { LookGround } from '../../look/LookGround.tsx';
import { BroadcastPreview } from '../../preview/BroadcastPreview.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import type { CustomTheme } from '../../state/look.ts';

/** A look as a still picture. */
export function LookThumbnail({ look }: { look: CustomTheme }) {
  const t = useTranslate();
  // The number is the length of sheetOverlays and takes nothing from the look.
  return (
    <>
      <LookGround look={look}>
        <BroadcastPreview look={look} label="" framing="card" />
      </LookGround>
      <Badge>{t('control.studio.design.pages', { n: sheetOverlays.length })}</Badge>
    </>
  );
}
