/*
 * Puts together the league block of the settings: which league belongs to the broadcast, which one
 * is being managed, and the views on that one. Leagues creates the two controls, for league
 * actions and for profile settings, and hands them down, so that all views share one roster, one
 * busy state and one note. Control runs in a circle: the list is loaded, a league is derived from
 * it and written back as chosen, and only then is OneLeague mounted, which loads roster and
 * members. Managing a league and broadcasting for it are separate choices; the second is the
 * stored one.
 */
import { useEffect, useMemo, useState } from 'react';
import type { LeagueSummary } from '#common/domain/bridge/league.ts';
import { useAccountSession } from '../../core/account/useAccountSession.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { hostedFailure } from '../../core/server/hostedFailure.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { ProfilesAdvanced } from '../appearance/ProfilesAdvanced.tsx';
import { showsPhotos } from './broadcastBlockReasons.ts';
import { LeagueBroadcastPicker } from './LeagueBroadcastPicker.tsx';
import { LeagueDrivers } from './LeagueDrivers.tsx';
import { LeagueNoteLine } from './LeagueNoteLine.tsx';
import { LeaguePeople } from './LeaguePeople.tsx';
import { LiverySyncCard } from './LiverySyncCard.tsx';
import { PhotoReviewCard } from './PhotoReviewCard.tsx';
import { needsReview, seasonEntryOverrides } from './rosterValues.ts';
import { StandingsPublishField } from './StandingsPublishField.tsx';
import { type LeagueControl, leagueErrorText, useLeagueActions } from './useLeagueActions.ts';
import { type ProfilesControl, useProfilesSettings } from './useProfilesSettings.ts';
import './leagueTexts.ts';
import './league.css';

/** The league that the operator owns, manages or broadcasts for, as its hosted backend has it. */
export function LeaguePanel() {
  const t = useTranslate();
  const { leagueAction } = getBridge();
  const session = useAccountSession();
  // Without this function on the bridge there is nothing to manage. The check stands after the
  // hooks, which have to run in the same order on each render.
  if (!leagueAction) return null;
  // The user's id as key: when another account signs in, Leagues starts afresh, and neither
  // leagues nor half-filled forms of the previous account remain. Signed out counts as an account
  // of its own, with an empty key.
  return (
    <NestedSection
      title={t('control.settings.league.head')}
      hint={t('control.settings.league.hint')}
      defaultOpen
    >
      <Leagues key={session?.userId ?? ''} isUnavailable={session?.unavailable === true} />
      <LiverySyncCard isServed={!session?.unavailable} />
    </NestedSection>
  );
}

function Leagues({ isUnavailable }: { isUnavailable: boolean }) {
  const t = useTranslate();
  const control = useLeagueActions();
  const profiles = useProfilesSettings();
  const photoOn = useSceneValue(showsPhotos);
  const { leagues, listError, loadLeagues, chosen, choose, note } = control;
  const { settings, store } = profiles;
  // The void keeps the promise from being returned: React would take it for a cleanup function.
  useEffect(() => void loadLeagues(), [loadLeagues]);

  // The operator's own choice goes before the league of the broadcast. If the wanted one isn't in
  // the list, the first one steps in: with leagues a and b, and b stored, b is shown; if c was
  // chosen and has since been deleted, it is a. An empty list gives none.
  const wanted = chosen ?? settings?.leagueId;
  const league = leagues?.find(({ leagueId }) => leagueId === wanted) ?? leagues?.[0];
  const shownId = league?.leagueId ?? null;
  // Writes the derived league back to the control. It comes to rest after one round, since the two
  // are then equal.
  useEffect(() => {
    if (shownId !== chosen) choose(shownId);
  }, [shownId, chosen, choose]);

  // Without a list: nothing while it is loading, and otherwise the reason why it isn't there. Once
  // a list has been loaded, a later error stands as a message above it and the list stays usable.
  if (!leagues) {
    if (!listError) return null;
    if (isUnavailable) return <p className="set-note">{t('control.settings.league.unavailable')}</p>;
    return <NoLeagues code={listError} onRetry={loadLeagues} />;
  }
  if (!settings) return null;
  // OneLeague waits until the control has the same league as chosen. A child's effects run before
  // those of its parent, so without this its loading would start before the choice is set. Its key
  // resets view and open driver when the league changes. Of the settings that failed to be stored,
  // the two that the picker changes are reported here; the others are left to OneLeague.
  return (
    <>
      <LeagueBroadcastPicker
        resolveOffered
        leagues={leagues}
        settings={settings}
        photoOn={photoOn}
        onPick={(leagueId) => void store({ leagueId })}
        onArm={(applyToBroadcast) => void store({ applyToBroadcast })}
        onRefresh={() => {
          // Not every bridge has this function, and a failure is swallowed: the list of leagues is
          // loaded again in either case.
          void getBridge()
            .refreshDriverProfiles?.()
            .catch(() => {});
          void loadLeagues();
        }}
      />
      {(profiles.failed === 'leagueId' || profiles.failed === 'applyToBroadcast') && (
        <Message>{t('control.settings.notStored')}</Message>
      )}
      {listError && <Message>{leagueErrorText(t, { code: listError })}</Message>}
      <Line
        size="l"
        label={t('control.settings.league.manage')}
        hint={t('control.settings.league.manage.hint')}
      >
        {league && (
          <Select
            value={league.leagueId}
            options={leagues.map(({ leagueId: value, name: label }) => ({ value, label }))}
            onChange={choose}
          />
        )}
        <NewLeague control={control} />
      </Line>
      {note && <LeagueNoteLine note={note} />}
      {league && shownId === chosen && (
        <OneLeague key={league.leagueId} league={league} control={control} profiles={profiles} />
      )}
    </>
  );
}

/**
 * Stands in for the whole block when the first list couldn't be loaded.
 */
function NoLeagues({ code, onRetry }: { code: string; onRetry: () => Promise<void> }) {
  const t = useTranslate();
  // Being signed out is the one case where trying again doesn't help, so it gets a way to the
  // account instead of an error.
  if (hostedFailure(code) !== 'signedOut')
    return (
      <Empty
        isError
        fact={leagueErrorText(t, { code })}
        action={
          <Button icon="refresh" onClick={() => void onRetry()}>
            {t('control.settings.league.retry')}
          </Button>
        }
      />
    );
  // The button for signing in is there only if this window can open the account page.
  return (
    <Empty
      icon="trophy"
      fact={t('control.settings.league.signedOut')}
      action={
        hasControlPage('settings', 'account') && (
          <Button kind="primary" onClick={() => openControlPage('settings', 'account')}>
            {t('control.settings.league.signIn')}
          </Button>
        )
      }
    >
      {t('control.settings.league.signedOutHint')}
    </Empty>
  );
}

type View = 'roster' | 'review' | 'people' | 'settings';

/**
 * One league with its views. It is mounted anew for each league, so the initial states below count
 * per league.
 */
function OneLeague({
  league,
  control,
  profiles: { settings, store, failed },
}: {
  league: LeagueSummary;
  control: LeagueControl;
  profiles: ProfilesControl;
}) {
  const t = useTranslate();
  const { leagueId } = league;
  const { roster, load, act, isBusy } = control;
  // A granted league is never managed here, whatever the role says.
  const isManager = !league.grantedBy && (league.owner || league.role === 'manager');
  // Those who don't manage the league start at its settings and remain there, as the switch
  // between views isn't shown to them.
  const [view, setView] = useState<View>(isManager ? 'roster' : 'settings');
  // Held here and not in LeagueDrivers, which is unmounted when the view changes.
  const [openId, setOpenId] = useState<number | null>(null);
  const [championship] = useBridgeStatus(getBridge().getChampionship);
  const season = useMemo(() => seasonEntryOverrides(championship, leagueId), [championship, leagueId]);
  // Roster and members are asked for only by managers. The two requests run side by side, and
  // neither waits for the other.
  useEffect(() => {
    if (!isManager) return;
    void load('rosterList', leagueId);
    void load('memberList', leagueId);
  }, [isManager, load, leagueId]);

  // As long as the roster isn't there, nothing counts as waiting for review. The number is put
  // behind the label, as in " · 3", and left out at 0.
  const toReview = roster?.filter(needsReview) ?? [];
  const views: readonly { value: View; label: string }[] = [
    { value: 'roster', label: t('control.settings.league.view.roster') },
    {
      value: 'review',
      label: `${t('control.settings.league.view.review')}${toReview.length > 0 ? ` · ${toReview.length}` : ''}`,
    },
    { value: 'people', label: t('control.settings.league.view.people') },
    { value: 'settings', label: t('control.settings.league.view.settings') },
  ];
  // Members can be changed by the owner only, and renaming or deleting is offered to him alone; a
  // manager sees the people and the other settings. The settings view needs the stored settings
  // and stays empty without them.
  return (
    <div className="lp">
      {isManager && (
        <Segments label={t('control.settings.league.view')} value={view} choices={views} onChange={setView} />
      )}
      {view === 'roster' && (
        <LeagueDrivers
          leagueId={leagueId}
          control={control}
          season={season}
          openId={openId}
          onOpen={setOpenId}
        />
      )}
      {view === 'review' &&
        (toReview.length === 0 ? (
          <Empty icon="check" fact={t('control.settings.league.review.none')} />
        ) : (
          <ul className="lp-reviews">
            {toReview.map((driver) => (
              <PhotoReviewCard
                key={driver.custId}
                leagueId={leagueId}
                driver={driver}
                canApprove
                busy={isBusy}
                onAction={(action) => void act(action)}
                onOpen={() => {
                  // Both changes are drawn together: the roster comes up with this driver's drawer
                  // open.
                  setOpenId(driver.custId);
                  setView('roster');
                }}
              />
            ))}
          </ul>
        ))}
      {view === 'people' && <LeaguePeople leagueId={leagueId} control={control} canChange={league.owner} />}
      {view === 'settings' && settings && (
        <>
          <StandingsPublishField leagueId={leagueId} settings={settings} store={store} failed={failed} />
          <ProfilesAdvanced
            settings={settings}
            onChange={(offlineTestMode) => void store({ offlineTestMode })}
          />
          {failed === 'offlineTestMode' && <Message>{t('control.settings.notStored')}</Message>}
          {league.owner && <RenameLeague league={league} control={control} />}
        </>
      )}
    </div>
  );
}

function NewLeague({ control: { act, isBusy } }: { control: LeagueControl }) {
  const t = useTranslate();
  // Null means that the form is closed, an empty string that it is open and still blank.
  const [name, setName] = useState<string | null>(null);
  if (name === null)
    return (
      <Button icon="plus" onClick={() => setName('')}>
        {t('control.settings.league.new')}
      </Button>
    );
  return (
    <form
      className="lp-bar"
      onSubmit={async (event) => {
        event.preventDefault();
        if (!name.trim() || isBusy) return;
        // The form closes when the league has been created. After a failure it stays, with the
        // name that was typed.
        if (await act({ type: 'create', name: name.trim() })) setName(null);
      }}
    >
      <TextField
        autoFocus
        label={t('control.settings.league.name')}
        placeholder={t('control.settings.league.name')}
        maxLength={80}
        value={name}
        onChange={setName}
      />
      <Button type="submit" kind="primary" disabled={!name.trim() || isBusy}>
        {t('control.settings.league.create')}
      </Button>
      <Button kind="quiet" onClick={() => setName(null)}>
        {t('control.settings.league.cancel')}
      </Button>
    </form>
  );
}

/**
 * The owner's name field and the way to delete the league. The name goes out trimmed when the
 * field commits; a blank one sends no action.
 */
function RenameLeague({ league, control }: { league: LeagueSummary; control: LeagueControl }) {
  const t = useTranslate();
  const { leagueId, name } = league;
  const [isLeaving, setLeaving] = useState(false);
  const { act, isBusy } = control;
  return (
    <Line size="l" label={t('control.settings.league.name')}>
      <TextField
        maxLength={80}
        value={name}
        onCommit={(text) => (text.trim() ? act({ type: 'rename', leagueId, name: text.trim() }) : undefined)}
      />
      <Button kind="warn" disabled={isBusy} onClick={() => setLeaving(true)}>
        {t('control.settings.league.delete')}
      </Button>
      {isLeaving && (
        <ConfirmDialog
          title={t('control.settings.league.confirm.delete', { name })}
          text={t('control.settings.league.confirm.deleteBody')}
          confirmWords={t('control.settings.league.delete')}
          onCancel={() => setLeaving(false)}
          onConfirm={() => {
            // The dialog closes at once and doesn't wait for the answer.
            setLeaving(false);
            void act({ type: 'delete', leagueId });
          }}
        />
      )}
    </Line>
  );
}
