/*
 * Turns a flag moment into a lower third: the kind picks a panel, and each panel adds what the
 * race data says, such as the lap, the pit lane or the lead. Lap numbers come from `useRaceLap`
 * and become words in `useLapText`. The panels for green and for the safety car keep state from
 * the time they were mounted, so they rely on staying mounted while they are shown; the others
 * follow the live data alone.
 */
import './ferroSting.css';
import equal from 'fast-deep-equal';
import { type ReactNode, useEffect, useState } from 'react';
import { formatLapTime } from '#common/lib/timeText.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { FerroLowerThird } from '../../../kit/ferro/FerroLowerThird.tsx';
import {
  FerroFlagGlyph,
  FerroScLabel,
  FerroStat,
  FerroTitleBlock,
} from '../../../kit/ferro/ferroPanelParts.tsx';
import type { FerroFlagStingProps } from '../contracts.ts';
import texts from './texts.en.json' with { type: 'json' };
import { useRaceLap } from './useRaceLap.ts';

addTexts(texts);

/** A flag as a lower third of this look, with what it means for the race. */
export function FerroFlagSting({ kind, restart = false }: FerroFlagStingProps) {
  const t = useTranslate();
  const race = useRaceLap();
  const lapText = useLapText(race);
  switch (kind) {
    case 'caution':
      return <SafetyCar />;
    case 'green':
      return <Green restart={restart} />;
    case 'finalLap':
      return <FinalLap sub={lapText('overlay.sting.ferro.leaderOnLap')} />;
    case 'red':
      return (
        <FerroLowerThird tone="red" block={<FerroFlagGlyph />}>
          <FerroTitleBlock title={t('overlay.banner.redFlag')} sub={t('overlay.sting.ferro.raceSuspended')} />
        </FerroLowerThird>
      );
    case 'checkered':
      return <Chequered laps={race.distance} />;
  }
}

/** The text of the lap, with the length of the race where it is known; empty without a lap. */
function useLapText({ lap, of }: Omit<ReturnType<typeof useRaceLap>, 'distance'>): (key: string) => string {
  const t = useTranslate();
  return (key) => {
    if (lap === null) return '';
    // Each key needs a twin that ends in "Of" for races of known length: lap 12 of 30 with
    // "overlay.sting.ferro.lap" reads "overlay.sting.ferro.lapOf".
    return of === null ? t(key, { lap }) : t(`${key}Of`, { lap, of });
  };
}

const SC_IN_MS = 700;

/** At a restart the flag takes the place of the safety car. That it is one can be known a moment later. */
function Green({ restart }: { restart: boolean }) {
  const t = useTranslate();
  const lapText = useLapText(useRaceLap());
  // Fixed at mounting. If the restart becomes known later, the words change, but the safety car
  // does not come back over a flag that is already out.
  const [startsBehindSc] = useState(restart);
  const [isRestart, setRestart] = useState(restart);
  // Set during render, so React renders again with the new value before anything is painted. It
  // goes one way: when the prop falls back to false, the restart text stays.
  if (restart && !isRestart) setRestart(true);
  const [isGreen, setGreen] = useState(false);
  useEffect(() => {
    // The last argument is handed to `setGreen` when the timer fires. The timer runs for a plain
    // green too, where it changes nothing on screen.
    const timer = setTimeout(setGreen, SC_IN_MS, true);
    return () => clearTimeout(timer);
  }, []);
  // `before` has three states: the safety car label for the first 700 ms of a restart, then false,
  // and undefined for a green that never began behind the safety car.
  return (
    <GreenFlag
      sub={lapText(isRestart ? 'overlay.sting.ferro.restartLap' : 'overlay.sting.ferro.lap')}
      before={startsBehindSc ? !isGreen && <FerroScLabel label={t('overlay.sting.ferro.sc')} /> : undefined}
    />
  );
}

/** `before`: stands in the flag's place until it is out. */
function GreenFlag({ sub, before }: { sub: string; before?: ReactNode }) {
  const t = useTranslate();
  // An element in `before` makes the panel yellow and takes the place of the flag. Once it is
  // false the panel is green and the flag wipes in; with undefined the flag stands there from the
  // start, without the wipe. False and undefined must therefore not be merged.
  return (
    <FerroLowerThird
      tone={before ? 'yellow' : 'green'}
      block={
        before || (
          <span className={before === false ? 'ferro-sting-wipe' : undefined}>
            <FerroFlagGlyph />
          </span>
        )
      }
    >
      <FerroTitleBlock title={t('overlay.banner.greenFlag')} sub={sub} />
    </FerroLowerThird>
  );
}

function SafetyCar() {
  const t = useTranslate();
  const { lap, of } = useRaceLap();
  // The lap on which the safety car came out, as far as this panel knows. It may be null at
  // mounting; the first known lap is then taken and kept, while `lap` goes on counting.
  const [firstLap, setFirstLap] = useState(lap);
  if (firstLap === null && lap !== null) setFirstLap(lap);
  // The selector builds a new object for each message; the deep comparison keeps an unchanged one
  // from causing a render. Before the first session message the defaults apply.
  const { oneToGreen = false, pitLane } =
    useTopic('session', (session) => ({ oneToGreen: session.oneToGreen, pitLane: session.pitLane }), equal) ??
    {};
  // Reads the kept lap and not the current one, so the line goes on naming the lap of the
  // deployment.
  const deployed = useLapText({ lap: firstLap, of })('overlay.sting.ferro.deployedLap');
  const closed = pitLane?.state === 'closed' && t('overlay.ferro.pit.closed');
  // The count includes the first lap: out on lap 12, lap 14 shows 3. The lower bound of 1 holds if
  // the lap counter goes back. For the words, the coming green goes before an open pit lane, and
  // that before the lap with the closed pit lane.
  return (
    <FerroLowerThird
      tone="yellow"
      block={<FerroScLabel label={t('overlay.sting.ferro.sc')} />}
      side={
        lap !== null &&
        firstLap !== null && (
          <FerroStat label={t('overlay.sting.ferro.scLap')} value={String(Math.max(1, lap - firstLap + 1))} />
        )
      }
    >
      {oneToGreen ? (
        <FerroTitleBlock
          title={t('overlay.flags.safetyCar')}
          sub={t('overlay.sting.ferro.inThisLap')}
          subTone="signal"
        />
      ) : pitLane?.state === 'open' ? (
        <FerroTitleBlock
          title={t('overlay.flags.safetyCar')}
          sub={t('overlay.ferro.pit.open')}
          subTone="live"
        />
      ) : (
        <FerroTitleBlock
          title={t('overlay.flags.safetyCar')}
          sub={[deployed, closed].filter(Boolean).join(' · ')}
        />
      )}
    </FerroLowerThird>
  );
}

function FinalLap({ sub }: { sub: string }) {
  const t = useTranslate();
  // Zero stands for a lead that can't be told in seconds: no second car, one that is laps down, or
  // no gap yet. The value is undefined until standings arrive, and in both cases the stat is left
  // out.
  const gap = useTopic('standings', ({ cars }) => {
    const second = cars.find(({ position }) => position === 2);
    const behind = second && rowGaps(second, cars, 'field', false);
    return (behind?.gapLapsDown === 0 && behind.gapSec) || 0;
  });
  return (
    <FerroLowerThird
      tone="white"
      block={<FerroFlagGlyph />}
      side={
        gap !== undefined &&
        gap > 0 && <FerroStat label={t('overlay.sting.ferro.leadGap')} value={formatLapTime(gap, 2)} />
      }
    >
      <FerroTitleBlock title={t('overlay.progress.finalLap')} sub={sub} />
    </FerroLowerThird>
  );
}

function Chequered({ laps }: { laps: number | null }) {
  const t = useTranslate();
  const track = useTopic('session', (session) => session.trackName) ?? '';
  // An unknown track or race length is filtered out below, so no lone separator is left beside the
  // other part.
  const parts = [track.toUpperCase(), laps !== null && t('overlay.sting.ferro.laps', { n: laps })];
  return (
    <FerroLowerThird tone="chequer" block={null}>
      <FerroTitleBlock
        title={t('overlay.sting.ferro.chequeredFlag')}
        sub={parts.filter(Boolean).join(' · ')}
      />
    </FerroLowerThird>
  );
}
