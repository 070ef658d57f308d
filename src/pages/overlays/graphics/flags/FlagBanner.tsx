import './flagBanner.css';
import './flagTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useState } from 'react';
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import { bannerFlag } from '#common/race/cardContent.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { type OverlayCueState, useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useFinalLapCue } from '../../../logic/race/finalLapCue.ts';
import { endOfSessionKey } from '../../../logic/race/sessionEnd.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FerroFlagBanner } from './FerroFlagBanner.tsx';
import { type BannerFlag, endOfSessionNoteKey, FLAG_COPY, type FlagWords } from './flagCopy.ts';
import { type BannerShowing, useFlagEdgeBanner } from './useFlagEdgeBanner.ts';
import { useLeftLimit } from './useLeftLimit.ts';

/** It lies between these on the program page; beside a wide tower it begins later. */
const FROM_PX = 600;
const TO_PX = 1320;
/** Both signs, and air beside the words. */
const SIGNS_PX = 250;

/** Calls a new flag for a few seconds, and the flag that is out whenever the operator wants it. */
export function FlagBanner() {
  const themeId = useOverlayThemeId('flag-banner');
  const forced = useForcedShow();
  const showsNews = useSceneValue(({ popups }) => popups.flagBanner);
  const { flag, racing, ...of } = useBannerFlag();
  const edge = useFlagEdgeBanner(flag, racing, of);
  const news = showsNews && !(themeId === 'zeb' && edge?.flag === 'green') ? edge : null;
  const cued = useCuedFlag(useFrameCue(), { flag, news, ...of });
  const isFerro = themeId === 'ferro-signal';
  const sample: BannerShowing = {
    flag: (isFerro && (flag ?? 'green')) || 'yellow',
    key: -1,
    kind: 'race',
    session: '',
  };
  const showing = forced ? sample : (cued ?? news);

  const Call = isFerro ? FerroFlagBanner : FlagCall;
  const from = Math.max(FROM_PX, useLeftLimit(themeId));
  const style = { '--from': `${from}px`, '--room': TO_PX - from - SIGNS_PX } as CSSProperties;
  return <Call showing={showing} style={style} />;
}

/** The flag to call: also the last lap, for which not every simulator has one. */
function useBannerFlag() {
  const flag = useTopic('liveData', (live) => live.flag);
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const session = useTopic('session', epochSessionKey) ?? '';
  const phase = useTopic('session', ({ racePhase }) => racePhase);
  const localYellows = useSceneValue(({ localYellowFlags }) => localYellowFlags);
  const reading = useFinalLapCue(flag ?? 'none');
  return {
    flag: bannerFlag(flag, reading, localYellows),
    kind,
    session,
    racing: flag !== undefined && phase !== undefined && isRacing(kind, phase),
  };
}

interface Calls {
  flag: BannerFlag | null;
  kind: SessionKind;
  session: string;
  news: BannerShowing | null;
}

/** A short call keeps its flag also when it is taken in meanwhile; a hold goes with it, and comes with the next one. */
function useCuedFlag(cue: OverlayCueState, { flag, kind, session, news }: Calls): BannerShowing | null {
  const [last, setLast] = useState<BannerShowing | null>(null);
  const key = -1000 - cue.shot;
  const isSame = last?.key === key && (flag === null || flag === last.flag);
  const next = isSame ? last : flag ? { flag, key, kind, session } : last && { ...last, key };
  const called = cue.on && (flag || !cue.held) ? next : null;
  // What is still news then stays as it is, and doesn't come in anew.
  const cued = called ?? (last?.flag === news?.flag ? last : null);
  if (cued !== last) setLast(cued);
  return cued;
}

const leaving = { opacity: 0, y: -16, scale: 0.98 };

export interface FlagCallProps {
  showing: BannerShowing | null;
  style: CSSProperties;
}

function FlagCall({ showing, style }: FlagCallProps) {
  const t = useTranslate();
  const entrance = useEntrance('call');
  const exit = motionReduced() ? entrance.exit : leaving;
  // The next session may be on while the end of the last one is still called.
  const phase =
    useTopic('session', (now) => (epochSessionKey(now) === showing?.session ? now.racePhase : 'cooldown')) ??
    'unknown';
  const words = showing && bannerWords(showing, phase);
  const label = words ? t(words.labelKey) : '';
  return (
    <AnimatePresence>
      {showing && words && (
        <motion.div
          key={`${showing.key} ${showing.flag}`}
          className="air-call flag-call"
          style={style}
          data-flag={showing.flag}
          data-slot="card"
          role="status"
          {...entrance}
          exit={exit}
        >
          <FrameCover overlay="flag-banner" />
          <i data-slot="flagImage" />
          <div style={{ '--len': label.length } as CSSProperties}>
            <b className="air-say" data-slot="headerTitle">
              {label}
            </b>
            <p className="air-note" data-slot="subtitle">
              {t(words.subKey)}
            </p>
          </div>
          <i data-slot="flagImage" />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** The chequered flag ends practice and qualifying without a winner. */
function bannerWords({ flag, kind }: BannerShowing, phase: RacePhase): FlagWords {
  const endKey = flag === 'checkered' ? endOfSessionKey(kind) : null;
  return endKey ? { labelKey: endKey, subKey: endOfSessionNoteKey(phase) } : FLAG_COPY[flag];
}
