/*
 * Fills the picture with a board on the coming track: the map, a panel of texts and facts, and the
 * height profile where there is one. `Intro` gathers the profile, session, scene texts, round and
 * pole sitter into one model, from which the texts and the sector borders are taken. The borders
 * feed the map and chart through `trackArt`, and again the hook that animates the lap, so that
 * drawing and movement agree. The same `has` decides for the map, the panel and the chart which
 * parts are shown.
 */
import './trackIntro.css';
import equal from 'fast-deep-equal';
import { AnimatePresence } from 'motion/react';
import { type CSSProperties, useMemo, useRef } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { trackIntroTextsApply } from '#common/domain/scene/norvane/trackIntro.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvName } from '../../../overlays/kit/norvane/NvName.tsx';
import { nvLogoUrl } from '../../../overlays/kit/norvane/nvPictures.ts';
import { NORVANE_BLUE, NORVANE_RED } from '../../../overlays/kit/norvane/teamColour.ts';
import { type HasPart, useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { useNameRuler } from '../../../overlays/kit/useNameInRoom.ts';
import { NvBoard } from '../NvBoard.tsx';
import { ElevationChart } from './ElevationChart.tsx';
import { TrackMap } from './TrackMap.tsx';
import { trackArt } from './trackArt.ts';
import { nvTrackModel, type TrackIntroModel, type TrackIntroSession } from './trackIntroModel.ts';
import { useHeadlineSize } from './useHeadlineSize.ts';
import { useLapDrawing } from './useLapDrawing.ts';
import { useNorvaneTrack } from './useNorvaneTrack.ts';
import { usePoleSitter } from './usePoleSitter.ts';

/** By sector, in the order of the lap. */
const sectorColours = [NORVANE_RED, '#ffffff', NORVANE_BLUE] as const;
const head = { kicker: 26, title: 68, room: 1560 } as const;
const rings = { cx: 800, cy: 420, n: 26, step: 24, seed: 2.4, sx: 1.4, w: 1.2, opacity: 0.35 } as const;

/** Introduces the track before a race, over the whole picture. Nothing on a track that isn't drawn. */
export function NorvaneTrackIntro() {
  // Both have to be there before anything shows. The intro is keyed by track, and as no mode is
  // set, that of a new track enters while the former one leaves.
  const profile = useNorvaneTrack();
  const session = useTopic('session', introSession, equal);
  return (
    <AnimatePresence>
      {profile && session && <Intro key={profile.trackId} profile={profile} session={session} />}
    </AnimatePresence>
  );
}

/**
 * Builds a new object at each payload, so the caller compares by content; a field that changed all
 * the time would defeat that and render the intro over and over.
 */
function introSession(session: SessionPayload): TrackIntroSession & { trackId: number } {
  const { trackId, trackName, trackLengthM, trackNumTurns, trackCity, trackCountry, sectorStartPct } =
    session;
  const { sessionKind, racePhase, sessionLapsScheduled, sessionLapsTotal, countdownBinding } = session;
  return {
    trackId,
    trackName,
    trackLengthM,
    trackNumTurns,
    trackCity,
    trackCountry,
    sectorStartPct,
    sessionKind,
    racePhase,
    sessionLapsScheduled,
    sessionLapsTotal,
    countdownBinding,
    // It counts down, and the intro tells no time.
    sessionTimeRemainingSec: null,
  };
}

function Intro({ profile, session }: { profile: TrackProfile; session: TrackIntroSession }) {
  const pole = usePoleSitter();
  // Texts written for another track are read as null, so the model goes without them. The selector
  // returns a fresh object each time, hence `equal`.
  const { texts, round, seriesName } = useSceneValue(
    ({ norvaneTrackIntro, norvaneSeries, leagueSchedule }) => ({
      texts:
        norvaneTrackIntro && trackIntroTextsApply(norvaneTrackIntro, profile.trackId)
          ? norvaneTrackIntro
          : null,
      round: roundForTrack(leagueSchedule.rounds, profile.trackId),
      seriesName: norvaneSeries?.name,
    }),
    equal,
  );
  const has = useCardParts('trackIntro');
  const model = nvTrackModel(profile, session, texts, round, pole, seriesName);
  // The starts of the second and third sector; the first starts with the lap, so two borders make
  // three sectors, one for each colour.
  const [second, third] = model.sectors;
  // Depends on the two numbers and not on the array around them, so the art is kept when the model
  // is built again with the same borders.
  const art = useMemo(() => trackArt(profile, [second, third]), [profile, second, third]);
  // Wraps map, panel and chart together, which gives `useLapDrawing` one element under which it
  // finds what it moves.
  const stage = useRef<HTMLDivElement>(null);
  useLapDrawing(stage, profile, model.sectors);
  return (
    <NvBoard
      overlay="norvane-track-intro"
      className="nv-ti"
      head={head}
      rings={rings}
      kicker={has('kicker') ? model.kicker : ''}
      title={model.title}
      titleEm={model.titleEm}
      corner={has('logo') && <img src={nvLogoUrl()} alt="Norvane" draggable={false} />}
    >
      <div ref={stage}>
        <TrackMap art={art} colours={sectorColours} has={has} />
        <Panel model={model} has={has} />
        {has('profile') && art.elev && (
          <ElevationChart
            art={art.elev}
            splits={model.sectors}
            colours={sectorColours}
            isSurveyed={profile.source === 'osm+srtm'}
          />
        )}
      </div>
    </NvBoard>
  );
}

/** Of 560 px: capitals are wider. */
const CAPITALS_ROOM = 470;
/** Beside the padding of a fact. */
const FACT_ROOM = 152;

/**
 * Lays out the texts, each under its own switch and left out when it has nothing to say. The
 * figures of a fact are sized by a count of letters: '3.600' with the unit 'KM' makes 5 + 2 × 0.6
 * + 1 = 7.2, as a unit's letters count for 0.6 and one more is added to spare. A fact without a
 * unit adds 0 for it.
 */
function Panel({ model, has }: { model: TrackIntroModel; has: HasPart<'trackIntro'> }) {
  // Called up here and not in the pole row, since that row may be missing and a hook may not; the
  // function it returns can be used anywhere below.
  const wide = useNameRuler('norvane');
  const { title, titleEm, loc, headline, tag, facts, pole } = model;
  // Without a round of the season the track is what the title says, too.
  const isTitle = headline[0] === title && headline[1] === titleEm;
  // A size of null leaves the heading to the stylesheet. A number sets the line height as well, so
  // that two lines shrink together with their letters. The ref stays empty while the heading is
  // left out.
  const { ref, size: fontSize } = useHeadlineSize(headline);
  return (
    <div className="nv-ti-panel">
      {has('location') && loc && (
        <FittedText text={loc} room={CAPITALS_ROOM} size={21} className="nv-ti-loc" slot="track" />
      )}
      {!isTitle && (
        <h2 ref={ref} style={fontSize === null ? undefined : { fontSize, lineHeight: `${fontSize}px` }}>
          {headline[0]}
          {headline[1] && <br />}
          {headline[1]}
        </h2>
      )}
      {has('tag') && tag && <FittedText text={tag} room={560} size={26} className="nv-ti-tag" />}
      {has('facts') && (
        <div className="nv-ti-facts">
          {facts.map(({ label, value, unit }, index) => (
            <span key={index} style={{ '--i': index } as CSSProperties} data-slot="statCell">
              <small data-slot="statLabel">
                <FittedText text={label} room={FACT_ROOM * 0.85} size={16} className="" />
              </small>
              <b
                className="air-fit"
                style={
                  {
                    '--len': value.length + (unit?.length ?? 0) * 0.6 + 1,
                    '--room': FACT_ROOM,
                    '--size': 36,
                  } as CSSProperties
                }
                data-slot="statValue"
              >
                {value}
                {unit && <i>{unit}</i>}
              </b>
            </span>
          ))}
        </div>
      )}
      {has('pole') && pole && (
        <div className="nv-ti-pole">
          <b>POLE</b>
          <span>
            <small>
              <FittedText text={pole.label} room={245} size={16} className="" />
            </small>
            <span
              className="air-fit"
              style={{ '--len': wide(pole.name), '--room': 290, '--size': 27 } as CSSProperties}
            >
              <NvName name={pole.name} />
            </span>
          </span>
          <b>{pole.time}</b>
        </div>
      )}
      {has('legend') && (
        <div className="nv-ti-legend">
          {sectorColours.map((colour, index) => (
            <span key={colour}>
              <i style={{ background: colour }} />
              SECTOR {index + 1}
            </span>
          ))}
        </div>
      )}
    </div>
  );
}
