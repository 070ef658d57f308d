/*
 * Frames the studio: a band with the series, the live count and the look, a menu of tabs, and the
 * page of the open tab. League set-ups, board facts and race data are read once here and handed
 * down, so the lamps in band, menu and pages rest on the same facts. Band, menu and overview
 * change the page through `open`, which also remembers the place. A section asked for from outside
 * takes the same path.
 */
import { type CSSProperties, useRef, useState } from 'react';
import { defaultNorvaneSeries } from '#common/domain/scene/norvane/series.ts';
import type { BoardFacts } from '../../../control/board/boardCell.ts';
import { useBoardFacts } from '../../../control/board/useBoardGraphics.ts';
import type { SectionPageProps } from '../../../control/sectionPages.ts';
import { cueState } from '../../../control/shell/quickCues/cueState.ts';
import { pageAssetUrl } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Lamp } from '../../../core/ui/Lamp.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { keep, kept } from '../../../core/ui/useKeptState.ts';
import { nvLogoUrl } from '../../../overlays/kit/norvane/nvPictures.ts';
import { SeriesMark } from '../../../overlays/kit/norvane/SeriesMark.tsx';
import { norvaneSeriesText } from '../../../overlays/kit/norvane/seriesText.ts';
import { type LeagueSetups, useLeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { CardPage } from './CardPage.tsx';
import {
  cardGroups,
  cardIds,
  cardOverlays,
  cardsOf,
  isStudioTab,
  type StudioTab,
  studioCards,
} from './cards.ts';
import { Overview } from './Overview.tsx';
import { SeriesTab } from './SeriesTab.tsx';
import { useStudioRace } from './studioRace.ts';
import './studioTexts.ts';
import './studio.css';

/**
 * Handed to the stylesheet as custom properties, so it can use addresses that are worked out at
 * run time. The cast is needed because `CSSProperties` does not know names that begin with `--`.
 */
const pictures = {
  '--nvst-logo': `url(${nvLogoUrl()})`,
  '--nvst-race': `url(${pageAssetUrl('pictures/race.svg')})`,
} as CSSProperties;

/** Where the operator was last. */
const PLACE = 'norvane.tab';

/**
 * Kept outside the component so that `useBoardFacts` gets the same array on each render.
 */
const nothing: readonly never[] = [];

/** All graphics of the set: how they look now, what they show, and whether they are on air. */
export function NorvaneStudio({ sectionFocus }: SectionPageProps) {
  const asked = sectionFocus?.section;
  // A valid section in the request wins over the remembered tab, and the overview is the last
  // resort. The initializer runs on mounting only; later requests are handled further down.
  const [tab, setTab] = useState<StudioTab>(() => (isStudioTab(asked) ? asked : kept(PLACE, 'overview')));
  // Starts with the present request, which the tab's initial state has already dealt with.
  const [lastFocus, setLastFocus] = useState(sectionFocus);
  // Held above the keyed content: changing the tab mounts a new page and drops that page's state,
  // but the set-ups here live on, and so does the unsaved mark in the band.
  const setups = useLeagueSetups();
  const facts = useBoardFacts(cardOverlays, nothing);
  const race = useStudioRace();
  const open = (next: StudioTab) => {
    keep(PLACE, next);
    setTab(next);
  };
  // Compared during render, so React starts over with the new tab before it draws the old one's
  // children. The comparison is by reference: a new request object for the same section opens it
  // again, even if the operator has moved elsewhere since.
  if (sectionFocus !== lastFocus) {
    // Must be set even when the section is no studio tab; otherwise the comparison would stay
    // unequal and the render would repeat without end.
    setLastFocus(sectionFocus);
    if (isStudioTab(asked)) open(asked);
  }
  return (
    <div className="nvst" style={pictures}>
      <Band facts={facts} setups={setups} onSeries={() => open('series')} />
      <div className="nvst-body">
        <Menu tab={tab} facts={facts} onOpen={open} />
        {/* Each page begins at its top. */}
        <div key={tab} className="nvst-content" data-region>
          {tab === 'overview' && <Overview race={race} facts={facts} onOpen={open} />}
          {tab === 'series' && <SeriesTab setups={setups} />}
          {tab !== 'overview' && tab !== 'series' && <CardPage card={tab} race={race} facts={facts} />}
        </div>
      </div>
    </div>
  );
}

interface BandProps {
  facts: BoardFacts;
  setups: LeagueSetups;
  onSeries: () => void;
}

function Band({ facts, setups, onSeries }: BandProps) {
  const t = useTranslate();
  const { theme, setThemeId } = useTheme();
  // A config without a series of its own is shown with the default one.
  const series = facts.config.norvaneSeries ?? defaultNorvaneSeries;
  // Being switched on and being seen are two things. With three overlays on and none at `air`, the
  // lamp says `ready` and the count says 3; a single one at `air` turns the lamp to `air`; with
  // none on it is `off`.
  const on = cardOverlays.map((overlay) => cueState(overlay, facts)).filter(({ isOn }) => isOn);
  const isSeen = on.some(({ lamp }) => lamp === 'air');
  return (
    <header className="nvst-band" data-region>
      <i className="nvst-logo" role="img" aria-label={t('control.nv.logoAlt')} />
      <h1>
        {t('control.nv.studioLead')} {t('control.nv.studio')}
      </h1>
      <span className="nvst-soft">{t('control.nv.sub')}</span>
      <span className="nvst-keys">
        <Button className="nvst-chip" title={t('control.nv.series.open')} onClick={onSeries}>
          <span>{t('control.nv.series.chip')}</span>
          {norvaneSeriesText(series) ? <SeriesMark series={series} as="b" /> : t('control.nv.series.noMark')}
          {setups.dirty && (
            <i
              className="nvst-dot unsaved"
              role="img"
              aria-label={t('control.nv.series.unsaved')}
              title={t('control.nv.series.unsaved')}
            />
          )}
        </Button>
        <span className="nvst-live">
          <Lamp state={isSeen ? 'air' : on.length > 0 ? 'ready' : 'off'} />
          {t('control.nv.liveCount', { n: on.length, m: cardIds.length })}
        </span>
        {theme.themeId === 'norvane' ? (
          <Badge>{t('control.nv.lookOn')}</Badge>
        ) : (
          <Button kind="primary" onClick={() => setThemeId('norvane')}>
            {t('control.nv.useLook')}
          </Button>
        )}
      </span>
    </header>
  );
}

interface MenuProps {
  tab: StudioTab;
  facts: BoardFacts;
  onOpen: (tab: StudioTab) => void;
}

function Menu({ tab, facts, onOpen }: MenuProps) {
  const t = useTranslate();
  // The arrow keys work on this element, so the ref has to sit on the same `nav` that takes the
  // handlers.
  const menu = useRef<HTMLElement>(null);
  // A plain function that returns a button, not a component, so it needs no hooks or props of its
  // own. The `key` inside serves the entries made in the loop over cards. Overview and series pass
  // no lamp, as they stand for no overlay.
  const entry = (id: StudioTab, text: string, lamp?: ReturnType<typeof cueState>['lamp']) => (
    <button
      key={id}
      type="button"
      className={id === tab ? 'sel' : ''}
      aria-current={id === tab ? 'page' : undefined}
      onClick={() => onOpen(id)}
    >
      <span className="ui-cut">{text}</span>
      {lamp && <Lamp state={lamp} />}
    </button>
  );
  return (
    <nav
      ref={menu}
      className="nvst-menu"
      aria-label={t('control.nv.menuAria')}
      data-region
      {...useArrowKeys(menu, 'column')}
    >
      {entry('overview', t('control.nv.overview'))}
      {entry('series', t('control.nv.series.menu'))}
      {cardGroups.map((group) => (
        <section key={group} aria-label={t(`control.nv.group.${group}`)}>
          <h2>{t(`control.nv.group.${group}`)}</h2>
          {cardsOf(group).map((card) =>
            entry(card, t(`control.nv.card.${card}`), cueState(studioCards[card].overlay, facts).lamp),
          )}
        </section>
      ))}
    </nav>
  );
}
