/*
 * Lists the finishers of a stage or of the race where the tower's rows would be. The rows are
 * worked out once from the result, the field and the order at the finish; faces and championship
 * points are then looked up for them. Points are matched to rows by index, so both lists must keep
 * the same order and length, unless the list of points is empty. Each row finds its own colours,
 * number art and short name.
 */
import './pylonTexts.ts';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { surnameInField } from '../../../core/drivers/names.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NO_CLASS, useClassStyle } from '../../kit/classStyle.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { PylonName } from './PylonName.tsx';
import { type PylonResultRow, projectedPointsGain, pylonResultRows } from './resultRows.ts';
import type { ResultsShow } from './usePylonResultsPane.ts';

interface Props {
  show: ResultsShow;
  settings: ResultsPane;
  cars: readonly StandingsCar[];
  /** The order at the finish. */
  latched: readonly StandingsCar[];
  /**
   * Passed on to pylonResultRows, which settles the rows and their positions.
   */
  byClass: boolean;
}

/** Who won a stage, or the race, in place of the tower's rows. */
export function PylonStageResults({ show, settings, cars, latched, byClass }: Props) {
  const t = useTranslate();
  const rows = pylonResultRows(show, { cars, latched, rows: settings.rows, byClass });
  // Points are asked for after a race only, and only if the settings want them.
  const points = usePoints(rows, show.kind === 'race' && settings.points);
  const profiles = useDriverProfiles();
  // With headshots switched off each face is null, so data-faces is left out as well.
  const faceOf = ({ custId }: PylonResultRow) =>
    settings.headshots ? headshotUrl(custId, profileOf(profiles, custId)?.photoHash) : null;
  // An empty result still counts as one row in --prs-rows. The attributes for faces and points are
  // present if at least one row has them, so a row without its own can still be laid out like the
  // others.
  return (
    <div
      className="pylon-results"
      data-kind={show.kind}
      data-faces={rows.some(faceOf) ? '' : undefined}
      data-points={points.length > 0 ? '' : undefined}
      style={{ '--prs-rows': Math.max(1, rows.length) } as CSSProperties}
    >
      {show.kind === 'stage' && (
        <div className="air-head air-say prs-cap" data-slot="headerTitle">
          {t('overlay.pylon.results.stageCaption', { n: show.entry.stage })}
        </div>
      )}
      <ol className="prs-list">
        {rows.map((row, index) => (
          <ResultRow
            key={row.key}
            row={row}
            index={index}
            face={faceOf(row)}
            hasTeamRail={settings.teamColorRows}
            points={points[index]}
          />
        ))}
      </ol>
    </div>
  );
}

interface RowProps {
  row: PylonResultRow;
  index: number;
  face: string | null;
  hasTeamRail: boolean;
  /**
   * Undefined leaves the cell out, while 0 is a known gain and is shown.
   */
  points: number | undefined;
}

/**
 * A component of its own, since its hooks can't be called in the loop over the rows.
 */
function ResultRow({ row, index, face, hasTeamRail, points }: RowProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const artOf = useNumberArt({ withBuiltIn: true });
  const teamColor = useTopic('session', ({ theme }) => lookupByCar(theme?.teamTable, row.car)?.color);
  const name = surnameInField(row.name, useNamesakes()).toUpperCase();
  // An empty colour falls back too, which ?? would let through.
  const classColour = row.car?.classColor || NO_CLASS;
  // Without team rails this is false and no --team is set. With them, a car that has no team
  // colour takes that of its class.
  const rail = hasTeamRail && (teamColor ?? classColour);
  return (
    <li
      className="air-row prs-row"
      style={
        {
          ...classStyle(classColour),
          ...(rail && { '--team': rail }),
          '--i': index,
        } as CSSProperties
      }
      data-slot="row"
    >
      <i className="air-rail pp-rail" />
      <span className="air-pos pp-pos" data-slot="position">
        <b>{row.position}</b>
      </span>
      <span className="pp-num">
        <NumberPlate carNumber={row.carNumber} art={artOf(row)} className="pp-numart" />
      </span>
      <span className="prs-face">
        <Picture sources={[face]} />
      </span>
      <PylonName name={name} />
      {points !== undefined && (
        <span className="air-num pp-val" data-slot="statCell">
          {t(points === 1 ? 'overlay.pylon.results.pt' : 'overlay.pylon.results.pts', { n: points })}
        </span>
      )}
    </li>
  );
}

/** What the race adds for each row; an empty list while that isn't asked or known. */
function usePoints(rows: readonly PylonResultRow[], isAsked: boolean): readonly (number | undefined)[] {
  // The selector builds a new array each time; comparing by content keeps equal gains from drawing
  // the list again.
  const gains = useTopic(
    'championship',
    ({ standings }) => rows.map(({ custId }) => projectedPointsGain(standings, custId)),
    equal,
    isAsked,
  );
  // One known gain is enough to return the whole list, gaps included, because the caller reads it
  // by index: [5, undefined, 3] leaves just the second row without points. If no gain is known,
  // the list is empty and data-points is left out.
  return isAsked && gains?.some((gain) => gain !== undefined) ? gains : [];
}
