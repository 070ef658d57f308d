import type { ReactNode } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { SettingsCard } from '../../core/ui/SettingsCard.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { openHelpGuide } from '../../core/windows/openHelpGuide.ts';
import './jaskTexts.ts';

interface Props {
  /** Its title; its summary and its explanation stand under the same key with ".sum" and ".tip". */
  textKey: string;
  /** A section of the settings that has the same. */
  settings?: string;
  /** A page of the help. */
  guide?: string;
  wide?: boolean;
  /** A value of `jaskTourAnchors`. */
  anchor?: string;
  children: ReactNode;
}

/** One subject of a section of the studio. */
export function StudioCard({ textKey, settings, guide, wide, anchor, children }: Props) {
  const t = useTranslate();
  const links = [
    ...(settings && hasControlPage('settings', settings)
      ? [{ label: t('control.jask.alsoInSettings'), onClick: () => openControlPage('settings', settings) }]
      : []),
    ...(guide && hasControlPage('help')
      ? [{ label: t('control.jask.learnMore'), onClick: () => openHelpGuide(guide) }]
      : []),
  ];
  return (
    <SettingsCard
      title={t(textKey)}
      tip={t(`${textKey}.tip`)}
      summary={t(`${textKey}.sum`)}
      links={links}
      wide={wide}
      tourAnchor={anchor}
    >
      {children}
    </SettingsCard>
  );
}
