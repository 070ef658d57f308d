// The lines of race administrators act on the simulated race, so that race control can be tried whole.
import { expectedEffect } from '#common/domain/chat.ts';
import { paceFlag } from '#common/domain/enums.ts';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { disqualify, pardon, penalise } from './carFlags.ts';
import type { Racer } from './racer.ts';
import type { MockWeekend } from './weekend.ts';

/** Until a driver has heard of the penalty and comes in. */
const SERVED_AFTER_SEC = 10;
/**
 * The stall time when '!black' names the car alone.
 */
const STOP_AND_GO_SEC = 3;

/**
 * The argument is the second word once the first has named a car; otherwise it is the first word
 * itself, which is how '!pacelaps +2' brings its number.
 */
type Act = (weekend: MockWeekend, racer: Racer | undefined, argument: string) => void;

const acts: Readonly<Record<string, Act>> = {
  '!yellow': ({ race, time }) => race?.startCaution(time),
  '!black': ({ race, time }, racer, penalty) => {
    if (!racer) return;
    // Without a race nothing is scheduled to be served: the car merely gets the flag.
    if (race) penalise(racer, penaltySec(penalty, racer), time + SERVED_AFTER_SEC);
    else racer.flag = 'black';
  },
  '!dq': ({ race }, racer) => {
    if (!racer) return;
    if (race) disqualify(race, racer);
    else racer.flag = 'dsq';
  },
  '!remove': (_, racer) => {
    if (!racer) return;
    racer.where = 'gone';
    racer.hasLeft = true;
  },
  '!clear': (weekend, racer) => {
    if (racer) clearFlag(weekend, racer);
  },
  '!clearall': (weekend) => {
    for (const racer of weekend.racers) clearFlag(weekend, racer);
  },
  '!eol': ({ race }, racer) => {
    if (!racer) return;
    // Under a caution the move is left to it; otherwise one bit is set and the other pace flags
    // stay.
    if (race?.caution) race.caution.sendToBack(racer);
    else racer.paceFlags |= paceFlag.endOfLine;
  },
  '!waveby': ({ race }, racer) => {
    if (racer) race?.caution?.waveAround(racer);
  },
  '!pacelaps': ({ race }, _, laps) => {
    const change = Number(laps);
    // A sign makes the number a change: with 3 laps left, '+2' gives 5 and '-1' gives 2, while '4'
    // sets 4.
    race?.caution?.changeLaps((left) => (/^[+-]/.test(laps) ? left + change : change));
  },
  '!pitopen': ({ race, time }) => race?.caution?.openPits(time),
  '!pitclose': ({ race }) => race?.caution?.closePits(),
  '!advance': (weekend) => weekend.nextSession(),
  '!gridstart': ({ race }) => race?.startNow(),
};

/** Does what the line says, and answers whether that can be seen. */
export function obeyChatLine(weekend: MockWeekend, line: string): ChatLine['status'] {
  const [word = '', first = '', second = ''] = line.trim().split(/\s+/);
  const racer = findRacer(weekend.racers, first);
  // An unknown word does nothing. The act runs before the check below, so the status is judged by
  // the state that the line leaves behind.
  acts[word]?.(weekend, racer, racer ? second : first);

  const effect = expectedEffect(line);
  if (!effect) return 'sent';
  if (effect.type === 'flag') return weekend.run.status().flag === effect.flag ? 'confirmed' : 'unconfirmed';
  // For an effect with `gone` the test turns round: confirmed then means that none of the listed
  // flags is on the car. A line that finds no car stays unconfirmed.
  const isShown = racer !== undefined && effect.flags.includes(racer.flag);
  return racer && isShown !== (effect.gone ?? false) ? 'confirmed' : 'unconfirmed';
}

/** "#12", or a name with dots for its blanks. */
function findRacer(racers: readonly Racer[], token: string): Racer | undefined {
  const name = token.replaceAll('.', ' ').toLowerCase();
  // Without the check for an empty name, a line of one word would match a driver whose name is
  // empty.
  return racers.find(
    ({ who }) => token === `#${who.carNumber}` || (name !== '' && who.driverName.toLowerCase() === name),
  );
}

/** "D" drives through, "30" stands for seconds, "L2" for laps. */
function penaltySec(text: string, racer: Racer): number {
  // With a lap of 90 seconds, "L2" gives 180.
  if (text === 'D') return 0;
  if (text.startsWith('L')) return Number(text.slice(1)) * racer.lapSec;
  return text === '' ? STOP_AND_GO_SEC : Number(text);
}

function clearFlag({ race }: MockWeekend, racer: Racer): void {
  if (race) pardon(race, racer);
  else racer.flag = 'none';
}
