/*
 * Draws the two alternative data blocks of the career card: counts with an average finish, or a
 * list of recent results. Both get data already chosen by the card and leave out figures that are
 * zero or unknown. Track names are fitted to the measured room, and the block's own texts are
 * registered once when the module loads.
 */
import type { CareerEntry, RecentFormEntry } from '#common/domain/live/payloads.ts';
import { formatFixed } from '../../../core/texts/locale.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { useRoomUpTo } from '../../kit/useRoom.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** Starts, wins and what else there is to count, and the average finish below. */
export function CareerBlock({ line }: { line: CareerEntry }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Counts of zero get no cell. A missing `top5` becomes NaN, which is not greater than 0, so it
  // drops out by the same filter.
  const counts = [
    { key: 'starts', label: t('overlay.career.starts'), value: line.starts },
    { key: 'wins', label: t('overlay.career.wins'), value: line.wins },
    { key: 'top5', label: t('overlay.career.top5'), value: Number(line.top5) },
    { key: 'poles', label: t('overlay.career.poles'), value: line.poles },
  ].filter(({ value }) => value > 0);
  return (
    <div className="career-data">
      <header className="air-head" data-slot="header">
        <span className="air-say">{t('overlay.career.record')}</span>
        <span className="air-note">{line.category}</span>
      </header>
      <div className="air-solid air-cells career-counts">
        {counts.map(({ key, label, value }) => (
          <div key={key} data-stat={key} data-slot="statCell">
            <b className="air-big" data-slot="statValue">
              {formatFixed(locale, value)}
            </b>
            <span className="air-note" data-slot="statLabel">
              {label}
            </span>
          </div>
        ))}
      </div>
      {line.avgFinish > 0 && (
        <p className="air-head career-average" data-slot="punchline">
          <span>{t('overlay.career.avgFinish')}</span>
          <b className="air-big">{formatFixed(locale, line.avgFinish, 1)}</b>
        </p>
      )}
    </div>
  );
}

/** The last results, the newest first. */
export function FormBlock({ results }: { results: readonly RecentFormEntry[] }) {
  // The key of a row joins index and track, because a driver may have raced at the same track
  // twice. A start of 0 leaves out the note on the starting place, as no gain can be worked out
  // from it.
  const t = useTranslate();
  const n = results.length;
  if (n === 0) return null;
  return (
    <div className="career-data">
      <header className="air-head air-say" data-slot="header">
        {n === 1 ? t('overlay.career.lastFinish') : t('overlay.career.lastFinishes', { n })}
      </header>
      <ol className="air-solid career-form">
        {results.map((result, index) => (
          <li key={`${index} ${result.track}`} data-slot="statCell">
            <b className={result.finish === 1 ? 'air-big air-point' : 'air-big'} data-slot="statValue">
              {result.finish}
            </b>
            <Track name={result.track} />
            {result.start > 0 && <Start start={result.start} gained={result.start - result.finish} />}
          </li>
        ))}
      </ol>
    </div>
  );
}

/**
 * The measured span is the outer one, and the text inside is fitted to its room, at most 560 px.
 * The room is asked for with the name alone; a new division of the card comes in through the new
 * key of the whole block.
 */
function Track({ name }: { name: string }) {
  const [place, room] = useRoomUpTo(560, name);
  return (
    <span ref={place} className="career-track">
      <FittedText text={name} room={room} size={21} className="" />
    </span>
  );
}

/**
 * `gained` is start minus finish: from 14th to 28th is -14 and carries its own sign, from 9th to
 * 4th is 5 and gets a plus. With no change of place nothing is added.
 */
function Start({ start, gained }: { start: number; gained: number }) {
  const t = useTranslate();
  return (
    <span className="air-note" data-slot="statLabel">
      {t('overlay.career.started', { n: start })}
      {gained !== 0 && (
        <b className={gained > 0 ? 'is-up' : 'is-down'}>{gained > 0 ? `+${gained}` : gained}</b>
      )}
    </span>
  );
}
