/*
 * Asks for a new league's name and starting point and creates it, first turning the present set-up
 * into a league if there is none yet. The form is drawn inside `LeagueDialog`, which calls `add`
 * on submit and shows the text whose key it answers. Creation can take two steps, and the first
 * may succeed while the second fails, so `known` and the chosen start are brought up to date in
 * between and a second try goes on from there.
 */
import { useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Check } from '../../../../core/ui/Check.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { Select } from '../../../../core/ui/Select.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import {
  addLeague,
  type LeagueSnapshot,
  leagueOfSetup,
  loadLeagueSnapshot,
  nameFirstLeague,
} from '../../../../settings/setups/leagues.ts';
import { LeagueDialog, leagueNameLength } from './LeagueDialog.tsx';

interface Props {
  snapshot: LeagueSnapshot;
  /** What the present set-up is called until somebody names it. */
  firstName: string;
  onDone: (leagueId: string) => void;
  onCancel: () => void;
}

/** No league can be called like these. */
const BLANK = ':blank';
/**
 * Offered only while there is no league yet; `add` swaps it for a real id once the first league
 * exists.
 */
const CURRENT = ':current';
const OWN = ':own';

/**
 * From the error codes to the keys of their texts. A code that isn't listed gets `errFailed`.
 */
const refusals: Readonly<Record<string, string>> = {
  name: 'control.leagues.add.errName',
  no_session: 'control.leagues.add.errNoSession',
  copy_failed: 'control.leagues.add.errCopy',
};

/** A league beside the others. Before there is a second one, the present set-up becomes the first. */
export function AddLeagueDialog({ snapshot, firstName, onDone, onCancel }: Props) {
  const t = useTranslate();
  // Starts as the snapshot from the parent and is replaced after the first league is named; later
  // changes of the prop aren't taken over.
  const [known, setKnown] = useState(snapshot);
  const isFirst = known.entries.length === 0;
  const [first, setFirst] = useState(firstName);
  const [name, setName] = useState('');
  // Null until the operator picks something, so that the suggestion can follow the name being
  // typed.
  const [chosen, setStart] = useState<string | null>(null);
  const [withData, setWithData] = useState(false);
  // Whoever has saved a set-up of that name means it.
  const own = known.looseSetups.find((setup) => setup.toLowerCase() === name.trim().toLowerCase());
  // With a loose set-up `cup`, typing `Cup` suggests OWN; typing on to `Cup 2` falls back to
  // BLANK, even if OWN had been picked, since that option is gone. Any other pick stands whatever
  // the name is.
  const start = (chosen === OWN && !own ? null : chosen) ?? (own ? OWN : BLANK);
  const word = (key: string, vars = {}) => t(`control.leagues.add.${key}`, vars);

  async function add(): Promise<string | null> {
    // `setKnown` doesn't change `known` within this run, so the fresh snapshot is carried on in a
    // local variable.
    let leagues = known;
    if (isFirst) {
      const named = await nameFirstLeague(leagues, first);
      if (!named.ok) return refusals[named.error] ?? 'control.leagues.add.errFailed';
      leagues = await loadLeagueSnapshot();
      // Whoever tries again after a failure has a first league already.
      setKnown(leagues);
      // For the next try: CURRENT leaves the list once there is a league, so the selection moves
      // to that league's id.
      if (start === CURRENT) setStart(leagues.entries[0]?.league.id ?? BLANK);
    }
    // In this run `start` is still CURRENT, whatever `setStart` was told, and means the league
    // just made. BLANK matches no id, which leaves `copyOf` undefined and switches `withData` off,
    // even if it was ticked earlier.
    const copyOf =
      start === CURRENT ? leagues.entries[0] : leagues.entries.find(({ league }) => league.id === start);
    // A loose set-up becomes the league itself, under its saved name, and nothing is copied.
    const added =
      start === OWN && own
        ? await leagueOfSetup(leagues, own)
        : await addLeague(leagues, {
            name,
            copyOf: copyOf ?? null,
            withData: copyOf !== undefined && withData,
          });
    if (!added.ok) return refusals[added.error] ?? 'control.leagues.add.errFailed';
    onDone(added.entryId);
    return null;
  }

  return (
    <LeagueDialog
      title={word('title')}
      hint={word('hint')}
      words={{ go: word('go'), working: word('working') }}
      isComplete={name.trim() !== '' && (!isFirst || first.trim() !== '')}
      onSubmit={add}
      onClose={onCancel}
    >
      {isFirst && (
        <>
          <Line label={word('firstName')}>
            <TextField wide maxLength={leagueNameLength} value={first} onChange={setFirst} />
          </Line>
          <small>{word('firstHint')}</small>
        </>
      )}
      <Line label={word('name')}>
        <TextField wide maxLength={leagueNameLength} data-first value={name} onChange={setName} />
      </Line>
      <Line label={word('start')}>
        <Select
          value={start}
          options={[
            ...(own ? [{ value: OWN, label: word('ownSetup', { name: own }) }] : []),
            { value: BLANK, label: word('blank') },
            ...(isFirst ? [{ value: CURRENT, label: word('copyCurrent') }] : []),
            ...known.entries.map(({ league }) => ({
              value: league.id,
              label: word('copyOf', { name: league.name }),
            })),
          ]}
          onChange={setStart}
        />
      </Line>
      {start !== BLANK && start !== OWN && (
        <Check checked={withData} onChange={setWithData}>
          {word('withData')}
        </Check>
      )}
    </LeagueDialog>
  );
}
