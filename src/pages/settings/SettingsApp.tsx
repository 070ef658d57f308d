import { useEffect, useState } from 'react';
import type { SectionPageProps } from '../control/sectionPages.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Message } from '../core/ui/Message.tsx';
import { keep, kept } from '../core/ui/useKeptState.ts';
import type { PageFocus } from '../core/windows/controlNavigation.ts';
import { LeagueContext } from './LeagueContext.ts';
import { requestSceneQuery } from './scenes/sceneQuery.ts';
import { leagueTabs, type SettingsPlace, settingsPlace, shownSettingsGroups } from './sections.ts';
import { revealSettingsRow } from './shell/revealSettingsRow.ts';
import { SettingsNav } from './shell/SettingsNav.tsx';
import type { SettingsHit } from './shell/searchSettings.ts';
import { trackSettingsChange } from './shell/trackSettingsChange.ts';
import './settingsTexts.ts';
import './settings.css';

/** Requests whose row was shown: coming back to the settings doesn't show it again. */
const shownFocus = new WeakSet<PageFocus>();

/** Where the operator was last: he goes back and forth between the settings and the live desk. */
const PLACE = 'settings.place';

/** All settings: their sections at the left, the chosen one beside them. */
export function SettingsApp({ sectionFocus }: SectionPageProps) {
  const t = useTranslate();
  const [place, setPlace] = useState(() => placeOf(sectionFocus?.section) ?? kept(PLACE, firstPlace()));
  const [lastFocus, setLastFocus] = useState(sectionFocus);
  /** A new record for each request. */
  const [reveal, setReveal] = useState<{ readonly row: string } | null>(null);
  /** What was looked for in a section that doesn't have it now; said until the operator goes elsewhere. */
  const [missing, setMissing] = useState<{ readonly row: string; readonly in: SettingsPlace | null } | null>(
    null,
  );
  if (sectionFocus !== lastFocus) {
    setLastFocus(sectionFocus);
    setPlace(placeOf(sectionFocus?.section) ?? place);
  }
  useEffect(() => {
    // The account has a way of its own in the navigation.
    if (place?.section.id !== 'account') keep(PLACE, place);
  }, [place]);
  useEffect(() => {
    if (!sectionFocus || shownFocus.has(sectionFocus)) return;
    shownFocus.add(sectionFocus);
    setReveal(sectionFocus.row === undefined ? null : { row: sectionFocus.row });
  }, [sectionFocus]);
  // In another section the row is looked for anew.
  useEffect(() => {
    if (!reveal) return;
    setMissing(null);
    return revealSettingsRow(reveal.row, (isFound) => {
      setReveal(null);
      if (!isFound) setMissing({ row: reveal.row, in: place });
    });
  }, [reveal, place]);

  if (!place) return null;
  const { section, tab = 'drivers' } = place;
  const Section = lazyPage(section.load);
  const open = (id: string, hit: SettingsHit | null) => {
    if (hit?.sceneQuery) requestSceneQuery(hit.sceneQuery);
    setPlace(placeOf(hit?.section ?? id) ?? place);
    setReveal(hit && { row: hit.focus ?? hit.label });
  };
  const track = trackSettingsChange.bind(null, section.id);
  return (
    <div className="set-page">
      <SettingsNav current={section.id} onOpen={open} />
      <section className="set-content" data-tour="settings-pane" aria-label={t(section.labelKey)}>
        <h1 className="set-head">{t(section.labelKey)}</h1>
        {missing?.in === place && (
          <Message>{t('control.settings.comesWithOthers', { name: missing.row })}</Message>
        )}
        <div
          key={section.id}
          className="set-body"
          onChangeCapture={track}
          onInputCapture={track}
          onClickCapture={track}
        >
          <LeagueContext
            value={{ panes: leagueTabs, tab, onTab: (next) => setPlace({ section, tab: next }) }}
          >
            <Section />
          </LeagueContext>
        </div>
      </section>
    </div>
  );
}

function placeOf(id: string | undefined): SettingsPlace | null {
  return id === undefined ? null : settingsPlace(id);
}

function firstPlace(): SettingsPlace | null {
  const section = shownSettingsGroups()[0]?.sections[0];
  return section ? { section } : null;
}
