/*
 * Draws a row of sector cells, of which the one being driven fills up over the best time. Its key
 * holds the start and the best time, so a change of either mounts it anew and measures again how
 * far it has come.
 */
import { type CSSProperties, useState } from 'react';
import type { FerroChips } from './ferroSectorChips.ts';

interface Props {
  chips: FerroChips;
  /** Of the session, seconds. */
  now: () => number | null;
}

export function FerroSectorChips({ chips: { spots, label, live }, now }: Props) {
  return (
    <span className="fe-sectors">
      {label && <small>{label}</small>}
      {spots.map(({ index, state }) =>
        live?.index === index && live.bestSec ? (
          <LiveChip
            key={`${index} ${live.startedAt} ${live.bestSec}`}
            {...live}
            bestSec={live.bestSec}
            now={now}
          />
        ) : (
          <i key={index} className={`e-${state}`} data-slot="sectorCell" />
        ),
      )}
    </span>
  );
}

/** Fills in the time of the best of the class. The browser runs it on its own. */
function LiveChip({ startedAt, bestSec, now }: { startedAt: number; bestSec: number; now: Props['now'] }) {
  // Read once per mount, as a later value would make the running fill jump. A clock that is
  // unknown or behind the start counts as nothing driven.
  const [driven] = useState(() => Math.max(0, (now() ?? startedAt) - startedAt));
  // 12 s into a best of 30 gives -12s; after 35 s it stays at -30s, the end of the fill.
  const style = { '--sec': `${bestSec}s`, '--driven': `${-Math.min(driven, bestSec)}s` } as CSSProperties;
  return <i className="e-live is-timed" style={style} data-slot="sectorCell" />;
}
