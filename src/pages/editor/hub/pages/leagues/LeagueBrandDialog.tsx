/*
 * Edits the name, the viewers' texts and the colour of one league in a form of `LeagueDialog`. The
 * values are copied into state when the dialog mounts, and nothing is written until `save` runs.
 * Saving stores the league first and then passes the old and the new brand to `giveLeagueBrand`.
 */
import { useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { ColourField } from '../../../../core/ui/ColourField.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import { editLeague, type LeagueBrand, type LeagueEntry } from '../../../../settings/setups/leagues.ts';
import { giveLeagueBrand } from '../../../look/giveLeagueBrand.ts';
import { LeagueDialog, leagueNameLength } from './LeagueDialog.tsx';

interface Props {
  /**
   * Supplies the starting values only: if it changes while the dialog is open, the fields keep
   * what they hold. `save` uses the present one.
   */
  entry: LeagueEntry;
  liveId: string | null;
  onClose: () => void;
}

/** With the letters that graphics have room for. */
const fields = [
  { field: 'leagueName', label: 'leagueName', length: 80 },
  { field: 'leagueShortName', label: 'shortName', length: 12 },
  { field: 'season', label: 'season', length: 40 },
] as const;

/** The names and the colour of a league that isn't live. */
export function LeagueBrandDialog({ entry, liveId, onClose }: Props) {
  const t = useTranslate();
  const [name, setName] = useState(entry.league.name);
  const { leagueName, leagueShortName, season, teamColor } = entry.theme.brand;
  // Just the four values that this form edits are taken out of the theme's brand.
  const [brand, setBrand] = useState<LeagueBrand>({ leagueName, leagueShortName, season, teamColor });
  const word = (key: string) => t(`control.leagues.brand.${key}`, { name: entry.league.name });
  // Compares with the name before this keystroke. If both are `Cup`, typing `Cup A` changes both;
  // if viewers see `Cup TV`, only the league's own name changes. Making the two equal again ties
  // them together again.
  const rename = (next: string) => {
    // One name goes on being one, until he gives viewers another.
    if (brand.leagueName === name) setBrand({ ...brand, leagueName: next });
    setName(next);
  };
  // The order matters: a refused edit returns before `giveLeagueBrand` is reached. If that second
  // call throws, `LeagueDialog` shows the general failure and stays open, with the league already
  // stored.
  const save = async () => {
    const answer = await editLeague(entry, liveId, name, brand);
    // Only a bad name has a text of its own; other errors share the general one.
    if (!answer.ok) return `control.leagues.add.${answer.error === 'name' ? 'errName' : 'errFailed'}`;
    await giveLeagueBrand(entry.league.id, entry.theme.brand, brand);
    onClose();
    // Null tells `LeagueDialog` that there is nothing to refuse.
    return null;
  };
  return (
    <LeagueDialog
      title={word('title')}
      hint={word('hint')}
      words={{ go: word('save'), working: word('save') }}
      isComplete={name.trim() !== ''}
      onSubmit={save}
      onClose={onClose}
    >
      <Line label={word('name')}>
        <TextField wide maxLength={leagueNameLength} data-first value={name} onChange={rename} />
      </Line>
      {fields.map(({ field, label, length }) => (
        <Line key={field} label={word(label)}>
          <TextField
            wide
            maxLength={length}
            value={brand[field] ?? ''}
            onChange={(text) => setBrand({ ...brand, [field]: text })}
          />
        </Line>
      ))}
      <Line label={t('control.themes.brandColour')}>
        <ColourField
          value={brand.teamColor ?? ''}
          placeholder="#000000"
          onCommit={(teamColor) => setBrand({ ...brand, teamColor })}
        />
      </Line>
      <small>{word('more')}</small>
    </LeagueDialog>
  );
}
