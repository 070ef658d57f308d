/*
 * Shows one picture of a bulk import as a list item and lets the operator correct whom it is for.
 * It keeps no state of its own: the row and its status come in as props, and each correction goes
 * out through onChange as a partial row. The badge follows the result of a finished attempt first
 * and the computed status after that.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { artFaultText } from './artFaultText.ts';
import type { ArtCandidate, ArtChoice, ArtStatus, ArtTarget } from './artImport.ts';
import type { ImportRow } from './useArtImport.ts';
import '../towerFormTexts.ts';

interface Props {
  row: ImportRow;
  status: ArtStatus;
  candidates: readonly ArtCandidate[];
  /** The car has a picture already. */
  replaces: boolean;
  disabled: boolean;
  /**
   * Takes just the fields that change. A new choice also sends result: null, so the badge falls
   * back from an earlier attempt to the computed status.
   */
  onChange: (part: Partial<ImportRow>) => void;
}

/** One picture, whom it is for, and what stands in the way. */
export function ArtImportRow({ row, status, candidates, replaces, disabled, onChange }: Props) {
  const t = useTranslate();
  const { fileName, thumb, choice, number, result, check } = row;
  const { target } = status;
  const isDone = result?.state === 'done';
  // The candidate is asked, not the target, because a typed number is written into the target.
  // Going by target.number, the field would vanish after the first digit typed.
  const needsNumber =
    choice === 'number' ||
    (target?.kind === 'driver' && !candidates.some((one) => one.custId === target.custId && one.number));
  // A result outranks the status: a stored picture reads as added though its status may still be
  // ready, and a result in another state reads as failed.
  const word = isDone ? 'added' : result ? 'failed' : status.status;
  // These four statuses are passed on unchanged from check.state, so here artFaultText gets a
  // check that has a fault to tell.
  const isFault = ['type', 'size', 'decode', 'dims'].includes(status.status);
  const tip = result?.state === 'error' ? result.text : isFault ? artFaultText(t, check) : undefined;
  const isGood = isDone || (!result && ['ready', 'skipped', 'checking'].includes(status.status));
  return (
    <li>
      {thumb ? <img src={thumb} alt="" /> : <i />}
      <span className="ui-cut" title={fileName}>
        {fileName}
      </span>
      <span title={tip}>
        <Badge tone={isGood ? 'plain' : 'warn'}>{t(`control.bulkArt.status.${word}`)}</Badge>
      </span>
      <span className="twf-target">
        {targetText(t, target)}
        {status.status === 'ready' && !isDone && replaces && ` ${t('control.bulkArt.replaces')}`}
      </span>
      {!isDone && (
        <span className="twf-assign">
          <Select<ArtChoice>
            size="s"
            label={t('control.bulkArt.reassign', { file: fileName })}
            value={choice}
            disabled={disabled}
            options={[
              { value: 'auto', label: t('control.bulkArt.choice.auto') },
              { value: 'skip', label: t('control.bulkArt.choice.skip') },
              { value: 'number', label: t('control.bulkArt.choice.num') },
              ...candidates.map(({ custId, name, number: own }) => ({
                value: `driver:${custId}` as const,
                label: own ? `${name} #${own}` : name,
              })),
            ]}
            onChange={(next) => onChange({ choice: next, result: null })}
          />
          {needsNumber && (
            <TextField
              size="s"
              label={t('control.bulkArt.numLabel', { file: fileName })}
              placeholder={t('control.bulkArt.numPh')}
              inputMode="numeric"
              maxLength={3}
              value={number}
              disabled={disabled}
              onChange={(text) => onChange({ number: text })}
            />
          )}
        </span>
      )}
    </li>
  );
}

/**
 * A skipped or unmatched picture has no target and shows a dash. A number target with nothing
 * typed yet shows the dash in place of its number.
 */
function targetText(t: Translate, target: ArtTarget | null): string {
  if (!target) return '-';
  if (target.kind === 'number') return t('control.bulkArt.target.number', { n: target.number || '-' });
  const { name, number } = target;
  return number ? t('control.bulkArt.target.driverNum', { name, n: number }) : name;
}
