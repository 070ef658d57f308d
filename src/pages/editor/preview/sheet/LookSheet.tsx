/*
 * Lays out tiles of overlays drawn in one look, all inside a single LookStage, so that they share
 * its race and theme. Without a focus they stand in sections by suite; with one, only that tile
 * shows, and a key that sheetOverlays doesn't hold leaves the list out.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import '../previewTexts.ts';
import { FrameTile } from './FrameTile.tsx';
import { LookStage } from './LookStage.tsx';
import { sheetGroups, sheetOverlays } from './sheetOverlays.ts';
import type { TileHost } from './TileLine.tsx';
import { useLinkedGraphics } from './useLinkedGraphics.ts';
import '../preview.css';

interface Props extends TileHost {
  /** The one overlay that is looked at; null: all of them. */
  focus?: OverlayKey | null;
}

/** Every built-in overlay in a look that isn't on air, each as it stands on the picture. */
export function LookSheet({ focus = null, ...host }: Props) {
  const t = useTranslate();
  const graphics = useLinkedGraphics(host.look);
  // Both layouts build their tiles here. With focus null no key equals it, so no tile is focused.
  // An overlay without a linked graphic gets undefined.
  const tileOf = (key: OverlayKey) => (
    <FrameTile key={key} {...host} overlayKey={key} graphic={graphics[key]} isFocused={key === focus} />
  );
  return (
    <LookStage look={host.look} className="pv-sheet">
      {host.onPick && <p className="pv-hint">{t('control.te.slot.canvasHint')}</p>}
      {focus === null
        ? sheetGroups.map(({ suite, overlays }) => (
            <section key={suite} aria-label={t(`control.te.suiteGroup.${suite}`)}>
              <h2>{t(`control.te.suiteGroup.${suite}`)}</h2>
              <ul className="pv-tiles">{overlays.map(tileOf)}</ul>
            </section>
          ))
        : sheetOverlays.includes(focus) && <ul className="pv-tiles">{tileOf(focus)}</ul>}
    </LookStage>
  );
}
