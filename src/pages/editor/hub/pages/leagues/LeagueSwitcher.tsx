/*
 * Shows which league is being designed for, switches to another, and opens the dialogs that add or
 * edit one. Two ids run through it: `editedId`, which the operator chooses here, and `liveId`, the
 * league on air; whether they match decides the notes and whether the link saves the live look or
 * opens the brand dialog. Results of saving go to one status line, which is cleared as soon as the
 * operator moves on to another league. Without any league it shows the name that the broadcast
 * goes by at present.
 */
import { useState } from 'react';
import { getBridge } from '../../../../core/bridge/getBridge.ts';
import { useDataLink } from '../../../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { Select } from '../../../../core/ui/Select.tsx';
import { saveLiveLeagueLook } from '../../../../settings/setups/leagues.ts';
import { useEditedLeague, useLeagues } from '../../../../settings/setups/useLeagues.ts';
import { useReadOnly } from '../../../graphic/ReadOnly.tsx';
import { openLook } from '../../../look/openLook.ts';
import { useStore } from '../../../state/store.ts';
import { AddLeagueDialog } from './AddLeagueDialog.tsx';
import { LeagueBrandDialog } from './LeagueBrandDialog.tsx';
import '../pagesTexts.ts';
import './leagues.css';

/** For which league the operator designs. What is on air stays on air. */
export function LeagueSwitcher() {
  // Leagues are files of this machine: a page typed into a browser has none.
  return getBridge().saveSeriesProfile ? <Switcher /> : null;
}

/**
 * A component of its own, so that its hooks run only where the bridge can save profiles.
 */
function Switcher() {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const leagues = useLeagues();
  const { entries, liveId } = leagues;
  const [editedId, edit] = useEditedLeague(leagues);
  // One value for both dialogs, so they can't be open at the same time.
  const [dialog, open] = useState<'add' | 'brand' | null>(null);
  const [status, setStatus] = useState('');
  const nameNow = useCurrentName();
  // Undefined if there are no leagues or the id isn't among them; the current name then stands in
  // for the list.
  const edited = entries.find(({ league }) => league.id === editedId);
  // The first test is needed because two ids that are both null would be equal without any league
  // being live.
  const isLive = edited !== undefined && editedId === liveId;
  // What is on air there is the look of another machine's show.
  const isLinked = useDataLink() !== null;
  const word = (key: string, name = '') => t(`control.leagues.studio.${key}`, { name });

  // The old status goes first, so that an earlier result isn't read as the answer to this save. A
  // rejected promise counts as not saved.
  const saveLook = async () => {
    setStatus('');
    const isSaved = await saveLiveLeagueLook(leagues).catch(() => false);
    setStatus(word(isSaved ? 'saved' : 'saveFailed'));
  };
  // Has to stay below the hooks: React needs them to run in the same order on every render.
  if (!leagues.ready) return null;
  return (
    <div className="lg-switch">
      <span>{word('editing')}</span>
      {edited ? (
        <>
          <Select
            label={word('editing')}
            value={edited.league.id}
            options={entries.map(({ league: { id, name } }) => ({
              value: id,
              label: id === liveId ? word('liveOption', name) : name,
            }))}
            onChange={(id) => {
              // The status spoke of the league being left.
              setStatus('');
              edit(id);
            }}
          />
          <p>{isLive ? word('liveNote') : word('offAirNote')}</p>
          {!isLive && liveId !== null && <p>{word('dataNote')}</p>}
        </>
      ) : (
        <b className="ui-cut">{nameNow || word('noLeagues')}</b>
      )}
      {!isReadOnly && (
        <div>
          {edited && !(isLive && isLinked) && (
            <button
              type="button"
              className="hub-link"
              onClick={() => (isLive ? void saveLook() : open('brand'))}
            >
              {word(isLive ? 'saveLook' : 'edit')}
            </button>
          )}
          <button type="button" className="hub-link" onClick={() => open('add')}>
            {word(edited || nameNow ? 'addAnother' : 'add')}
          </button>
        </div>
      )}
      <p role="status">{status}</p>
      {dialog === 'add' && (
        <AddLeagueDialog
          snapshot={leagues}
          firstName={nameNow || t('control.leagues.add.firstDefault')}
          onCancel={() => open(null)}
          onDone={(id) => {
            // The refresh isn't awaited, so the new league is chosen for editing before the list
            // has necessarily been read again.
            open(null);
            setStatus('');
            void leagues.refresh();
            edit(id);
          }}
        />
      )}
      {dialog === 'brand' && edited && (
        <LeagueBrandDialog entry={edited} liveId={liveId} onClose={() => open(null)} />
      )}
    </div>
  );
}

/** What the operator calls his broadcast, before it is a league. */
function useCurrentName(): string {
  // Both sources are read on every render, since hooks can't be called conditionally; the choice
  // between them comes afterwards.
  const onAir = useTheme().theme.brand.leagueName;
  const drafted = useStore(openLook(), ({ history }) => history.now.look.brand?.leagueName);
  // With `||` a blank name counts as none: a draft of two spaces falls through to the one on air,
  // and `Cup ` comes out as `Cup`. With `??` the blank draft would win.
  return drafted?.trim() || onAir?.trim() || '';
}
