/*
 * Edits the bands that share out the air time among places. The parent holds the value: each edit
 * builds a complete new PositionBands and hands it to onChange, and the rows work the same way one
 * level down, each handing back a whole band. Totals, the rest and the list of issues are worked
 * out anew on each render. Wrong input is passed on and marked, not held back here.
 */
import type { PositionBands } from '#common/domain/scene/autoDirector.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { validatePositionBands } from '../../logic/race/positionBands.ts';
import { bandSets, LAST_PLACE, nextBand, readLastPlace } from './positionBandSets.ts';

/**
 * Places from and to, and a share as a fraction of 1. A to of null leaves the end open.
 */
type Band = PositionBands['bands'][number];

interface Props {
  /**
   * Null is shown as an empty list on the basis of the class. The first edit turns it into a real
   * value.
   */
  value: PositionBands | null;
  /** The director leaves them aside as the cars are chosen now. */
  inert: boolean;
  /**
   * Gets basis and bands together at each change, never a part of them.
   */
  onChange: (value: PositionBands) => void;
}

/** How much of the air time goes to which places. */
export function ScoreBandsEditor({ value, inert, onChange }: Props) {
  const t = useTranslate();
  const { basis, bands } = value ?? { basis: 'class', bands: [] };
  const issues = validatePositionBands(value);
  // A share that is not a finite number counts as 0. Otherwise a single one would make the total
  // and the rest NaN.
  const total = bands.reduce((sum, { share }) => sum + (Number.isFinite(share) ? share : 0), 0);
  // Shares of 0.5 and 0.3 leave about 0.2, shown as 20. With a total of 1.2 the rest is 0 and not
  // negative; the excess is left to the issues.
  const rest = Math.max(0, 1 - total);
  // Copies the list, so the ready sets, which are passed in here as they are, do not become part
  // of the config themselves.
  const set = (next: readonly Band[]) => onChange({ basis, bands: [...next] });
  // The next band is worked out before the click, from the bands and the rest. When there is none,
  // the button is disabled.
  const added = nextBand(bands, rest);
  return (
    <section className="ad-bands" aria-label={t('control.ad.bands')}>
      <div className="ad-bands-head">
        <h4 className="ui-caption" title={t('control.ad.bands.hint')}>
          {t('control.ad.bands')}
        </h4>
        <Segments
          size="s"
          label={t('control.ad.bands.basis')}
          value={basis}
          choices={[
            { value: 'class', label: t('control.ad.bands.basis.class') },
            { value: 'overall', label: t('control.ad.bands.basis.overall') },
          ]}
          onChange={(next) => onChange({ basis: next, bands })}
        />
      </div>
      {bands.length === 0 && <p className="ui-soft">{t('control.ad.bands.none')}</p>}
      <ul>
        {bands.map((band, index) => (
          <BandRow
            key={index}
            band={band}
            index={index}
            isWrong={issues.some((issue) => issue.band === index)}
            onChange={(next) => set(bands.with(index, next))}
            onRemove={() => set(bands.toSpliced(index, 1))}
          />
        ))}
      </ul>
      <div className="ad-keys">
        <Button size="s" icon="plus" disabled={!added} onClick={() => added && set([...bands, added])}>
          {t('control.ad.bands.add')}
        </Button>
        {Object.entries(bandSets).map(([id, ready]) => (
          <Button key={id} size="s" kind="quiet" onClick={() => set(ready)}>
            {t(`control.ad.bands.preset.${id}`)}
          </Button>
        ))}
        {bands.length > 0 && (
          <Button size="s" kind="quiet" onClick={() => set([])}>
            {t('control.ad.bands.clear')}
          </Button>
        )}
      </div>
      {bands.length > 0 && <p className="ui-soft">{t('control.ad.bands.rest', { pct: percent(rest) })}</p>}
      {issues.length > 0 && (
        <div role="alert">
          {issues.map(({ code, band }) => (
            <Message key={`${code} ${band}`}>
              {t(`control.ad.bands.err.${code}`, band === null ? { pct: percent(total) } : { n: band + 1 })}
            </Message>
          ))}
        </div>
      )}
      {inert && bands.length > 0 && <p className="ui-soft">{t('control.ad.bands.inert')}</p>}
    </section>
  );
}

/**
 * What a row needs of the editor. The index serves only to number the label of its remove button;
 * the editor has already bound it into both callbacks.
 */
interface RowProps {
  band: Band;
  index: number;
  isWrong: boolean;
  onChange: (band: Band) => void;
  onRemove: () => void;
}

/**
 * Each field hands back the whole band with one property replaced. The last place is a text field
 * because it may be empty: null is shown as an empty text, and readLastPlace turns the text back
 * into a place or null.
 */
function BandRow({ band, index, isWrong, onChange, onRemove }: RowProps) {
  const t = useTranslate();
  // The row shows whole percent but the band keeps its fraction until the field is committed:
  // 0.125 shows as 13, and committing 13 stores 0.13.
  const pct = percent(band.share);
  return (
    <li className={`ad-band ${isWrong ? 'bad' : ''}`} title={t('control.ad.bands.aim', { pct })}>
      <NumberField
        plain
        size="s"
        label={t('control.ad.bands.from')}
        value={band.from}
        min={1}
        max={LAST_PLACE}
        onCommit={(from) => onChange({ ...band, from })}
      />
      <span aria-hidden="true">–</span>
      <TextField
        size="s"
        label={t('control.ad.bands.to')}
        placeholder={t('control.ad.bands.end')}
        value={band.to === null ? '' : String(band.to)}
        onCommit={(text) => onChange({ ...band, to: readLastPlace(text) })}
      />
      <NumberField
        plain
        size="s"
        label={t('control.ad.bands.share')}
        value={pct}
        min={0}
        max={100}
        step={5}
        unit="%"
        onCommit={(next) => onChange({ ...band, share: next / 100 })}
      />
      <Button
        kind="quiet"
        size="s"
        icon="x"
        label={t('control.ad.bands.remove', { n: index + 1 })}
        onClick={onRemove}
      />
    </li>
  );
}

/**
 * Rounding also hides the noise of binary fractions: 0.29 * 100 is slightly below 29. Rounded rows
 * need not add up: three bands of a third show 33 each, 99 in all, while the rest shows 0.
 */
function percent(share: number): number {
  return Math.round(share * 100);
}
