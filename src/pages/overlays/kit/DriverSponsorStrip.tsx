/*
 * Shows the sponsor picked for a driver as text, as images or as partner logos. Text is rendered
 * directly, while pictures go through a component that holds the turn and shows one entry at a
 * time. That component is keyed by driver, rung and number of entries, so a change in one of them
 * remounts it and the turn starts again at 0. This also keeps a stored turn from pointing past the
 * end of a shorter list.
 */
import './kit.css';
import { type CSSProperties, useEffect, useState } from 'react';
import type { DriverSponsorPick } from '../../core/drivers/driverSponsor.ts';
import type { PartnerMark } from '../../core/logos/partnerMarks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { Picture } from './Picture.tsx';
import { useDriverSponsors } from './useDriverSponsors.ts';

interface Props {
  custId: number;
  className?: string;
  showCaption?: boolean;
}

/** The sponsor of the driver on screen; several take turns where the operator says so. */
export function DriverSponsorStrip({ custId, className, showCaption = false }: Props) {
  const pick = useDriverSponsors(custId);
  if (!pick) return null;
  return (
    <div
      className={className ? `dsp ${className}` : 'dsp'}
      data-kind={pick.kind}
      data-rung={pick.kind === 'partners' ? pick.rung : undefined}
    >
      {pick.kind === 'text' ? (
        pick.text
      ) : (
        // Another driver's sponsors begin with the first.
        <Turns key={`${custId} ${pick.rung} ${countOf(pick)}`} pick={pick} showCaption={showCaption} />
      )}
    </div>
  );
}

type PicturePick = Exclude<DriverSponsorPick, { kind: 'text' }>;

function Turns({ pick, showCaption }: { pick: PicturePick; showCaption: boolean }) {
  const index = useTurn(countOf(pick));
  if (pick.kind === 'images') return <Mark logo={pick.images[index]} />;
  const partner = pick.partners[index];
  // An empty partner list has no entry at index 0, so nothing is rendered.
  return partner && <PartnerLogo partner={partner} showCaption={showCaption} />;
}

function PartnerLogo({ partner, showCaption }: { partner: PartnerMark; showCaption: boolean }) {
  const { logo, knockout, scale, caption } = partner;
  // The variable is set just for scales other than 1; otherwise the stylesheet's own value stands.
  const style = scale === 1 ? undefined : ({ '--dsp-scale': scale } as CSSProperties);
  return (
    <span className="dsp-slot">
      {showCaption && caption && <span className="air-note">{caption}</span>}
      <Mark logo={logo} className={knockout ? 'is-knockout' : undefined} style={style} />
    </span>
  );
}

function Mark({ logo, className, style }: { logo?: string; className?: string; style?: CSSProperties }) {
  return (
    <Picture
      sources={[logo && resolveMediaPath(logo)]}
      className={className ? `dsp-mark ${className}` : 'dsp-mark'}
      style={style}
    />
  );
}

function countOf(pick: PicturePick): number {
  return pick.kind === 'images' ? pick.images.length : pick.partners.length;
}

/** Whose turn it is; always the first one's unless they rotate. */
function useTurn(count: number): number {
  // Null stands for "no rotation", so the effect below has one value to test for mode and
  // interval.
  const intervalMs = useSceneValue(({ driverSponsors: { rotation } }) =>
    rotation.mode === 'rotate' ? rotation.intervalMs : null,
  );
  const [turn, setTurn] = useState(0);
  const rotates = intervalMs !== null && count > 1;
  // A new interval or count clears the old timer and starts another, so two never advance the turn
  // at once; unmounting clears it too.
  useEffect(() => {
    if (!rotates) return;
    // The updater form reads the latest turn, so the timer needn't restart at each step. With
    // three entries it runs 0, 1, 2, 0.
    const timer = setInterval(() => setTurn((before) => (before + 1) % count), intervalMs);
    return () => clearInterval(timer);
  }, [rotates, intervalMs, count]);
  // The stored turn outlives a stop of the rotation, so 0 is returned explicitly; when rotation
  // resumes, it goes on from the stored one.
  return rotates ? turn : 0;
}
