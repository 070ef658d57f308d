// Settings on a machine that gets its race from another one: what that machine decides can only be read here.
import type { ReactNode } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './dataLinkTexts.ts';
import './dataLink.css';

/** The sender reads drivers, classes, schedule and championships from its own settings. */
const senderSections: ReadonlySet<string> = new Set(['league']);

interface SectionProps {
  /** A section of the settings. */
  section: string;
  /** This machine receives the race over the link. */
  receiver: boolean;
  children: ReactNode;
}

export function DataLinkReadOnlySection({ section, receiver, children }: SectionProps) {
  return (
    <DataLinkReadOnlyBlock receiver={receiver && senderSections.has(section)} banner>
      {children}
    </DataLinkReadOnlyBlock>
  );
}

interface BlockProps {
  receiver: boolean;
  /** Says why nothing can be changed. */
  banner?: boolean;
  children: ReactNode;
}

export function DataLinkReadOnlyBlock({ receiver, banner = false, children }: BlockProps) {
  const t = useTranslate();
  if (!receiver) return children;
  return (
    <>
      {banner && (
        <p role="note" className="pc1-banner">
          <b>{t('control.dataLink.pc1Banner.title')}</b> {t('control.dataLink.pc1Banner.body')}
        </p>
      )}
      <fieldset disabled className="pc1-readonly">
        {children}
      </fieldset>
    </>
  );
}
