/*
 * Shows one row of the team table for editing, and keeps no state of its own. Each committed
 * change goes up as just the fields that differ, and the parent finds the row by its kind and key.
 * Colours that are only being tried take a separate way up, which null ends. A generated badge is
 * made here and handed up like other changes, while for a logo from a file the row merely asks the
 * parent.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ColourField } from '../../../core/ui/ColourField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { typedCarNumber } from '../focusCar.ts';
import { monogramLogo, usualTeamColour } from './monogramLogo.ts';
import type { changeTeam, TeamEntry } from './teamTable.ts';

interface Props {
  row: TeamEntry;
  /**
   * The mark is handed on to the editor with the edit. Only colour commits give one, made of the
   * row's kind and key.
   */
  onChange: (fields: Parameters<typeof changeTeam>[2], mark?: string) => void;
  /** Shows them in the pictures; null ends that. */
  onTry: (fields: Parameters<typeof changeTeam>[2] | null) => void;
  onRemove: () => void;
  /**
   * Nothing comes back from this call; a chosen logo arrives later with the row itself.
   */
  onChooseLogo: () => void;
}

export function TeamRow({ row, onChange, onTry, onRemove, onChooseLogo }: Props) {
  const t = useTranslate();
  const { kind, key, color, logo } = row;
  // The same buttons stand in each row, so the spoken label names the row's key, which the tooltip
  // leaves out.
  const named = (words: string) => ({ 'aria-label': `${t(words)}: ${key}`, title: t(words) });
  return (
    <div className="bd-team">
      <Select
        size="s"
        label={`${t('control.te.teamKind')}: ${key}`}
        value={kind}
        options={[
          { value: 'byCarNumber', label: t('control.te.teamKeyCar') },
          { value: 'byTeam', label: t('control.te.teamKeyTeam') },
        ]}
        onChange={(next) => onChange({ kind: next })}
      />
      <TextField
        size="s"
        label={t('control.te.teamKeyPh')}
        placeholder={t('control.te.teamKeyPh')}
        value={key}
        onCommit={(text) => {
          // A team's name is only trimmed, while a car number has its own reading. An empty or
          // unchanged result is dropped here, so a row can't lose its key. A key that another row
          // already has gets past this point and is turned down by changeTeam.
          const name = kind === 'byCarNumber' ? typedCarNumber(text) : text.trim();
          if (name && name !== key) onChange({ key: name });
        }}
      />
      <ColourField
        label={`${t('control.te.teamColour')}: ${key}`}
        placeholder={usualTeamColour}
        value={color ?? ''}
        onCommit={(colour) => onChange({ color: colour || undefined }, `team-${kind}-${key}`)}
        onTry={(colour) => onTry(colour === null ? null : { color: colour })}
      />
      {logo ? (
        <button
          type="button"
          className="ui-btn quiet s i"
          {...named('control.te.teamLogoClear')}
          onClick={() => onChange({ logo: undefined })}
        >
          <img src={logo} alt="" />
        </button>
      ) : (
        <Button
          kind="quiet"
          size="s"
          icon="photo-plus"
          {...named('control.te.teamLogo')}
          onClick={onChooseLogo}
        />
      )}
      <Button
        kind="quiet"
        size="s"
        icon="wand"
        {...named('control.te.genBadge')}
        onClick={() => onChange({ logo: monogramLogo(key, color) })}
      />
      <Button kind="quiet" size="s" icon="x" {...named('control.te.teamRemove')} onClick={onRemove} />
    </div>
  );
}
