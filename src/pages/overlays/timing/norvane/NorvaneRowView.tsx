import { type CSSProperties, memo } from 'react';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { initialOf } from '#common/race/driverNames.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { NvStopwatchIcon, NvTriangle } from '../../kit/norvane/NvIcons.tsx';
import { splitNvName } from '../../kit/norvane/nvText.ts';
import { useIsCommonTiny, useNameRuler, useOwnLetters } from '../../kit/useNameInRoom.ts';
import type { PlaceChange } from '../tower/contracts.ts';
import type { NorvaneRow } from './norvaneRows.ts';

interface Props {
  carIdx: number;
  /** From the top, 0 first. */
  index: number;
  place: string;
  carNumber: string;
  driverName: string;
  isLeader: boolean;
  isWinner: boolean;
  /** Places are left out between this row and the one above. */
  isAfterGap: boolean;
  outWord: NorvaneRow['outWord'];
  inPits: boolean;
  gap: string | null;
  isFastest: boolean;
  change: PlaceChange | null;
  /** Places won, lost ones below 0; null while none are told. */
  delta: number | null;
  /** Null for a car that isn't followed. */
  followStyle: Leaderboard['followHighlight'] | null;
  /** See `teamColour`. */
  colour: string;
  /** See `classStyle`; the same object while nothing changes. */
  classStyle: CSSProperties;
  tracks: string | undefined;
  isOn: (part: NorvaneCardPart<'tower'>) => boolean;
  /** Of a name without a tag, px. */
  nameRoom: number;
  /** Of the tower, which is drawn smaller than its sizes say. */
  scale: number;
}

/** Type size on the screen, and how much wider than the narrowest the letters of whole names are. */
const NAME_PX = 19;
const LEAST_WIDTH = 1.1;
/** Beside the sign of the fastest lap. */
const TAG_PX = 62;

export const NorvaneRowView = memo(function NorvaneRowView(row: Props) {
  const { index, isOn, delta, change } = row;
  const { first, last } = splitNvName(row.driverName);
  const isPit = row.inPits && isOn('pit');
  const hasTag = row.isFastest && isOn('fastestTag');
  const whole = row.nameRoom * row.scale;
  const room = whole - (hasTag ? TAG_PX : 0) * row.scale;
  const wide = useNameRuler('norvane');
  const isLong = LEAST_WIDTH * wide(`${first} ${last}`) > useOwnLetters('norvane', NAME_PX)(whole);
  // A long name would be much narrower than those around it, or alone with an initial.
  const hasInitials = useCommonMost(`initials ${whole}`, isLong ? 1 : 0) > 0;
  const shownFirst = !first || !isOn('firstName') ? '' : hasInitials ? `${initialOf(first)}.` : first;
  const name = `${shownFirst} ${last}`.trim();
  const isTiny = useIsCommonTiny('norvane', `name ${whole}`, wide(name), room);
  const states = [
    'air-row row',
    index < 3 && !row.outWord && 'top3',
    row.followStyle && 'is-followed is-focus',
    row.isFastest && 'is-fl',
    isPit && 'is-pit',
    row.outWord && 'is-out',
    change && (change === 'up' ? 'fx-up' : 'fx-dn'),
  ];
  const style = {
    ...row.classStyle,
    '--i': index,
    '--tc': row.colour,
    '--len': wide(name, isTiny ? 'is-tiny' : ''),
    gridTemplateColumns: row.tracks,
  } as CSSProperties;
  return (
    <div
      className={states.filter(Boolean).join(' ')}
      style={style}
      data-row={row.carIdx}
      data-slot="row"
      data-stripe={index % 2}
      data-fhl={row.followStyle ?? undefined}
    >
      <i className="air-rail" />
      <span className="air-pos pos" data-slot="position">
        {row.place}
      </span>
      {isOn('changes') && (
        <span className={delta ? `dlt on ${delta > 0 ? 'd-up' : 'd-dn'}` : 'dlt'}>
          {delta && (
            <>
              <NvTriangle up={delta > 0} />
              {Math.abs(delta)}
            </>
          )}
        </span>
      )}
      {isOn('number') && (
        <span className="num">
          <NumberPlate carNumber={row.carNumber} />
        </span>
      )}
      <span
        className={['air-name nm', hasTag && 'has-tag', isTiny && 'is-tiny'].filter(Boolean).join(' ')}
        data-slot="driverName"
      >
        <span>
          {inOwnDirection(
            name,
            <>
              {shownFirst && <span className="fn">{shownFirst} </span>}
              <b className="ln">{last}</b>
            </>,
          )}
        </span>
      </span>
      <span className="air-num gap">
        {isOn('gap') && !isPit && (
          <span className={row.isLeader && !row.outWord ? 'gv lead' : 'gv'} data-slot="gap">
            {gapText(row)}
          </span>
        )}
        {isPit && (
          <b className="air-tag pitc" data-slot="pitCell">
            PIT
          </b>
        )}
      </span>
      {row.isAfterGap && <i className="lb-gap" />}
      {hasTag && (
        <b className="flc">
          <NvStopwatchIcon />
          FL
        </b>
      )}
    </div>
  );
});

function gapText({ outWord, isLeader, isWinner, gap }: Props): string | null {
  if (outWord) return outWord;
  if (isLeader) return isWinner ? 'WINNER' : 'LEADER';
  return gap;
}
