/*
 * Draws one lamp for each tone in `ferroFlagTones` and lights the one that belongs to the flag in
 * `showing`. `FlagBanner` decides which flag is called and when; from the session come only the
 * timed final lap and the sectors under local yellow, which change the tone and the labels.
 * Without a showing, or with a flag that has no tone, the row leaves.
 */
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { localYellowSectors } from '../../../logic/ferro/localYellows.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { ferroFlagLabel, ferroFlagTone, ferroFlagTones } from '../../kit/ferro/ferroFlags.ts';
import type { FlagCallProps } from './FlagBanner.tsx';

/** Of a word below its lamp. */
const LABEL_PX = 112;

const yellowSectors = ({ raceControl }: SessionPayload) => localYellowSectors(raceControl);

/** All flags in a row like signal lamps; the one that is out is lit. */
export function FerroFlagBanner({ showing, style }: FlagCallProps) {
  const t = useTranslate();
  const timedFinalLap = useTopic('session', isTimedFinalLap) ?? false;
  // Worked out at each render, so the final lap can move the light to another lamp while the row
  // stays: its key is `showing.key` alone, without the flag.
  const tone = showing && ferroFlagTone(showing.flag, timedFinalLap);
  // Compared by content, so a new list of the same sectors is no change. Before the session is
  // known there are none.
  const sectors = useTopic('session', yellowSectors, equal) ?? [];
  // Where it starts from: 12 px higher, or in place with reduced motion. It leaves by fading in
  // both cases.
  const away = motionReduced() ? { opacity: 0 } : { opacity: 0, y: -12 };
  return (
    <AnimatePresence>
      {showing && tone && (
        <motion.div
          key={showing.key}
          className="air-card air-solid ferro-flags"
          style={style}
          data-slot="card"
          role="status"
          initial={away}
          animate={{ opacity: 1, y: 0 }}
          exit={{ opacity: 0 }}
          transition={{ duration: 0.36, ease: [0.16, 1, 0.3, 1] }}
        >
          <FrameCover overlay="flag-banner" />
          <i className="ferro-flags-rule" data-tone={tone} />
          {ferroFlagTones.map((chip) => {
            // The unlit lamps get their words too, but `aria-hidden` keeps them from screen
            // readers, which are told only the lit one.
            const label = ferroFlagLabel(chip, t, sectors);
            return (
              <span
                key={chip}
                className={chip === tone ? 'is-lit' : undefined}
                data-tone={chip}
                aria-hidden={chip !== tone}
              >
                <i data-slot="lamp" />
                <FittedText
                  text={label}
                  room={LABEL_PX}
                  lines="spare"
                  size={17}
                  className=""
                  slot="headerTitle"
                />
              </span>
            );
          })}
        </motion.div>
      )}
    </AnimatePresence>
  );
}
