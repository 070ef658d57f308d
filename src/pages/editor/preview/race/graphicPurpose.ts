// When a graphic shows and what it tells: its picture needs a race in which that happens.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDesign, GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { oncePer } from '#common/lib/oncePer.ts';

type Graphic = Pick<GraphicDesign, 'elements' | 'triggers'>;

/** Of what lets an element show. */
export type ShowTrigger =
  'replay' | 'battle' | 'radio' | 'pits' | 'pitsAny' | 'penalty' | 'penaltyAny' | 'finish' | 'flag' | 'green';

export type GraphicPurpose =
  | 'qualifying'
  | 'countdown'
  | 'penalty'
  | 'radio'
  | 'battle'
  | 'chaser'
  | 'pit'
  | 'clock'
  | 'replay'
  | 'finish';

/** Templates whose bindings don't tell. */
const purposeOfTemplate: ReadonlyMap<string, GraphicPurpose> = new Map([
  ['f1QualiTower', 'qualifying'],
  ['qualifyingCutline', 'qualifying'],
  ['qualiGlassTower', 'qualifying'],
  ['streamStartingSoon', 'countdown'],
  ['countdownCard', 'countdown'],
  ['penaltyPopup', 'penalty'],
  ['qorV2PenaltyCard', 'penalty'],
]);

/** Towers mark cars on the pit road, too: that alone makes no graphic of stops. */
const pitFields: ReadonlySet<string> = new Set([
  'pitTimeSec',
  'pitBoxTimeSec',
  'lastPitLaneSec',
  'lastPitBoxSec',
  'pitCycleDelta',
  'pitRoadDelta',
]);
const championshipGaps: ReadonlySet<string> = new Set([
  'pointsGapToLeader',
  'pointsGapToNext',
  'projectedGapToLeader',
]);

/** `key`: the id of the template, or of the graphic. */
export function graphicPurpose(key: string, graphic: Graphic): GraphicPurpose | null {
  const known = purposeOfTemplate.get(key);
  if (known) return known;
  const trigger = soleShowTrigger(graphic);
  if (trigger === 'penalty' || trigger === 'penaltyAny') return 'penalty';
  if (trigger === 'pits' || trigger === 'pitsAny') return 'pit';
  if (trigger && trigger !== 'flag' && trigger !== 'green') return trigger;
  const { fields, lists, followsGaps } = scanBindings(graphic);
  if (followsGaps) return 'chaser';
  const isAboutPits = [...fields].some((field) => pitFields.has(field.slice(field.indexOf('.') + 1)));
  if (lists.has('pittedCars') || isAboutPits) return 'pit';
  return fields.has('session.sessionTimeRemainingSec') ? 'clock' : null;
}

/** The one thing that all visible elements wait for; null when there is none, or several. */
export function soleShowTrigger({ elements, triggers = [] }: Graphic): ShowTrigger | null {
  const conditions = elements.filter(({ off }) => !off).map(({ visible }) => visible?.all[0]);
  const kinds = new Set(conditions.map((test) => (test ? showTriggerOf(test, triggers) : null)));
  const [kind] = kinds;
  if (!kind || kinds.size > 1) return null;
  return kind === 'flag' && conditions.every((test) => test?.value === 'green') ? 'green' : kind;
}

type Test = Pick<VisibilityCondition['all'][number], 'binding' | 'value'>;

function showTriggerOf({ binding, value }: Test, triggers: readonly GraphicTrigger[]): ShowTrigger | null {
  if (!binding.field) return null;
  if (binding.scope === 'trigger') {
    const trigger = triggers.find(({ id }) => id === binding.trigger);
    const kind = trigger ? showTriggerOf({ binding: trigger.source, value: '' }, []) : null;
    const ofAnyCar = trigger?.scope === 'car' && (kind === 'penalty' || kind === 'pits');
    return ofAnyCar ? `${kind}Any` : kind;
  }
  if (binding.field === 'racePhase') return value === 'cooldown' || value === 'checkered' ? 'finish' : null;
  return triggerOfField[binding.field] ?? null;
}

const triggerOfField: Readonly<Record<string, ShowTrigger | undefined>> = {
  replayState: 'replay',
  classIntervalSec: 'battle',
  battleRole: 'battle',
  inBattle: 'battle',
  intervalSec: 'battle',
  radioTransmitCarIdx: 'radio',
  onPitRoad: 'pits',
  carFlag: 'penalty',
  flag: 'flag',
};

/** What it reads, not what is written on it. */
const ofRivals =
  /"(?:field|type)":"(gapTo\w+|\w*intervalSec|focused(Ahead|Behind|Rivals|Neighbours)|\w*battle\w*)"/i;

/** Whether it tells how the car in the picture stands to those around it. */
export const tellsRivals = oncePer(({ elements, triggers }: Graphic) =>
  ofRivals.test(JSON.stringify([elements, triggers])),
);

const isPostOf = (tells: (scan: BindingScan) => boolean) =>
  oncePer((graphic: GraphicDoc) => canvasOffAir(graphic) && tells(scanBindings(graphic)));
const reads = ({ fields }: BindingScan, scope: 'car' | 'championship') =>
  [...fields].some((field) => field.startsWith(`${scope}.`));

/** Whether it is a picture to post that says how cars did. */
export const tellsResult = isPostOf((scan) => reads(scan, 'car'));

/** Whether it is a picture to post that says how the championship stands. */
export const tellsStandings = isPostOf((scan) => reads(scan, 'championship'));

/** Whether it is a picture to post of the championship's table, and of nothing that cars did in a race. */
export const isTablePost = isPostOf((scan) => scan.lists.has(championshipList) && !reads(scan, 'car'));

/** Whether it is a picture to post that counts a race before it is counted. */
export const tellsProjection = isPostOf(({ fields }) => fields.has('championship.projectedPoints'));

const championshipList = 'championshipStandings';

interface BindingScan {
  /** "car.lap". Without the cars in a championship's rows: they lend a driver their colour or number. */
  readonly fields: ReadonlySet<string>;
  /** What its lists are about. */
  readonly lists: ReadonlySet<string>;
  /** It tells how far the followed driver is from others in the championship. */
  readonly followsGaps: boolean;
}

function scanBindings({ elements }: Pick<Graphic, 'elements'>): BindingScan {
  const fields = new Set<string>();
  const lists = new Set<string>();
  let followsGaps = false;
  const visit = (part: unknown, inTable: boolean): void => {
    if (Array.isArray(part)) for (const item of part) visit(item, inTable);
    if (!isRecord(part)) return;
    const { scope, field, selector, type, list } = part;
    if (typeof scope === 'string' && typeof field === 'string') {
      const isOfRow = inTable && scope === 'car' && isRecord(selector) && selector.type === 'row';
      if (!isOfRow) fields.add(`${scope}.${field}`);
      const isFocused = isRecord(selector) && selector.type === 'focused';
      followsGaps ||= scope === 'championship' && championshipGaps.has(field) && isFocused;
    }
    const listed = type === 'repeater' && isRecord(list) && typeof list.type === 'string' ? list.type : null;
    if (listed) lists.add(listed);
    for (const member of Object.values(part)) visit(member, listed ? listed === championshipList : inTable);
  };
  visit(elements, false);
  return { fields, lists, followsGaps };
}
