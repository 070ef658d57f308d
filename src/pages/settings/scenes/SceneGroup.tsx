/*
 * Draws a collapsible section with a head button, and with a status in the head when it belongs to
 * an overlay. Whether it is open comes from three sources in turn: a forced opening, the
 * operator's stored choice, and a default that depends on the overlay being on. The body sits in a
 * fieldset, which disables its form controls while the layout is locked. The head stays outside
 * it, so a locked group can still be opened and read.
 */
import type { ReactNode } from 'react';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSeenOverlays } from '../../control/monitor/obsSources.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { LockedLayoutNote } from '../../forms/kit/LockedLayoutNote.tsx';
import './sceneTexts.ts';
import './scenes.css';

interface Props {
  /** Whose settings these are. */
  overlayKey?: string;
  title: string;
  icon: IconName;
  /** Whatever the operator left, such as while a search shows it. */
  forceOpen: boolean;
  /**
   * Rendered only while the group is open: closing it unmounts them, and state held inside them is
   * lost.
   */
  children: ReactNode;
}

/** Settings of one subject under a head that opens them; at first what is on air stands open. A locked layout can only be read. */
export function SceneGroup({ overlayKey, title, icon, forceOpen, children }: Props) {
  // Stays false for a group without an overlay, which has nothing to be on.
  const isOn = useSceneValue((config) => overlayKey !== undefined && isOverlayOn(config, overlayKey));
  const isLocked = useSceneValue((config) => config.layoutLocked);
  // A null means that no choice is stored. The choice is remembered by overlay, or by title where
  // there is none.
  const [left, leave] = useStoredState(`qor.scfg.group.${overlayKey ?? title}`, readOpen, writeOpen);
  // With nothing stored, a group whose overlay is off starts closed, and one without an overlay
  // starts open. A stored false keeps a group closed even when its overlay is on. Forcing it open
  // stores nothing, so the earlier choice holds again afterwards.
  const isOpen = forceOpen || (left ?? (overlayKey === undefined || isOn));
  return (
    <section className={`ovg ${isOn ? 'ovg-on' : ''}`} aria-label={title}>
      <button type="button" className="ovg-head" aria-expanded={isOpen} onClick={() => leave(!isOpen)}>
        <Icon name={icon} size={18} className="ovg-icon" />
        <span className="ovg-title">{title}</span>
        {overlayKey && <State overlayKey={overlayKey} isOn={isOn} />}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} className="ovg-chev" />
      </button>
      {isOpen && (
        <>
          <LockedLayoutNote />
          <fieldset disabled={isLocked} className={`ovg-body ${isLocked ? 'set-locked' : ''}`}>
            {children}
          </fieldset>
        </>
      )}
    </section>
  );
}

/**
 * Being seen on air takes precedence over the setting, so on or off is shown just for an overlay
 * that is not seen. The badge for coming up by itself is independent of both.
 */
function State({ overlayKey, isOn }: { overlayKey: string; isOn: boolean }) {
  const t = useTranslate();
  const isSeen = useSeenOverlays().has(overlayKey);
  const comesByItself = findOverlay(overlayKey)?.popup !== undefined;
  return (
    <>
      {comesByItself && (
        <span title={t('control.scfg.auto.title')}>
          <Badge>{t('control.scfg.auto')}</Badge>
        </span>
      )}
      {isSeen ? (
        <Badge tone="air">{t('control.scfg.onair')}</Badge>
      ) : (
        <span className="ovg-status">{t(isOn ? 'control.scfg.on' : 'control.scfg.off')}</span>
      )}
    </>
  );
}

/**
 * Any other stored value counts as no choice, which lets the default decide.
 */
const readOpen = (stored: string | null) => (stored === '1' ? true : stored === '0' ? false : null);
const writeOpen = (open: boolean | null) => (open ? '1' : '0');
