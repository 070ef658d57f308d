/*
 * Renders the settings that open under one graphic of the board: its name and cue buttons, the
 * reason it is kept off the picture if there is one, and the quick settings form. The key decides
 * which extra blocks appear, together with the control pages that exist in this window. No state
 * is held here. Escape pressed anywhere inside goes to the owner through `onClose`.
 */
import { graphicIdOfKey, hasOverrideGate } from '#common/domain/overlays/lookup.ts';
import type { NotOnAirReason } from '#common/domain/scene/visibility.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { OverlayQuickSettings } from '../../forms/quick/OverlayQuickSettings.tsx';
import { SceneFireButton } from '../availability/fire/SceneFireButton.tsx';
import { NotOnAirChip } from './NotOnAirChip.tsx';
import { OverlayCueButtons } from './OverlayCueButtons.tsx';
import './boardTexts.ts';

/**
 * The import runs inside a callback, so the adverts panel isn't a static dependency of the board
 * and its content may arrive after the drawer stands.
 */
const Adverts = lazyPage(() => import('../media/BumpersPanel.tsx').then((m) => m.BumpersPanel));

interface Props {
  overlayKey: string;
  label: string;
  /**
   * Takes any key, not just this drawer's, so the chip can name another graphic.
   */
  labelOf: (overlayKey: string) => string;
  /** What keeps it from the picture, as its cell says. */
  kept: NotOnAirReason | null;
  /** It shows nothing until more is entered. */
  isIncomplete: boolean;
  onClose: () => void;
}

/** What an operator changes of one graphic during a show. */
export function OverlayDrawer({ overlayKey: key, label, labelOf, kept, isIncomplete, onClose }: Props) {
  const t = useTranslate();
  // A key that yields a graphic id counts as custom: it skips the override gate below and never
  // gets the hint about further settings.
  const isCustom = graphicIdOfKey(key) !== null;
  // Without a theme editor page the button is left out, even for a graphic that could be
  // customised.
  const hasDesigner = (isCustom || hasOverrideGate(key)) && hasControlPage('theme-editor');
  return (
    <section
      className="ob-drawer"
      aria-label={t('control.ob.gear.aria', { label })}
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        // One Escape closes the drawer alone and doesn't reach key handlers further up.
        event.stopPropagation();
        onClose();
      }}
    >
      {/* Its key only lets adverts through: they are played one by one. */}
      {key === 'bumper' && (
        <div className="ob-panel">
          <Adverts />
        </div>
      )}
      <section className="ob-block">
        <h4>{label}</h4>
        {kept && <NotOnAirChip overlayKey={key} reason={kept} labelOf={labelOf} />}
        <OverlayCueButtons overlayKey={key} label={label} />
        {key === 'grid' && <SceneFireButton cue="grid" />}
        {hasDesigner && (
          <Button
            kind="quiet"
            icon="palette"
            data-testid={`ob-customise-${key}`}
            onClick={() => openControlPage('theme-editor', key)}
          >
            {t('control.ob.customiseInStudio')}
          </Button>
        )}
        {!isCustom && hasControlPage('settings', 'scenes') && (
          <p className="ob-more">{t('control.ob.more')}</p>
        )}
      </section>
      <OverlayQuickSettings overlayKey={key} startsOpen={isIncomplete} />
    </section>
  );
}
