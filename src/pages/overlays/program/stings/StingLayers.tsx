/*
 * Draws the stings that its caller lists in shown, each by the kind of its play. Designs and
 * takeovers go through FullScreen and vanish as soon as they leave the list; clips and bands sit
 * in AnimatePresence, which keeps them until their exit has run. The look picks which band is
 * drawn. Nothing here removes a sting: clips and takeovers report their key through onDone, and
 * the caller changes the list.
 */
import { AnimatePresence, motion, type Transition } from 'motion/react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isFlagMoment, type StingKind } from '#common/domain/stings.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { isPreviewPage } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { momentLook, type StingOverlay, stingsOpen } from '../../../logic/stings/stingPlay.ts';
import { FerroCoverZone } from '../../kit/ferro/FerroCoverZone.tsx';
import { momentLabelKeys } from './momentLabelKeys.ts';
import { StingClip } from './StingClip.tsx';
import { designStingLoader } from './StingDesigns.tsx';
import { stingPictures } from './stingPictures.ts';
import type { ShownBand, ShownMoment, ShownSting } from './useStingStage.ts';

interface Props {
  overlay: StingOverlay;
  look: string;
  shown: readonly ShownSting[];
  docs: ReadonlyMap<string, GraphicDoc>;
  /** They stand as in the middle of their cover. */
  still?: boolean;
  muted?: boolean;
  onDone: (key: number) => void;
  /** The video of that moment can't be had. */
  onMissing?: (moment: StingKind) => void;
}

export function StingLayers(props: Props) {
  const { overlay, look, shown, docs, still = false, muted = false, onDone, onMissing } = props;
  const band = shown.find(({ play }) => play.kind === 'band');
  // Only the flag overlay has this band; the same look on the other overlay falls through to
  // StandardBand.
  const isFerro = look === 'ferro-signal' && overlay === 'flag-stings';
  return (
    <>
      {shown.map((sting) => (
        <FullScreen key={sting.key} {...{ sting, docs, still, muted, onDone }} />
      ))}
      <AnimatePresence>
        {shown.map(({ key, play }) => {
          if (play.kind === 'clip')
            return (
              <StingClip
                key={key}
                item={play.item}
                onDone={() => onDone(key)}
                onMissing={() => (onMissing ? onMissing(play.moment) : onDone(key))}
              />
            );
          // The Ferro band is drawn once below, outside the list, because its component also has
          // to stand while no band is shown.
          if (play.kind !== 'band' || isFerro) return null;
          if (look === 'zeb') return <ZebBand key={key} band={play} />;
          return <StandardBand key={key} moment={play.moment} still={still} />;
        })}
      </AnimatePresence>
      {isFerro && <FerroBand band={band} />}
    </>
  );
}

type FullScreenProps = Pick<Props, 'docs' | 'still' | 'muted' | 'onDone'> & { sting: ShownSting };

/**
 * Called for every sting, and gives null for clips and bands. The hooks run before the first
 * return, since React needs them in the same order on each render; that is why moment falls back
 * to "replay" for plays that don't use it.
 */
function FullScreen({ sting: { key, play, about }, docs, still, muted, onDone }: FullScreenProps) {
  const partners = useSceneValue((config) => config.partners);
  const moment = play.kind === 'takeover' ? play.moment : 'replay';
  const colour = useSceneValue((config) => momentLook(config, moment).color);
  if (play.kind === 'design') {
    // Without its document a design draws nothing. It also gets no onDone, so it stands until the
    // caller takes it off the list.
    const def = docs.get(play.design.id);
    const Design = lazyPage(designStingLoader);
    return def && <Design def={def} entry={play.design} moment={play.moment} still={still} />;
  }
  if (play.kind !== 'takeover') return null;
  const Takeover = lazyPage(stingPictures.takeover);
  return (
    <Takeover
      preset={play.preset}
      partners={partners}
      dir={moment === 'replay' ? 'replay' : 'live'}
      {...about}
      {...(isFlagMoment(moment) && { moment, ...(colour && { stateAccent: colour }) })}
      muted={muted || isPreviewPage()}
      still={still}
      onDone={() => onDone(key)}
    />
  );
}

function StandardBand({ moment, still }: { moment: ShownMoment; still: boolean }) {
  const logo = useSceneValue(({ stings }) => stings.band?.logo);
  // This band has no picture for these two moments, so they pass unseen in the standard look.
  if (moment === 'finalLap' || moment === 'red') return null;
  const Band = lazyPage(stingPictures.band);
  return <Band kind={moment} logo={logo === 'qor' || logo === 'league' ? logo : null} still={still} />;
}

/**
 * The left inset grows from 0 to 100%, so the band closes towards its right edge. The negative
 * insets leave 40px above and below unclipped for what sticks out.
 */
const wipedOut = { clipPath: 'inset(-40px 0% -40px 100%)' };
const wipe: Transition = { duration: 0.28, ease: [0.7, 0, 0.84, 0] };

/**
 * Only the way out is animated here, as initial is false. A label that came with the band wins
 * over the name of its moment.
 */
function ZebBand({ band: { moment, labelKey } }: { band: ShownBand }) {
  const t = useTranslate();
  const scene = useSceneMotion();
  if (moment === 'red') return null;
  const Zeb = lazyPage(stingPictures.zeb);
  return (
    <motion.div
      className="st-zeb"
      initial={false}
      animate={{ clipPath: 'inset(-40px 0% -40px 0%)' }}
      exit={wipedOut}
      transition={scene.transition(wipe)}
    >
      <Zeb kind={moment} label={t(labelKey ?? momentLabelKeys[moment])} />
    </motion.div>
  );
}

/**
 * Stays mounted without a band, so that penalties can be shown on their own; while a flag is up,
 * they are told that the place is busy.
 */
function FerroBand({ band }: { band: ShownSting | undefined }) {
  const holdMs = useSceneValue((config) => config.flagStings.holdMs);
  const showsPenalties = useSceneValue(
    (config) => config.popups.penalty && stingsOpen(config, 'flag-stings'),
  );
  const Flag = lazyPage(stingPictures.ferroFlag);
  const Penalty = lazyPage(stingPictures.ferroPenalty);
  const play = band?.play.kind === 'band' ? band.play : null;
  // Replay and live count as no flag here and leave the zone inactive. The kind is also the key
  // below, so a second green while one is up keeps the same element instead of playing its
  // entrance again.
  const kind = play && play.moment !== 'replay' && play.moment !== 'live' ? play.moment : null;
  return (
    <>
      <FerroCoverZone coverKey="ferro-flag-lt" active={kind !== null}>
        {/* The flag and race control call the same green: one band for both. */}
        <AnimatePresence mode="wait">
          {kind && <Flag key={kind} kind={kind} restart={play?.restart ?? false} />}
        </AnimatePresence>
      </FerroCoverZone>
      {showsPenalties && <Penalty busy={kind !== null} holdMs={holdMs} />}
    </>
  );
}
