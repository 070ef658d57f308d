import './people.css';
import './peopleTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { Sponsors } from '#common/domain/scene/partners/sponsors.ts';
import { strapImages } from '#common/domain/scene/partners/strapImages.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { Picture } from '../../kit/Picture.tsx';

const MIN_MS = 2000;
const SLIDE_PX = 48;

/** Who makes the broadcast possible, one logo at a time. */
export function SponsorStrap() {
  useSceneClass('sponsor-scene');
  const t = useTranslate();
  const entrance = useEntrance('card');
  const { enabled, intervalMs, transition, bare } = useSceneValue(({ sponsors }) => sponsors, equal);
  const themeId = useSessionThemeId();
  const logos = useSceneValue((config) => strapImages(config, themeId), equal).map(resolveMediaPath);
  const index = useTurns(enabled ? logos.length : 0, intervalMs);
  return (
    <AnimatePresence>
      {enabled && logos.length > 0 && (
        <motion.section className={bare ? 'spon spon--bare' : 'air-card spon'} {...entrance}>
          <FrameCover overlay="sponsors" />
          {!bare && (
            <header className="air-head air-say people-head">{t('overlay.sponsor.officialPartners')}</header>
          )}
          <div className={bare ? 'spon-stage' : 'air-solid spon-stage'}>
            <AnimatePresence initial={false}>
              <motion.div key={index} {...changeOf(transition)}>
                {/* One that can't be had gives its turn to the next. */}
                <Picture sources={[...logos.slice(index), ...logos.slice(0, index)]} />
              </motion.div>
            </AnimatePresence>
          </div>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

function changeOf(transition: Sponsors['transition']) {
  const isCut = transition === 'cut';
  const x = transition === 'slide' && !motionReduced() ? SLIDE_PX : 0;
  return {
    initial: { opacity: isCut ? 1 : 0, x },
    animate: { opacity: 1, x: 0 },
    exit: { opacity: 0, x: -x },
    transition: { duration: isCut ? 0 : 0.6, ease: 'easeInOut' },
  } as const;
}

function useTurns(count: number, intervalMs: number): number {
  const [index, setIndex] = useState(0);
  useEffect(() => {
    if (count < 2) return;
    const turn = setInterval(() => setIndex((now) => (now + 1) % count), Math.max(MIN_MS, intervalMs));
    return () => clearInterval(turn);
  }, [count, intervalMs]);
  if (count > 0 && index >= count) setIndex(0);
  return index < count ? index : 0;
}
