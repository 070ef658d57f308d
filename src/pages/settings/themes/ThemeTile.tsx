/*
 * Shows one theme as a tile: its picture, a badge, a note and the buttons to apply or customise
 * it. It keeps no state; the props decide what is shown, and presses go back through the
 * callbacks. Extra buttons come in as children, after its own.
 */
import type { ReactNode } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { PictureTile } from '../../core/ui/PictureTile.tsx';
import { ThemePicture } from './ThemePicture.tsx';
import './themeTexts.ts';

interface Props {
  name: string;
  description: string;
  themeId: string;
  colours?: ThemeState['colors'];
  isActive: boolean;
  /** How it differs from what is on air. */
  changed?: string;
  /** The chosen theme, which this version doesn't have. */
  standsInFor?: string;
  badge?: string;
  onApply: () => void;
  /** Absent while themes can't be edited. */
  onCustomise?: () => void;
  children?: ReactNode;
}

export function ThemeTile(props: Props) {
  const { name, description, themeId, colours, isActive, badge, onApply, onCustomise, children } = props;
  const t = useTranslate();
  const standsInFor = isActive ? props.standsInFor : undefined;
  const isInUse = isActive && !props.changed && !standsInFor;
  const action = t(isInUse ? 'control.themes.ariaApplied' : 'control.themes.ariaApply');
  return (
    <PictureTile
      name={name}
      className={`set-theme-card ${isActive ? 'on' : ''}`}
      picture={<ThemePicture themeId={themeId} colours={colours} />}
      chosen={isActive}
      badge={
        <>
          {isActive && <Badge tone="ready">{t('control.themes.badgeActive')}</Badge>}
          {!isActive && badge && <Badge>{badge}</Badge>}
        </>
      }
      note={standsInFor ? t('control.themes.standsIn', { theme: standsInFor }) : props.changed || description}
    >
      <Button size="s" disabled={isInUse} aria-label={`${action}: ${name}`} onClick={onApply}>
        {t(isInUse ? 'control.themes.applied' : 'control.themes.apply')}
      </Button>
      {onCustomise && (
        <Button
          kind="quiet"
          size="s"
          aria-label={`${t('control.themes.customise')}: ${name}`}
          onClick={onCustomise}
        >
          {t('control.themes.customise')}
        </Button>
      )}
      {children}
    </PictureTile>
  );
}
