/*
 * Draws one table with a line for each race state, in three versions that share their rows. Setup
 * and live let the operator switch the wipe of a state and, where partners can follow, rehearse
 * it; the video version puts an upload in place of that. The mode and hasSponsors go down to each
 * row, and header and row pick their columns from the same two values. Choices are stored in the
 * scene config, while a rehearsal goes out as a preview request.
 */
import { useMemo } from 'react';
import { stateFollowPreset } from '#common/domain/scene/partners/boardTakeover.ts';
import { RACE_STATES, type RaceState } from '#common/domain/scene/raceStates.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneConfig } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { shownName } from '../../../../core/ui/named.ts';
import { SettingControl } from '../../../../forms/kit/FormControl.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { pylonWipeLookRows, pylonWipeSwitch, stateWipeRow } from '../../../../forms/tower/pylonRows.ts';
import { stateNameKey } from '../../../../forms/tower/stateNameKey.ts';
import { BoardTakeoverStatePresetSelect } from '../../../../forms/tower/takeover/BoardTakeoverFire.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { useRehearse } from './rehearsal.ts';
import { StateWipeVideo } from './StateWipeVideo.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * Shared by the table and its rows. "setup" is the fullest mode: it adds the choice of the partner
 * that follows each state.
 */
interface Props {
  /** "live": what matters in the race; "video": how the flags look. */
  mode: 'setup' | 'live' | 'video';
  /** Partners can follow the flags. */
  hasSponsors: boolean;
}

/**
 * Text key of the card's title for each mode. A new mode needs an entry here, or the lookup below
 * no longer type-checks.
 */
const cards = {
  setup: 'control.jask.wipes',
  live: 'control.jask.wipes.live',
  video: 'control.jask.wipeLooks.video',
} as const;

/** What crosses the tower when the race enters a state: one line each. */
export function StateWipeTable({ mode, hasSponsors }: Props) {
  const t = useTranslate();
  const isLook = mode === 'video';
  // Matters in setup with sponsors only: as long as there is no piece to choose, a pointer leads
  // to the section where pieces are made.
  const hasPieces = useSceneValue(({ boardTakeover }) => boardTakeover.presets.length > 0);
  return (
    <StudioCard textKey={cards[mode]} guide="pylon-extras" wide>
      {!isLook && <FormRows overlayKey="leaderboard" rows={switchRows} />}
      {mode === 'setup' && hasSponsors && !hasPieces && (
        <Elsewhere textKey="control.jask.wipes.noPieces" section="wipe-looks" />
      )}
      <div className="jask-table-box">
        <table className="jask-table">
          <thead>
            <tr>
              <th>{t('control.jask.wipes.state')}</th>
              {isLook && <th>{t('control.jask.wipes.video.title')}</th>}
              {!isLook && <th>{t('control.jask.wipes.wipe')}</th>}
              {mode === 'setup' && hasSponsors && <th>{t('control.jask.wipes.sponsor')}</th>}
              {!isLook && hasSponsors && <th>{t('control.jask.rehearse')}</th>}
            </tr>
          </thead>
          <tbody>
            {RACE_STATES.map((state) => (
              <StateRow key={state} state={state} mode={mode} hasSponsors={hasSponsors} />
            ))}
          </tbody>
        </table>
      </div>
      {isLook && <FormRows overlayKey="leaderboard" rows={pylonWipeLookRows} />}
      {isLook && <p className="jask-small">{t('control.jask.wipes.video.note')}</p>}
      {mode === 'setup' && (
        <p className="jask-small">
          {t(hasSponsors ? 'control.jask.wipes.note' : 'control.jask.wipes.noteNoSponsor')}
        </p>
      )}
    </StudioCard>
  );
}

/**
 * Stands below the component that uses it, which works because it is read on rendering, after the
 * whole module has run.
 */
const switchRows = [pylonWipeSwitch];

/**
 * The cells must match the header above. Setup with sponsors has four columns: state, wipe,
 * sponsor and rehearsal. Live with sponsors has three, as the partner's name moves under the
 * state. Without sponsors, and in the video mode, there are two.
 */
function StateRow({ state, mode, hasSponsors }: Props & { state: RaceState }) {
  const t = useTranslate();
  const rehearse = useRehearse();
  const label = t(stateNameKey(state));
  // Leaves only after the hooks above have run, so their order is the same in every mode.
  if (mode === 'video') {
    return (
      <tr>
        <th scope="row">{label}</th>
        <td>
          <StateWipeVideo state={state} label={label} />
        </td>
      </tr>
    );
  }
  return (
    <tr>
      <th scope="row">
        {label}
        {mode === 'live' && hasSponsors && <Follower state={state} />}
      </th>
      <td>
        <WipeSwitch state={state} label={label} />
      </td>
      {mode === 'setup' && hasSponsors && (
        <td>
          <BoardTakeoverStatePresetSelect
            state={state}
            label={t('control.jask.wipes.sponsorFor', { state: label })}
          />
        </td>
      )}
      {hasSponsors && (
        <td>
          <Button
            aria-label={t('control.jask.wipes.rehearseFor', { state: label })}
            onClick={() => rehearse({ kind: 'state', state })}
          >
            {t('control.jask.wipes.rehearse')}
          </Button>
        </td>
      )}
    </tr>
  );
}

/**
 * The switch for the wipe of one state. It is disabled while the switch for all wipes above the
 * table is off, but goes on showing its own setting.
 */
function WipeSwitch({ state, label }: { state: RaceState; label: string }) {
  const store = useSceneStore();
  const { config, setters } = useSceneConfig();
  // The row gets a function that reads the store, not a config, so it sees the values of the
  // moment it asks. It is built anew only for another state or store.
  const row = useMemo(() => stateWipeRow(state, () => store.read()), [state, store]);
  return (
    <SettingControl
      row={row}
      record={config}
      to={setters}
      label={label}
      disabled={!config.ovalPylon.cautionTakeover}
    />
  );
}

/** Whose piece comes after the flag. */
function Follower({ state }: { state: RaceState }) {
  const t = useTranslate();
  // Goes from the state to the id of the piece that follows it, and from there to the name.
  // Selecting just the name keeps the rest of the takeover out of it.
  const name = useSceneValue(({ boardTakeover }) => {
    const id = stateFollowPreset(boardTakeover, state);
    return boardTakeover.presets.find((one) => one.id === id)?.name;
  });
  // No name means that no preset has the id, so nothing is announced after the flag.
  if (name === undefined) return null;
  return <small> {t('control.jask.wipes.then', { name: shownName(t, name) })}</small>;
}
