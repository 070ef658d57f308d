/*
 * Puts the whole pylon together from live data and the scene's settings. Control runs one way: the
 * results and the head come first, the wipe follows from the head, the panes from the results, and
 * the looks, values and widths from the cars in the panes. The drawing then shows either the
 * results or the two panes, with wipes and partners' takeovers on top and the dock below. The
 * order of the hooks matters, since most of them take what an earlier one returned.
 */
import './pylon.css';
import { type CSSProperties, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { hasClassView } from '#common/domain/themes/lookup.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useFlagKnown } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { orderByClassAppearance } from '../../../logic/tower/pylonClassView.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { partnerForLogo } from '../takeovers/pylonSponsor.ts';
import { TowerTakeovers } from '../tower/TowerTakeovers.tsx';
import { usePopoutColumn } from '../tower/usePopoutColumn.ts';
import { type TowerField, useTowerField } from '../tower/useTowerField.ts';
import { useTowerRows } from '../tower/useTowerRows.ts';
import { allOfClasses } from './allOfClasses.ts';
import { PylonProgressBar } from './head/PylonProgressBar.tsx';
import { usePylonHead } from './head/usePylonHead.ts';
import { PylonBadgeRail } from './PylonBadgeRail.tsx';
import { PylonDockSlot } from './PylonDockSlot.tsx';
import { PylonPane } from './PylonPane.tsx';
import { PylonPopoutColumn } from './PylonPopoutColumn.tsx';
import { PylonStageResults } from './PylonStageResults.tsx';
import { PylonTakeoverMount } from './PylonTakeoverMount.tsx';
import { nameRoom, pylonWidth, valueWidth } from './pylonWidth.ts';
import { isRaceLatched } from './raceLatch.ts';
import { usePylonPanes } from './usePylonPanes.ts';
import { usePylonResultsPane } from './usePylonResultsPane.ts';
import { usePylonRows } from './usePylonRows.ts';
import { PylonFlagWipe } from './wipes/PylonFlagWipe.tsx';
import { PylonVideoWipe } from './wipes/PylonVideoWipe.tsx';
import { usePylonWipe } from './wipes/usePylonWipe.ts';

/**
 * One array for all renders, so the hook that gets it doesn't see a new list each time.
 */
const noColumns: readonly string[] = [];
/** The head is drawn in px of the picture. */
const ZOOM = 1.5;
/**
 * Taken off after the zoom is divided out: a tower 450 wide leaves 450 / 1.5 - 24 = 276 for the
 * head.
 */
const HEAD_PADDING_PX = 24;

/** The scoring pylon of a speedway: the first cars always, the others in turn, and the moments of the race over them. */
export function PylonTower() {
  const view = useTowerField(allOfClasses);
  // Until the flag is known, the one that is out already would look new.
  const isFlagKnown = useFlagKnown();
  const { session, rows } = view;
  // The inner component is mounted only with a session, a known flag and at least one car, so its
  // hooks can count on all three. If one of them goes, its state goes too and starts afresh later.
  return session && isFlagKnown && rows.cars.length > 0 && <Tower view={view} session={session} />;
}

function Tower({ view, session }: { view: TowerField; session: SessionPayload }) {
  const { field, flag, isMulticlass } = view;
  const themeId = useOverlayThemeId('leaderboard');
  const settings = useSceneValue(({ ovalPylon }) => ovalPylon);
  const partners = useSceneValue((config) => config.partners);
  const box = useSceneValue(({ layout }) => layout.leaderboard);
  const reduced = motionReduced(settings.reducedMotion);
  const raceFlag = useRaceFlag();
  // The id of the last play that the takeover reported; the head gets it as bandPlay, so that its
  // logo can answer.
  const [logoPlay, setLogoPlay] = useState(0);
  // State and not a plain ref: setting it draws again, and the cover report then gets the element.
  const [wrap, setWrap] = useState<HTMLElement | null>(null);
  useCoverReport('pylon-tower', wrap, true);

  const raceLatched = isRaceLatched(session, field, settings.resultsPane.rows);
  // A result of either kind takes the place of the rows; null brings them back.
  const results = usePylonResultsPane({
    settings: settings.resultsPane,
    session,
    flag,
    ready: true,
    raceLatched,
  });
  const isLatched = results?.kind === 'race';
  // The last argument holds only while race results are up and not yet official.
  const head = usePylonHead(view, session, settings, isLatched && !session.resultsOfficial);
  const { wipe, cue, videos, onFail } = usePylonWipe(view, session, head, settings, reduced);

  // Themes with a class view group the cars by class. This order feeds the panes and is also what
  // the results get as the order at the finish.
  const cars = hasClassView(themeId) ? orderByClassAppearance(view.rows.cars) : view.rows.cars;
  const cyclePageMs = useSceneValue(({ leaderboard }) => leaderboard.cyclePageMs);
  // The panes know of the results because both share the same height; resultRows says how many
  // results fit and replaces the number in the settings.
  const panes = usePylonPanes({ cars, settings, cyclePageMs, reduced, results });
  const { top, lower, paneClass } = panes;
  // The same view cut down to the cars in the two panes, top first, so looks and the popout deal
  // with the cars on show.
  const shown = { ...view, rows: { ...view.rows, cars: [...top, ...lower] } };

  const look = useTowerRows(shown);
  const inClass = usePlacesInClass();
  const hidesClass = useHideClass();
  // This gets the whole view and not the shown part, unlike the looks before it and the popout
  // after it.
  const pylonRows = usePylonRows(view, look, head.leader, settings);
  const popout = usePopoutColumn(shown, look, themeId, noColumns);

  const width = pylonWidth(themeId, settings.towerStyle, box?.w);
  // The column goes to the left of a tower placed beyond 960. Exactly 960 still gives the right,
  // and so does a missing box, which counts as 0.
  const placement = (box?.x ?? 0) > 960 ? 'left' : 'right';
  // Shared by the badge rail and the popout, so both follow the same slots and page transition as
  // the panes.
  const beside = { top, lower, paneClass, placement } as const;
  // Tags need a theme with a class view, a field of several classes and a scene that doesn't hide
  // them.
  const hasClassTags = hasClassView(themeId) && isMulticlass && !hidesClass;
  const valuePx = valueWidth(pylonRows.mode, settings);
  // The name gets the room that the value and the class tags leave, so the width of the value must
  // be known first.
  const namePx = nameRoom(width, valuePx, hasClassTags);

  // The panes, the results and the flag wipe are children of the video wipe, which can hold them
  // back while a video plays. The takeover mount stands outside it and stays mounted, but is
  // suppressed during a wipe, and it is quiet while stage results are up so that they can be read.
  return (
    <section
      ref={setWrap}
      className="pylon-wrap"
      style={
        {
          '--fit': panes.scale,
          '--tower-w': width,
          '--val': valuePx,
          '--name-px': namePx,
          '--top-rows': top.length,
          '--lower-rows': lower.length,
        } as CSSProperties
      }
      data-slot="tower"
      data-race-flag={raceFlag}
      data-style={settings.towerStyle}
      data-classes={hasClassTags ? '' : undefined}
      data-reduced={reduced ? '' : undefined}
    >
      <div ref={panes.towerRef} className="pylon-tower air-card">
        <header className="air-head pylon-head" data-slot="header">
          <PylonProgressBar
            settings={settings}
            session={session}
            flag={flag}
            leader={head.leader}
            texts={head.texts}
            model={head.model}
            room={width / ZOOM - HEAD_PADDING_PX}
            bandPartner={partnerForLogo(settings.sponsorLogo, partners)}
            bandPlay={logoPlay}
          />
        </header>
        <div className="pylon-rows">
          <PylonVideoWipe state={wipe} videos={videos} onFail={onFail}>
            {results ? (
              <PylonStageResults
                show={results}
                settings={{ ...settings.resultsPane, rows: panes.resultRows }}
                cars={field}
                latched={cars}
                byClass={inClass && isMulticlass}
              />
            ) : (
              <>
                <PylonPane
                  className="pylon-top10"
                  slot="topPane"
                  slots={top}
                  hasClassTags={hasClassTags}
                  namePx={namePx}
                  rowOf={pylonRows.rowOf}
                />
                {lower.length > 0 && (
                  <PylonPane
                    className={`pylon-lower ${paneClass}`}
                    slot="lowerPane"
                    slots={lower}
                    hasClassTags={hasClassTags}
                    namePx={namePx}
                    rowOf={pylonRows.rowOf}
                  />
                )}
                <PylonBadgeRail carIdx={pylonRows.badgeIdx} {...beside} />
                <PylonPopoutColumn popout={popout} settings={settings} {...beside} />
              </>
            )}
            <PylonFlagWipe wipe={wipe} head={head} session={session} settings={settings} />
          </PylonVideoWipe>
          <PylonTakeoverMount
            flag={flag}
            suppressed={wipe !== null}
            quiet={results?.kind === 'stage'}
            onEchoPlay={setLogoPlay}
            wipe={wipe}
            cue={cue}
          />
        </div>
        <PylonDockSlot dock={settings.dock} reduced={reduced} />
      </div>
      <TowerTakeovers looks={[themeId, 'pylon']} />
    </section>
  );
}
