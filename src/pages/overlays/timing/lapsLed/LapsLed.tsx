/*
 * Shows a card with the car that has led most laps, its driver and the count. The session topic is
 * reduced to one leader or null, and without a leader nothing is drawn, whatever else asks for the
 * card. With a leader, the scene settings decide whether it stands all the time or comes at
 * certain moments. The card itself then looks up the number art and class colour and fits the
 * names to the room they have.
 */
import './lapsLed.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { LeaderEntry } from '#common/domain/live/raceRecords.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { lapsLedByCar } from '#common/race/lapsLedByCar.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useCautionOrIntervalReveal } from '../../../core/frame/useTimedReveal.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { useRoom } from '../../kit/useRoom.ts';
import texts from './texts.en.json' with { type: 'json' };

// Runs when the module loads, so the texts are there before the first render asks for them.
addTexts(texts);

/** Who has led the race for most laps. */
export function LapsLed() {
  const entrance = useEntrance('card');
  const forced = useForcedShow();
  const { on: isCalled } = useFrameCue();
  const auto = useSceneValue(({ ovalPylon }) => ovalPylon.lapsLedAuto, equal);
  const cautionActive = useTopic('liveData', ({ flag }) => flag === 'caution');
  const isRevealed = useCautionOrIntervalReveal({ ...auto, cautionActive });
  const leader = useLeader();
  // With onCaution off and everyMin at 0 there are no moments to wait for, and the card stands as
  // long as there is a leader. Otherwise it needs a reveal, a cue or a forced show.
  const hasMoments = auto.onCaution || auto.everyMin > 0;
  const isShown = leader !== null && (!hasMoments || isRevealed || isCalled || forced);
  return (
    <AnimatePresence>
      {isShown && (
        <motion.div className="air-card laps-led" data-slot="bar" {...entrance}>
          <FrameCover overlay="laps-led" />
          <LeaderCard leader={leader} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

interface Leader extends LeaderEntry {
  /** Another car has led as many. */
  isTied: boolean;
}

/**
 * Relies on lapsLedByCar putting the most laps first. Counts of 12 and 12 are a tie, 12 and 3 are
 * not, and a lone leader is compared with undefined and so isn't tied.
 */
function mostLapsLed({ raceStats }: SessionPayload): Leader | null {
  if (!raceStats || raceStats.countedFromLap > 1) return null;
  const [first, second] = lapsLedByCar(raceStats.leaders);
  return first ? { ...first, isTied: first.lapsLed === second?.lapsLed } : null;
}

/** Null as long as nobody has led, and when counting began during the race: the tally would be wrong. */
function useLeader(): Leader | null {
  // mostLapsLed builds a new object at every call, so the results must be compared by content.
  const leader = useTopic('session', mostLapsLed, equal);
  return leader && leader.lapsLed > 0 ? leader : null;
}

/**
 * The plate shows carNumber, while the standings are searched by simCarNumber, which falls back to
 * carNumber when it is undefined.
 */
function LeaderCard({
  leader: { name, carNumber, simCarNumber = carNumber, carIdx, custId, lapsLed, isTied },
}: {
  leader: Leader;
}) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const isPylon = isPylonFamilyTheme(useOverlayThemeId('laps-led'));
  // A custId that is missing or 0 is passed as -1.
  const art = useNumberArt({ withBuiltIn: true, enabled: isPylon })({ custId: custId || -1, carNumber });
  // Undefined for a car the standings don't have; the row then sets no class style.
  const classColour = useTopic(
    'standings',
    ({ cars }) => carByNumber(cars, simCarNumber, carIdx)?.classColor,
  );
  const { lead, surname } = surnameApart(name);
  // The title, the first names and the surname share this room, so all three are fitted to the
  // same width.
  const [place, room] = useRoom(240);
  return (
    <div
      className="air-solid laps-led-row"
      style={classColour ? classStyle(classColour) : undefined}
      data-slot="row"
    >
      <NumberPlate carNumber={carNumber} art={art} />
      <div ref={place} className="laps-led-who">
        <FittedText
          text={t(isTied ? 'overlay.lapsLed.tied' : 'overlay.lapsLed.title')}
          room={room}
          className="air-say"
          slot="headerTitle"
        />
        {lead && <FittedText text={lead} room={room} size={20} className="laps-led-first" />}
        <DriverName name={surname} room={room} size={40} />
      </div>
      <div className="laps-led-count" data-slot="statValue">
        <b className="air-big">{lapsLed}</b>
        <span className="air-note">
          {t(lapsLed === 1 ? 'overlay.lapsLed.lap' : 'overlay.lapsLed.laps')}
          <br />
          {t('overlay.lapsLed.led')}
        </span>
      </div>
    </div>
  );
}
