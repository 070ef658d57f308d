/*
 * Links a championship to a league season and can make that season's standings official. Until the
 * league profile has loaded it renders nothing, and without a league it shows a way to get one. A
 * season picked or a box ticked goes through relink, which stores the link first and then, for an
 * official one, runs sync through the bridge. Both report through the same note, and one busy flag
 * is shared by the picker, the checkbox and the status block.
 */
import equal from 'fast-deep-equal';
import { useState } from 'react';
import { deployment } from '#common/domain/deployment.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { useLeagueProfile } from '../../league/useLeagueProfile.ts';
import { SeasonPicker } from '../SeasonPicker.tsx';
import type { SeasonLink } from '../seasonLink.ts';
import type { LinkSeason } from '../useSeasonLinking.ts';
import { CloudSeasonStatus } from './CloudSeasonStatus.tsx';
import { cloudErrorText } from './seasonWords.ts';
import './seasonTexts.ts';
import './season.css';

export interface SeasonProps {
  /** Null without an active championship: a link makes one. */
  championshipId: string | null;
  /**
   * Undefined while no season is followed; the card then shows a plain label in place of the
   * checkbox for official standings.
   */
  link: CloudSeasonLink | undefined;
  /**
   * Gets null to unlink. A falsy result counts as not done, and relink stops there.
   */
  onLink: LinkSeason;
  /** Rounds counted here, which official standings set aside. */
  storedRounds: number;
}

/** Lets a championship follow a season of the league, in three steps. */
export function CloudSeasonCard(props: SeasonProps & { oneStep?: boolean }) {
  // With oneStep a picked season can turn official at once; left out, the checkbox remains a
  // separate step.
  const { championshipId, link, onLink, storedRounds, oneStep = false } = props;
  const t = useTranslate();
  const league = useLeagueProfile();
  // SeasonPicker sets this flag too, so a pick in progress also disables the unlink button and the
  // checkbox.
  const [isBusy, setBusy] = useState(false);
  // The last outcome in words, written by sync, relink and SeasonPicker; null hides the line.
  const [note, setNote] = useState<string | null>(null);
  // True while the question about the locally counted rounds is open.
  const [isAsking, setAsking] = useState(false);
  // The topic may be about another championship than the one shown here; its source is then
  // dropped, so that the status block doesn't show a foreign state.
  const source = useTopic(
    'championship',
    (topic) => (topic.championshipId === championshipId ? topic.cloudSource : undefined),
    equal,
  );
  // The early returns stand below the hooks, since React needs the same hooks in the same order on
  // each render. Waiting here also keeps the card for a missing league from flashing up during
  // loading.
  if (!league.isLoaded) return null;
  if (!league.leagueId) return <NoLeague />;

  // Asks the bridge for a fresh pull and turns the answer into a note. Failures become an answer
  // with the error 'failed' and don't throw, so the busy flag is released before the answer is
  // read.
  const sync = async () => {
    setBusy(true);
    setNote(null);
    const { getActiveChampionshipId, syncCloudChampionship } = getBridge();
    const failed = { ok: false, error: 'failed' } as const;
    // After a first link the closure still holds the null id of its render, though linking has
    // made a championship. The bridge is asked for the active one then; if it can't tell, the id
    // is empty.
    const id = championshipId ?? (await getActiveChampionshipId?.().catch(() => '')) ?? '';
    // Two cases end in the same failure: a rejected call through catch, and a bridge without this
    // method through the fallback on the right.
    const answer = (await syncCloudChampionship?.(id).catch(() => failed)) ?? failed;
    setBusy(false);
    if (!answer.ok) return setNote(cloudErrorText(t, answer.error));
    const { changed, standingsVersion: version } = answer;
    // Nothing new is told apart from an update, and an update may come without a version number,
    // which has its own text below.
    if (!changed) return setNote(t('control.champ.panel.cloud.sync.unchanged'));
    setNote(
      version === null
        ? t('control.champ.panel.cloud.sync.updatedNoVersion')
        : t('control.champ.panel.cloud.sync.updated', { version }),
    );
  };
  /** The service can only ask for a season that it knows to be official. */
  const relink = async (next: SeasonLink | null) => {
    // Closes the question whichever way the change was started, and clears the old note so that it
    // can't be read as the result of this change.
    setAsking(false);
    setNote(null);
    // The link has to be stored before the sync; when storing fails, no sync is tried.
    if (!(await onLink(next))) return setNote(t('control.champ.panel.err.notDone'));
    if (next?.mode === 'official') await sync();
  };
  // Example: with oneStep and 0 stored rounds, a picked season is linked as official and synced.
  // With 3 stored rounds the pick keeps its own mode, and the checkbox asks before those rounds
  // are set aside.
  const pick = (next: SeasonLink) =>
    relink(oneStep && storedRounds === 0 ? { ...next, mode: 'official' } : next);
  // Called directly by the checkbox when no rounds are stored or when it is switched off,
  // otherwise by the yes button of the question.
  const setOfficial = (on: boolean) => {
    if (!link) return;
    // Both fields are taken out and only mode is put back, and only when switching on. The link
    // therefore goes out without its last pull, and a link that isn't official has no mode at all.
    const { mode: _, lastPull: __, ...season } = link;
    void relink(on ? { ...season, mode: 'official' } : season);
  };
  // Decides the checkbox and, together with a championship id, whether the status block appears.
  const isOfficial = link?.mode === 'official';

  return (
    <section className="chp-example chp-cloud" data-testid="cloud-season" data-state="league">
      <h3 className="chp-sec-title">{t('control.champ.panel.cloud.title')}</h3>
      <p className="chp-hint">{t('control.champ.panel.cloud.intro')}</p>
      <ol className="chp-steps">
        <li data-testid="cloud-step-league">
          <b>{t('control.champ.panel.cloud.step.league')}</b>
          <span>{league.name ?? t('control.champ.panel.cloud.step.leaguePicked')}</span>
          <ProfilesButton words={t('control.champ.panel.cloud.changeLeague')} />
        </li>
        <li data-testid="cloud-step-season">
          <b>{t('control.champ.panel.cloud.step.season')}</b>
          <span>
            {link ? link.seasonName || link.seasonId : t('control.champ.panel.cloud.step.seasonNone')}
          </span>
          <SeasonPicker
            link={link}
            onLink={(next) => void pick(next)}
            busy={isBusy}
            onBusy={setBusy}
            onNote={setNote}
          />
          {link && (
            <Button kind="quiet" disabled={isBusy} onClick={() => void relink(null)}>
              {t('control.champ.panel.rosterExport.unlink')}
            </Button>
          )}
          {link && link.leagueId !== league.leagueId && (
            <Message>{t('control.champ.panel.cloud.step.otherLeague')}</Message>
          )}
        </li>
        <li data-testid="cloud-step-official">
          {link ? (
            <Check
              checked={isOfficial}
              disabled={isBusy}
              onChange={(on) => (on && storedRounds > 0 ? setAsking(true) : setOfficial(on))}
            >
              {t('control.champ.panel.cloud.official')}
            </Check>
          ) : (
            <>
              <b>{t('control.champ.panel.cloud.official')}</b>
              <span className="chp-count">{t('control.champ.panel.cloud.step.officialAfter')}</span>
            </>
          )}
        </li>
      </ol>
      {link && <p className="chp-hint">{t('control.champ.panel.cloud.officialHint')}</p>}
      {isAsking && (
        <div className="chp-capture" role="alertdialog" data-testid="cloud-confirm">
          <span>{t('control.champ.panel.cloud.confirm', { n: storedRounds })}</span>
          <Button kind="primary" onClick={() => setOfficial(true)}>
            {t('control.champ.panel.cloud.confirm.yes')}
          </Button>
          <Button kind="quiet" onClick={() => setAsking(false)}>
            {t('control.champ.panel.rosterExport.cancel')}
          </Button>
        </div>
      )}
      {link && isOfficial && championshipId && (
        <CloudSeasonStatus
          championshipId={championshipId}
          link={link}
          leagueName={league.name ?? ''}
          source={source}
          busy={isBusy}
          onSync={() => void sync()}
        />
      )}
      {note && (
        <p className="chp-hint" role="status">
          {note}
        </p>
      )}
    </section>
  );
}

/**
 * Shared by the steps and the card without a league. Where this window has no page for league
 * profiles, the button is left out, as it would lead nowhere.
 */
function ProfilesButton({ words }: { words: string }) {
  if (!hasControlPage('settings', 'league-profiles')) return null;
  return (
    <Button kind="quiet" onClick={() => openControlPage('settings', 'league-profiles')}>
      {words}
    </Button>
  );
}

/**
 * The link to the hub and its explanation depend on an address in the deployment settings; without
 * one, the profiles button and the hint about working by hand remain.
 */
function NoLeague() {
  const t = useTranslate();
  return (
    <section className="chp-example chp-cloud" data-testid="cloud-season" data-state="no-league">
      <h3 className="chp-sec-title">{t('control.champ.panel.cloud.title')}</h3>
      <p className="chp-hint">{t('control.champ.panel.cloud.noLeague')}</p>
      <div className="chp-bar">
        {deployment.leagueHubUrl && (
          <a
            className="ui-btn primary chp-btn chp-btn-primary"
            data-testid="cloud-build-league"
            href={deployment.leagueHubUrl}
            target="_blank"
            rel="noreferrer"
          >
            {t('control.champ.panel.cloud.buildLeague')}
          </a>
        )}
        <ProfilesButton words={t('control.champ.panel.cloud.openProfiles')} />
      </div>
      {deployment.leagueHubUrl && (
        <p className="chp-hint">{t('control.champ.panel.cloud.buildLeague.why')}</p>
      )}
      <p className="chp-hint">{t('control.champ.panel.cloud.manual')}</p>
    </section>
  );
}
