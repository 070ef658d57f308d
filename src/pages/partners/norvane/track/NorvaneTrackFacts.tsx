/*
 * Shows the name, place, length and outline of the current track on a card, with a row of facts
 * below. `nvTrackFactsModel` turns the drawn profile, a few session fields, the pole sitter and
 * the card settings into ready texts, and the components lay them out. Names are shrunk to a given
 * room, whereas the row of facts is measured in the page and loses cells until it fits.
 */
import './trackFacts.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useEntrance } from '../../../overlays/kit/entrance.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvName } from '../../../overlays/kit/norvane/NvName.tsx';
import { useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { useNameRuler } from '../../../overlays/kit/useNameInRoom.ts';
import {
  MINI_OUTLINE,
  nvTrackFactsModel,
  type TrackFactCell,
  type TrackFactsModel,
  type TrackFactsSession,
} from './trackFactsModel.ts';
import { useNorvaneTrack } from './useNorvaneTrack.ts';
import { usePoleSitter } from './usePoleSitter.ts';

/** The track in one card, in the place of the driver's. Nothing on a track that isn't drawn. */
export function NorvaneTrackFacts() {
  // The key by track makes a new card when the track changes, and the mode lets the old one leave
  // before the new one enters.
  const profile = useNorvaneTrack();
  return (
    <AnimatePresence mode="wait">
      {profile && <Card key={profile.trackId} profile={profile} />}
    </AnimatePresence>
  );
}

function Card({ profile }: { profile: TrackProfile }) {
  // `factsOf` builds a new object for each payload, so the comparison by content is what spares
  // the card a render when other session fields change.
  const session = useTopic('session', factsOf, equal);
  const pole = usePoleSitter();
  const cards = useSceneValue((config) => config.norvaneCards, equal);
  const hasOutline = useCardParts('trackFacts')('outline');
  const entrance = useEntrance('card');
  // Stands after all hooks, which have to run in the same order in each render.
  if (!session) return null;
  // Without a length `km` is null: its box is left out, and name and place get a room of 700
  // instead of 500.
  const { name, loc, km, outline, cells } = nvTrackFactsModel(profile, session, pole, cards);
  const { width, height } = MINI_OUTLINE;
  return (
    <motion.div className="air-card nv-tf" data-slot="card" {...entrance}>
      <FrameCover overlay="norvane-track-facts" />
      <div className="air-solid nv-tf-top">
        <div className="nv-tf-track">
          <small>TRACK</small>
          {hasOutline && (
            <svg viewBox={`0 0 ${width} ${height}`} width={width} height={height} aria-hidden="true">
              <path pathLength={1} d={outline.d} />
              <circle cx={outline.sf[0]} cy={outline.sf[1]} r={4.5} />
            </svg>
          )}
        </div>
        <div className="nv-tf-what">
          <TrackName name={name} room={km === null ? 700 : 500} />
          {loc && <FittedText text={loc} room={km === null ? 700 : 500} size={19} slot="track" />}
        </div>
        {km !== null && (
          <div className="nv-tf-length">
            <small>LAP LENGTH</small>
            <b>
              {km}
              <small>KM</small>
            </b>
          </div>
        )}
      </div>
      {cells.length > 0 && <Cells cells={cells} />}
    </motion.div>
  );
}

/**
 * A session field that the model comes to need has to be picked here too, or its changes won't
 * reach the card.
 */
function factsOf(session: SessionPayload): TrackFactsSession {
  const { trackName, trackLengthM, trackNumTurns, trackCity, trackCountry } = session;
  return { trackName, trackLengthM, trackNumTurns, trackCity, trackCountry };
}

function TrackName({ name: { pre, core, post }, room }: { name: TrackFactsModel['name']; room: number }) {
  // The ruler measures the whole line as it will read; empty parts are dropped first, so that no
  // spare space counts towards the length.
  const words = [pre, core, post].filter(Boolean).join(' ');
  return (
    <span
      className="air-fit nv-tf-name"
      style={{ '--len': useNameRuler('norvane')(words), '--room': room, '--size': 34 } as CSSProperties}
      data-slot="headerTitle"
    >
      {pre && <span>{pre} </span>}
      <b>{core}</b>
      {post && <span> {post}</span>}
    </span>
  );
}

/**
 * The row itself stays mounted while cells leave it, which lets `useDropped` measure the same
 * element again.
 */
function Cells({ cells }: { cells: readonly TrackFactCell[] }) {
  const row = useRef<HTMLDivElement>(null);
  const dropped = useDropped(row, cells);
  return (
    <div ref={row} className="air-head nv-tf-cells">
      {cells
        .filter(({ key }) => !dropped.includes(key))
        .map(({ key, label, value, unit, name }) => (
          <span key={key} data-slot="statCell">
            <small data-slot="statLabel">{label}</small>
            <b data-slot="statValue">
              {name && (
                <span className="nv-tf-who">
                  <NvName name={name} last="span" />
                </span>
              )}
              {value}
              {unit && <span className="nv-lt">{unit}</span>}
            </b>
          </span>
        ))}
    </div>
  );
}

/** These can be missed, the first one most. */
const dispensable: readonly TrackFactCell['key'][] = ['opened', 'climb'];

/** What leaves the row whole, so that the others have room. */
function useDropped(row: RefObject<HTMLElement | null>, cells: readonly TrackFactCell[]) {
  // Names the cells by their keys, so a new value in the same cells doesn't start the count again.
  const set = cells.map(({ key }) => key).join();
  const [left, setLeft] = useState({ set, count: 0 });
  // A count that was found for other cells is worth nothing, so it reads as 0 in the very render
  // that brings the new set.
  const count = left.set === set ? left.count : 0;
  // Takes the first `count` of those present: with no 'opened' in the row, a count of 1 drops
  // 'climb'.
  const isDropped = dispensable.filter((key) => cells.some((cell) => cell.key === key)).slice(0, count);
  // Without a dependency list it measures after each render, and as a layout effect it does so
  // before the browser paints, so the overfull row isn't seen.
  useLayoutEffect(() => {
    const element = row.current;
    const isFull = element !== null && element.scrollWidth > element.clientWidth;
    // The limit ends the loop: after a count of 2 nothing more may go, even if the row is still
    // too full.
    if (isFull && count < dispensable.length) setLeft({ set, count: count + 1 });
  });
  // The letters of another font may have been wider.
  useEffect(() => {
    // Starts from the whole row again, as a narrower font may have room for what was dropped. The
    // object is new, so a render and a measurement follow even when the count was 0 already.
    const again = () => setLeft({ set, count: 0 });
    document.fonts.addEventListener('loadingdone', again);
    return () => document.fonts.removeEventListener('loadingdone', again);
  }, [set]);
  return isDropped;
}
