/*
 * Draws the plain sting: a band with one word, and a logo if asked for, that opens from the middle
 * and fades out. Colour, word and whether the word is hidden come from the scene for the given
 * kind; the theme supplies the league's logo. It keeps no time of its own, so whoever mounts it
 * also has to take it away.
 */
import './stingBand.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { brandMarkSource } from '../../../../core/logos/brandMark.ts';
import { motionReduced } from '../../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../../core/theme/useSceneMotion.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { momentLook } from '../../../../logic/stings/stingPlay.ts';
import { FittedText } from '../../../kit/FittedText.tsx';
import { Picture } from '../../../kit/Picture.tsx';
import type { StingBandProps } from '../contracts.ts';
import { momentLabelKeys } from '../momentLabelKeys.ts';

/**
 * Both states write the inset in the same form, percentages included, so that the clip can be
 * animated from one to the other.
 */
const open = { clipPath: 'inset(0 0% 0 0%)', opacity: 1, scale: 1 };
/**
 * Half cut from the left and half from the right leaves no width: the band opens from its centre
 * line.
 */
const closed = { clipPath: 'inset(0 50% 0 50%)', opacity: 0.6 };

/** Leaves room for a logo and the bars. */
const WORD_PX = 1240;

/** One word on a band across the picture. */
export function StingBand({ kind, logo, still = false }: StingBandProps) {
  const t = useTranslate();
  const scene = useSceneMotion();
  const { theme } = useTheme();
  // The look arrives as an object, so it is compared by content and unrelated changes of the scene
  // cause no render.
  const { color, label, hideLabel } = useSceneValue((config) => momentLook(config, kind), equal);
  const isReduced = motionReduced();
  // A still picture starts in its open state, without an entrance. With reduced motion the band
  // fades in and out, with neither clip nor growth. Without a chosen colour no style is set, which
  // leaves `--accent` to the stylesheet, and an empty label gives way to the moment's own word.
  return (
    <motion.div
      className={`st st-${kind}`}
      style={color ? ({ '--accent': color } as CSSProperties) : undefined}
      data-still={still || undefined}
      initial={still ? false : isReduced ? { opacity: 0 } : closed}
      animate={open}
      exit={isReduced ? { opacity: 0 } : { opacity: 0, scale: 1.02 }}
      transition={scene.transition({ duration: 0.42, ease: [0.16, 1, 0.3, 1] })}
    >
      <div className="st-band">
        {logo && (
          <Picture
            sources={[brandMarkSource(logo === 'league' ? theme.brand.leagueLogo : null, false).src]}
            className="st-logo"
            alt=""
          />
        )}
        <i className="st-bar" />
        {!hideLabel && (
          <FittedText
            className="air-say st-text"
            text={label || t(momentLabelKeys[kind])}
            room={WORD_PX}
            size={150}
          />
        )}
        <i className="st-bar" />
      </div>
    </motion.div>
  );
}
