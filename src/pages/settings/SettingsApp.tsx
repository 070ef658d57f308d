import { useRef, useState } from 'react';
import type { SectionPageProps } from '../control/sectionPages.ts';
import { lazyPage } from '../core/boot/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Icon } from '../core/ui/Icon.tsx';
import { useArrowKeys } from '../core/ui/useArrowKeys.ts';
import { LeagueContext } from './LeagueContext.ts';
import { type SettingsPlace, settingsPlace, shownLeaguePanes, shownSettingsGroups } from './sections.ts';
import './settingsTexts.ts';
import './settings.css';

/** All settings: their sections at the left, the chosen one beside them. */
export function SettingsApp({ sectionFocus }: SectionPageProps) {
  const t = useTranslate();
  const [place, setPlace] = useState(() => placeOf(sectionFocus?.section) ?? firstPlace());
  const [lastFocus, setLastFocus] = useState(sectionFocus);
  if (sectionFocus !== lastFocus) {
    setLastFocus(sectionFocus);
    setPlace(placeOf(sectionFocus?.section) ?? place);
  }
  if (!place) return null;
  const { section, tab = 'drivers' } = place;
  const Section = lazyPage(section.load);
  return (
    <div className="set">
      <SettingsNav current={section.id} onOpen={setPlace} />
      <section className="set-content" data-tour="settings-pane" aria-label={t(section.labelKey)}>
        <h1 className="set-head">{t(section.labelKey)}</h1>
        <div key={section.id} className="set-body">
          <LeagueContext
            value={{ panes: shownLeaguePanes(), tab, onTab: (next) => setPlace({ section, tab: next }) }}
          >
            <Section />
          </LeagueContext>
        </div>
      </section>
    </div>
  );
}

function SettingsNav({ current, onOpen }: { current: string; onOpen: (place: SettingsPlace) => void }) {
  const t = useTranslate();
  const nav = useRef<HTMLElement>(null);
  return (
    <nav
      ref={nav}
      className="set-nav"
      aria-label={t('control.section.settings')}
      {...useArrowKeys(nav, 'column')}
    >
      {shownSettingsGroups().map(({ labelKey, sections }) => (
        <div key={labelKey} className="set-nav-group">
          <h2>{t(labelKey)}</h2>
          {sections.map((section) => (
            <button
              key={section.id}
              type="button"
              className={`set-nav-item ${section.id === current ? 'on' : ''}`}
              aria-current={section.id === current ? 'page' : undefined}
              onClick={() => onOpen({ section })}
            >
              <Icon name={section.icon} size={18} />
              <span className="set-nav-label">{t(section.labelKey)}</span>
            </button>
          ))}
        </div>
      ))}
    </nav>
  );
}

function placeOf(id: string | undefined): SettingsPlace | null {
  return id === undefined ? null : settingsPlace(id);
}

function firstPlace(): SettingsPlace | null {
  const section = shownSettingsGroups()[0]?.sections[0];
  return section ? { section } : null;
}
