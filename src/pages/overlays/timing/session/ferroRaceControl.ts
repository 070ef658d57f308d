// What race control says, in the words and lamps of the Ferro cup.
import type { CarFlag, PitLane, SimFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord, RaceCue, YellowCar } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isNewRestart } from '#common/race/raceControlFeed.ts';
import {
  ferroLocationLabel,
  ferroPenaltyLabel,
  ferroReasonLabel,
  penaltyTone,
} from '../../../logic/ferro/penaltyLabels.ts';
import { splitAnnouncement } from './splitAnnouncement.ts';

/**
 * Joins what the car did (`kind`) with the number, driver and team that `nameOf` needs, so
 * `yellowReason` can name a car without looking it up.
 */
type CarOfYellow = YellowCar & NamedCar;

/**
 * `kind` tells which other fields exist. `key` is handed on unchanged to the card that `itemCard`
 * builds.
 */
export type RaceControlItem = { readonly key: string } & (
  | { readonly kind: 'penalty'; readonly penalty: PenaltyRecord; readonly team: string | null }
  /** `cars`: those that caused a local yellow, as they stood then. */
  | { readonly kind: 'cue'; readonly cue: RaceCue; readonly cars: readonly CarOfYellow[] }
  | { readonly kind: 'pits'; readonly state: PitLane }
);

/** Without the yellow flags of sectors that are clear again. */
export function itemsInForce(items: readonly RaceControlItem[]): readonly RaceControlItem[] {
  // Latest clear of each sector by `seq`. When a sector was cleared more than once, the clear that
  // stands last in the list counts.
  const clearedAt = new Map<number, number>();
  for (const item of items) {
    if (item.kind === 'cue' && item.cue.kind === 'sectorClear') clearedAt.set(item.cue.sector, item.cue.seq);
  }
  // A clear of sector 2 with `seq` 7 drops that sector's yellow with `seq` 5 but keeps a newer one
  // with 9. A sector without a clear counts as 0. Everything else passes, the clears themselves
  // included.
  return items.filter(
    (item) =>
      item.kind !== 'cue' ||
      item.cue.kind !== 'localYellow' ||
      item.cue.seq > (clearedAt.get(item.cue.sector) ?? 0),
  );
}

/**
 * Holds finished text, not translation keys. An empty `detail` means that there is no second line
 * to tell.
 */
export interface RaceControlCard {
  readonly key: string;
  readonly tone: 'green' | 'yellow' | 'sc' | 'penalty' | 'white' | 'red';
  /** The car that it is about: its number and name stand before the title. */
  readonly car?: NamedCar;
  readonly title: string;
  readonly detail: string;
  /** Absent = the lap on which the card came; null = none. */
  readonly lap?: number | null;
}

/**
 * `team` is added by hand because it does not come from the penalty record: a penalty item carries
 * it beside the penalty.
 */
type NamedCar = Pick<PenaltyRecord, 'carNumber' | 'driverName'> & { readonly team: string | null };

/** Null for what stands elsewhere, and for a penalty that was taken back. `nameOf`: as the operator wants names here. */
export function itemCard(
  item: RaceControlItem,
  t: Translate,
  nameOf: (car: NamedCar) => string,
): RaceControlCard | null {
  const { key } = item;
  if (item.kind === 'penalty') {
    const { penalty, team } = item;
    const { carNumber, driverName } = penalty;
    // A white penalty takes the tone 'penalty' below, which leaves white to the operator's
    // announcements.
    const tone = penaltyTone(penalty);
    return penalty.cleared
      ? null
      : {
          key,
          tone: tone === 'white' ? 'penalty' : tone,
          car: { carNumber, driverName, team },
          title: ferroPenaltyLabel(penalty, t),
          detail: ferroReasonLabel(penalty.reason, t),
          lap: penalty.lap,
        };
  }
  if (item.kind === 'cue') {
    // Null words make the whole card null. Otherwise the lap is that of the cue, not the one on
    // which the card came.
    const words = cueWords(item.cue, item.cars, t, nameOf);
    return words && { key, lap: item.cue.lap, ...words };
  }
  // Any state but 'open' is told as closed. Both cards leave `lap` out, so the lap on which they
  // came stands for it.
  return item.state === 'open'
    ? { key, tone: 'green', title: t('overlay.ferro.pit.open'), detail: t('overlay.ferro.pit.mayPit') }
    : { key, tone: 'yellow', title: t('overlay.ferro.pit.closed'), detail: '' };
}

type Words = Pick<RaceControlCard, 'tone' | 'title' | 'detail'>;

function cueWords(
  cue: RaceCue,
  cars: readonly CarOfYellow[],
  t: Translate,
  nameOf: (car: NamedCar) => string,
): Words | null {
  // Takes translation keys, not text. An empty detail stays empty and is not sent through `t`.
  const say = (tone: RaceControlCard['tone'], title: string, detail = '') => ({
    tone,
    title: t(title),
    detail: detail && t(detail),
  });
  switch (cue.kind) {
    case 'safetyCar':
      return say('sc', 'overlay.penalty.ferro.scDeployed');
    case 'safetyCarIn':
      return say('sc', 'overlay.penalty.ferro.scInThisLap', 'overlay.penalty.ferro.restartEndOfLap');
    case 'green':
      // A green that is no new restart gets null here, and so no card.
      return isNewRestart(cue)
        ? say('green', 'overlay.banner.greenFlag', 'overlay.penalty.ferro.raceResumed')
        : null;
    case 'red':
      return say('red', 'overlay.penalty.ferro.redSuspended');
    case 'localYellow': {
      const turn = ferroLocationLabel(cue.turn, t);
      const at = { n: cue.sector, turn };
      // An empty turn label picks the title that names the sector alone.
      const title = turn ? 'overlay.penalty.ferro.yellowSectorAt' : 'overlay.penalty.ferro.yellowSector';
      // Built without `say`, because the title needs values filled in and the reason is already
      // translated.
      return { tone: 'yellow', title: t(title, at), detail: yellowReason(cars, t, nameOf) };
    }
    case 'sectorClear': {
      const title = t('overlay.penalty.ferro.sectorClear', { n: cue.sector });
      return { tone: 'green', title, detail: t('overlay.banner.greenFlag') };
    }
    default:
      return null;
  }
}

/**
 * `satisfies` demands a text for each kind of yellow car, so a new kind does not compile until it
 * has one here.
 */
const carTexts = {
  stopped: 'overlay.penalty.ferro.carStopped',
  slow: 'overlay.penalty.ferro.carSlow',
  offTrack: 'overlay.penalty.ferro.carOffTrack',
} as const satisfies Record<YellowCar['kind'], string>;

/**
 * No car gives an empty detail, one car is named with what it did, and from two on only their
 * number is told.
 */
function yellowReason(cars: readonly CarOfYellow[], t: Translate, nameOf: (car: NamedCar) => string): string {
  const [car] = cars;
  if (!car) return '';
  if (cars.length > 1) return t('overlay.penalty.ferro.carsInvolved', { n: cars.length });
  return t(carTexts[car.kind], { num: car.carNumber, name: nameOf(car) });
}

/**
 * Titles are translation keys. Flags that are not listed fall back to the defaults in `flagCard`.
 */
const flagWords: Partial<Record<CarFlag, Pick<Words, 'tone' | 'title'>>> = {
  black: { tone: 'penalty', title: 'overlay.penalty.blackFlag' },
  meatball: { tone: 'penalty', title: 'overlay.penalty.meatball' },
  warning: { tone: 'yellow', title: 'overlay.penalty.warning' },
  dsq: { tone: 'red', title: 'overlay.penalty.disqualified' },
};

/** A flag that a car is shown. */
export function flagCard(
  { key, flag, carNumber, driverName, team }: NamedCar & { readonly key: number; readonly flag: CarFlag },
  t: Translate,
): RaceControlCard {
  const { tone = 'penalty', title = '' } = flagWords[flag] ?? {};
  // The prefix turns key 7 into "flag:7", so it cannot meet an announcement's key, which begins
  // with "ann:".
  return {
    key: `flag:${key}`,
    tone,
    car: { carNumber, driverName, team },
    title: title && t(title),
    detail: '',
  };
}

/** `flag`: that of the race when the operator wrote it. */
export function announcementCard(text: string, flag: SimFlag): RaceControlCard {
  // 'caution' and 'yellow' look the same. Every flag other than these and red gives white, green
  // too.
  const tone = flag === 'red' ? 'red' : flag === 'caution' || flag === 'yellow' ? 'yellow' : 'white';
  // The words tell by themselves when it was: often laps ago.
  return { key: announcementKey(text), tone, ...splitAnnouncement(text), lap: null };
}

/**
 * Made from the text alone: the same words give the same key, and changed words give another one.
 */
export const announcementKey = (text: string) => `ann:${text}`;
