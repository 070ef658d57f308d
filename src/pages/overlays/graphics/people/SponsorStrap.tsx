/*
 * Shows the sponsors' logos in turn, with a cut, a fade or a slide between them. strapLogos gives
 * the list for the session's theme, useTurns holds whose turn it is, and the stage gets the list
 * rotated so that this logo comes first. Logo takes the first picture of that list that can be had
 * and sets a plate behind it where the ground it needs isn't the one it stands on.
 */
import './people.css';
import './peopleTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { Sponsors } from '#common/domain/scene/partners/sponsors.ts';
import { type StrapLogo, strapLogos } from '#common/domain/scene/partners/strapLogos.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { hasLightPanels } from '../../../core/logos/brandMark.ts';
import { probeSponsorBay, useSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';

const MIN_MS = 2000;
const SLIDE_PX = 48;

/** Who makes the broadcast possible, one logo at a time. */
export function SponsorStrap() {
  useSceneClass('sponsor-scene');
  const t = useTranslate();
  const entrance = useEntrance('card');
  const { enabled, intervalMs, transition, bare } = useSceneValue(({ sponsors }) => sponsors, equal);
  const themeId = useSessionThemeId();
  const logos = useSceneValue((config) => strapLogos(config, themeId), equal);
  // Switched off counts as no logos, which stops the timer without skipping the hook.
  const index = useTurns(enabled ? logos.length : 0, intervalMs);
  // The index as key makes each turn a new element, so the old logo can leave while the new one
  // enters. At index 1 the list a, b, c is handed on as b, c, a.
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
                <Logo logos={[...logos.slice(index), ...logos.slice(0, index)]} bare={bare} />
              </motion.div>
            </AnimatePresence>
          </div>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/** The first one: if it can't be had, it gives its turn to the next. */
function Logo({ logos, bare }: { logos: readonly StrapLogo[]; bare: boolean }) {
  const sources = logos.map(({ logo }) => resolveMediaPath(logo));
  const shown = useFirstPicture(sources);
  // In the rotated list this is the logo of the next turn, asked about ahead of time. A single
  // logo has no next.
  const next = sources[1];
  useEffect(() => {
    if (next) void probeSponsorBay(next);
  }, [next]);
  const { theme } = useTheme();
  const ground = hasLightPanels(useOverlayThemeId(), theme.colors) ? 'light' : 'dark';
  // sources has the order of logos, so the place of the shown path leads back to its entry and the
  // bay set there. A light bay on a dark ground becomes a light plate, a light one on a light
  // ground none, and a missing one 'unknown'.
  const bay = useSponsorBay(shown, shown && logos[sources.indexOf(shown)]?.bay, ground);
  // Without a panel the graphic round it is the ground.
  const plate = bare || bay === ground ? undefined : (bay ?? 'unknown');
  return <Picture sources={sources} data-plate={plate} />;
}

function changeOf(transition: Sponsors['transition']) {
  const isCut = transition === 'cut';
  // With reduced motion a slide becomes a fade. Otherwise the new logo comes from 48 px on one
  // side and the old one leaves by as much to the other.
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
    // An interval of 500 ms is raised to 2000. The updater reads the latest index, so the effect
    // needn't depend on it, and only a new count or interval restarts the wait.
    const turn = setInterval(() => setIndex((now) => (now + 1) % count), Math.max(MIN_MS, intervalMs));
    return () => clearInterval(turn);
  }, [count, intervalMs]);
  // Setting state while rendering makes React render again at once, and the line below already
  // answers 0 for this pass. A count of 0 leaves the index alone, so a strap switched on again
  // goes on where it was.
  if (count > 0 && index >= count) setIndex(0);
  return index < count ? index : 0;
}
