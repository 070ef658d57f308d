/*
 * Shows a league's roster as a table, with forms to add or import drivers and a drawer for the one
 * that is open. The roster and the actions come from the shared control; which driver is open is
 * held by the parent, which can thus open one from another view. Removing a driver first puts his
 * row into local state, which brings up the question, and the action goes out once that is
 * confirmed.
 */
import { useState } from 'react';
import type { LeagueRosterEntry } from '#common/domain/bridge/league.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { DriverDrawer } from './DriverDrawer.tsx';
import { LeagueRoster } from './LeagueRoster.tsx';
import { rosterName, type SeasonEntries } from './rosterValues.ts';
import type { LeagueControl } from './useLeagueActions.ts';
import './leagueTexts.ts';

interface Props {
  leagueId: string;
  control: LeagueControl;
  season: SeasonEntries | null;
  /**
   * Number of the driver in the drawer; null closes it.
   */
  openId: number | null;
  onOpen: (custId: number | null) => void;
}

/**
 * These go to the action as they are and also end the names of the menu's texts.
 */
const importSources = ['csv', 'yazrek', 'iracing'] as const;

/** The league's list of drivers: who is on it, how he got there, and one of them in full. */
export function LeagueDrivers({ leagueId, control, season, openId, onOpen }: Props) {
  const t = useTranslate();
  const { roster, act, isBusy } = control;
  const [leaving, setLeaving] = useState<LeagueRosterEntry | null>(null);
  // Looked up in the current roster on each render, not kept as a row. So the drawer shows the
  // driver as he is after an action, and closes by itself when he is no longer on the list.
  const open = roster?.find(({ custId }) => custId === openId);
  // A missing roster means that it isn't there yet; an empty one is a result and gets its own hint
  // further down.
  if (!roster) return <Loading />;
  const invite = (custId: number) => void act({ type: 'inviteCreate', leagueId, custId });
  // Choosing the driver who is open already closes the drawer. The rights of the drawer are all
  // given here, since the parent loads the roster for managers only.
  return (
    <div className="lp-stack">
      <div className="lp-bar">
        <AddDriver leagueId={leagueId} control={control} />
        <MenuButton
          icon="file-import"
          label={t('control.settings.league.import')}
          items={importSources.map((source) => ({
            label: t(`control.settings.league.import.${source}`),
            onSelect: () => void act({ type: 'importRoster', leagueId, source }),
          }))}
        >
          {t('control.settings.league.import')}
        </MenuButton>
      </div>
      {roster.length === 0 && (
        <Empty icon="users" fact={t('control.settings.league.roster.none')}>
          {t('control.settings.league.roster.noneHint')}
        </Empty>
      )}
      <div className="lp-split">
        {roster.length > 0 && (
          <div className="lp-table">
            <LeagueRoster
              roster={roster}
              season={season}
              openId={openId}
              onOpen={(custId) => onOpen(custId === openId ? null : custId)}
              onInvite={invite}
              onRemove={setLeaving}
              busy={isBusy}
            />
          </div>
        )}
        {open && (
          <DriverDrawer
            leagueId={leagueId}
            row={open}
            canEditStubs
            canApprove
            canEditNotes
            busy={isBusy}
            onAction={act}
            onClose={() => onOpen(null)}
          />
        )}
      </div>
      {leaving && (
        <ConfirmDialog
          title={t('control.settings.league.confirm.remove', { name: rosterName(leaving) })}
          confirmWords={t('control.settings.league.remove')}
          onCancel={() => setLeaving(null)}
          onConfirm={() => {
            // The question closes before the action has an answer. The row is still at hand in
            // this call, because setting the state doesn't change the variable of the current
            // render.
            setLeaving(null);
            void act({ type: 'rosterRemove', leagueId, custId: leaving.custId });
          }}
        />
      )}
    </div>
  );
}

/** By his number at the simulator: it is how he is known on the track. */
function AddDriver({ leagueId, control }: { leagueId: string; control: LeagueControl }) {
  const t = useTranslate();
  // Kept under the league's id, so that half-typed drivers of two leagues don't mix.
  const [id, setId] = useKeptState(`league.driver-id.${leagueId}`, '');
  const [name, setName] = useKeptState(`league.driver-name.${leagueId}`, '');
  // The field lets only digits through, so this is a whole number or, for an empty field, 0.
  // "0012" gives 12.
  const custId = Number(id);
  const isKnown = control.roster?.some((driver) => driver.custId === custId) ?? false;
  // The check for more than 0 turns away the empty field, and the one for safe integers turns away
  // digits too long to be held exactly, which would otherwise name another driver.
  const canAdd = Number.isSafeInteger(custId) && custId > 0 && !isKnown && !control.isBusy;
  return (
    <form
      className="lp-bar"
      onSubmit={async (event) => {
        // Has to come before anything is awaited, or the browser submits the form by itself and
        // loads the page anew.
        event.preventDefault();
        if (!canAdd) return;
        const stubDisplayName = name.trim();
        // Without a name the field is left out altogether instead of being sent empty.
        const entry = { custId, ...(stubDisplayName && { stubDisplayName }) };
        // If it didn't go through, number and name stay in the fields for another try.
        if (!(await control.act({ type: 'rosterAdd', leagueId, entries: [entry] }))) return;
        setId('');
        setName('');
      }}
    >
      <TextField
        label={t('control.settings.league.add.id')}
        placeholder={t('control.settings.league.add.id')}
        inputMode="numeric"
        value={id}
        error={isKnown ? t('control.settings.league.add.known') : null}
        onChange={(text) => setId(text.replace(/\D/g, ''))}
      />
      <TextField
        label={t('control.settings.league.add.name')}
        placeholder={t('control.settings.league.add.name')}
        maxLength={80}
        value={name}
        onChange={setName}
      />
      <Button type="submit" icon="plus" disabled={!canAdd}>
        {t('control.settings.league.add')}
      </Button>
    </form>
  );
}
