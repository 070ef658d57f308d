/*
 * Decides whether a driver gets the championship badge and whether it appears as a picture or as
 * text. The operator's `show` setting is checked against the driver's row and the cut line; a
 * badge with neither a usable picture nor text is left out.
 */
import './kit.css';
import type { ChampionshipBadge } from '#common/domain/scene/championshipBadge.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { Picture } from './Picture.tsx';
import { useFirstPicture } from './pictures.ts';

type Row = Pick<DriverStandingsRow, 'aboveCut' | 'advancing' | 'eliminated'>;

interface Props {
  badge: ChampionshipBadge;
  /** The driver's in the championship; none for a driver who isn't in it. */
  row: Row | null | undefined;
  cutLine: number | null | undefined;
  className?: string;
  slot?: string;
}

/** Marks a driver as one of the championship's: by a picture, else by a short text. */
export function ChampionshipBadgeChip({ badge, row, cutLine, className, slot }: Props) {
  const text = badge.text.trim();
  const image = badge.imageUrl?.trim();
  const sources = [image && resolveMediaPath(image)];
  // Asked before the early return, because hooks must run in the same order on each render.
  const hasImage = useFirstPicture(sources) !== null;
  if (!isShown(badge.show, row ?? null, cutLine ?? null) || !(hasImage || text)) return null;
  return (
    <span
      className={className ? `champ-badge ${className}` : 'champ-badge'}
      data-kind={hasImage ? 'image' : 'text'}
      data-show={badge.show}
      data-slot={slot}
    >
      <Picture sources={sources} alt={text}>
        {text}
      </Picture>
    </span>
  );
}

/**
 * "always" needs no row; the other modes refuse a missing or eliminated driver. "aboveCut" also
 * needs a known cut line: with null, even an advancing driver gets no badge.
 */
function isShown(show: ChampionshipBadge['show'], row: Row | null, cutLine: number | null): boolean {
  if (show === 'always') return true;
  if (!row || row.eliminated) return false;
  return show === 'inField' || (show === 'aboveCut' && cutLine !== null && (row.advancing || row.aboveCut));
}
