// How the graphic sits in the broadcast: its area, its popups, and what the overlay could do whose place it takes.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { engineType } from '#common/domain/overlays/lookup.ts';
import { normaliseRegionClaim, regions } from '#common/domain/regions.ts';
import { withElements } from '../../doc/elements.ts';
import { contentBounds } from '../../doc/place/contentBounds.ts';
import { contains } from '../../doc/place/freeSpot.ts';
import { walkElements } from '../../doc/walk.ts';
import type { EarlyPost } from '../../preview/race/lastFinish.ts';
import { type ShowWhenChoice, showWhenChoices } from '../../rules/showWhen/choices.ts';
import { applyShowWhenToAll } from '../../rules/showWhen/recognise.ts';
import type { Mend, PreflightFinding } from '../findings.ts';
import { fixBy } from '../fixes/mend.ts';

/**
 * What each check words for itself; the remaining fields of a finding are filled in by finding().
 */
type Told = Pick<PreflightFinding, 'text' | 'onAir' | 'items' | 'mends'>;

/**
 * Builds each finding made here, so all of them are advisory and belong to no separate check
 * (`check` is null). The callers pass the id of the graphic as `overlayKey`, not the key of the
 * overlay whose place it takes. Category is 'layout' unless a caller says otherwise.
 */
function finding(
  id: string,
  overlayKey: string,
  told: Told,
  category: PreflightFinding['category'] = 'layout',
): PreflightFinding {
  const place = { kind: 'layout', overlayKey } as const;
  return { ...told, id, check: null, category, severity: 'advisory', overlayKey, place };
}

/** The towers of all themes can show a figure beside their rows. */
const withPopout: ReadonlySet<string> = new Set(['leaderboard']);

/** `overlayKey`: the overlay whose place it takes. */
export function checkPopoutMissing(doc: GraphicDoc, overlayKey: string | null): PreflightFinding | null {
  if (overlayKey === null || !withPopout.has(overlayKey)) return null;
  // The built-in tower brings its own.
  if (doc.elements.some(({ type, off }) => type === engineType(overlayKey) && !off)) return null;
  // flatMap instead of filter, so that the type narrows to repeaters and `popout` can be read
  // below.
  const lists = doc.elements.flatMap((element) =>
    element.type === 'repeater' && !element.off ? [element] : [],
  );
  // One list with a popout is enough, whichever it is.
  if (lists.some(({ popout }) => popout)) return null;
  const [first] = lists;
  // Without any list `first` is undefined: the finding is still made, only without an item to
  // point at.
  return finding(
    'popout-missing',
    doc.id,
    {
      text: { key: 'control.te.validate.popoutMissing' },
      onAir: { key: 'control.te.validate.popoutMissingConsequence' },
      ...(first && { items: [{ id: first.id }] }),
    },
    'fidelity',
  );
}

/** A picture that is posted now would name the wrong winner. */
export const checkEarlyPost = (doc: GraphicDoc, early: EarlyPost): PreflightFinding | null =>
  early
    ? finding('early-post', doc.id, { text: { key: `control.studio.export.early.${early}` } }, 'fidelity')
    : null;

/**
 * Tells of a popup that would never leave the picture. One condition or one fired list among the
 * elements is enough to silence it, as is a sequence or a canvas that is off air.
 */
export function checkPopupAlways(doc: GraphicDoc, isPopup: boolean): PreflightFinding | null {
  const seen = doc.elements.filter(({ off }) => !off);
  // The length is tested because every() holds for an empty list, and a graphic with nothing
  // switched on would count as always shown. A `visible` whose `all` is empty counts as no
  // condition.
  const isAlways = seen.length > 0 && seen.every((one) => !one.visible?.all.length && !isFired(one));
  if (!isPopup || doc.sequence || canvasOffAir(doc) || !isAlways) return null;
  // Only the first trigger is offered as a mend, and a trigger goes before the comparison of cars.
  // With neither of them the finding has the plain text and no mends.
  const trigger = doc.triggers?.[0]?.id;
  const isBattle = trigger === undefined && comparesCars(doc);
  return finding('popup-always', doc.id, {
    text: { key: `control.te.validate.popupAlways${trigger ? 'Wired' : isBattle ? 'Battle' : ''}` },
    onAir: { key: `control.te.validate.popupAlways${isBattle ? 'Battle' : ''}Consequence` },
    mends: [
      ...(trigger ? [fixBy('popupShowWhen', showAllWhen(popupOf(doc, trigger)))] : []),
      ...(isBattle ? [fixBy('closeBattleShowWhen', showAllWhen(closeBattle))] : []),
    ],
  });
}

/** It has no rows until somebody sets it off. */
const isFired = (element: GraphicElement) => 'list' in element && element.list.type === 'triggered';
/**
 * Looked up once, when the module loads. If there is no such choice, the mend leaves the document
 * as it is.
 */
const closeBattle = showWhenChoices('focused').find(({ id }) => id === 'closeAhead');

function popupOf({ triggers = [] }: GraphicDoc, wanted: string): ShowWhenChoice | undefined {
  // Narrowed to the wanted trigger first, because find() below takes the first choice of the popup
  // group and could otherwise land on another trigger.
  const trigger = triggers.filter(({ id }) => id === wanted);
  return showWhenChoices('focused', [], trigger).find(({ group }) => group === 'popup');
}

/**
 * The choice is fixed when the finding is made, the document is handed in when the mend is
 * applied; so it works on the elements as they are then.
 */
const showAllWhen =
  (choice: ShowWhenChoice | undefined): Mend['apply'] =>
  (doc) =>
    choice ? withElements(doc, applyShowWhenToAll(doc.elements, choice.make('focused'))) : doc;

/** Popups that are there, and that nothing in the graphic waits for. */
export function hasLoosePopup(doc: GraphicDoc): boolean {
  const { triggers = [], elements, sequence } = doc;
  // Searches the serialised text for the quoted word, so a key at any depth is found, also in
  // elements that are off. A list of type "triggered" matches through its `trigger` key, not its
  // type, since the closing quote differs. A missing sequence becomes null in the array.
  return triggers.length > 0 && !JSON.stringify([elements, sequence]).includes('"trigger"');
}

/** It names the followed driver and the one beside him. */
function comparesCars(doc: GraphicDoc): boolean {
  const cars = walkElements(doc).flatMap(({ element }) =>
    element.type === 'dataText' && element.binding.scope === 'car'
      ? (element.binding.selector?.type ?? [])
      : [],
  );
  // The followed driver alone isn't a comparison: a neighbour, ahead or behind, has to be bound as
  // well.
  return cars.includes('focused') && cars.some((car) => car === 'focusedAhead' || car === 'focusedBehind');
}

const areaKey = (region: string) => `control.studio.region.area.${region}`;

export function checkRegionOutside(doc: GraphicDoc): PreflightFinding | null {
  const claim = normaliseRegionClaim(doc.region);
  const bounds = contentBounds(doc);
  // A claim to the full screen can't be left, and without bounds there is nothing to measure.
  if (!claim || claim.region === 'fullScreen' || !bounds || contains(regions[claim.region], bounds))
    return null;
  return finding('region-outside', doc.id, {
    text: { key: 'control.te.validate.regionOutside', labels: { area: areaKey(claim.region) } },
    onAir: { key: 'control.te.validate.regionOutsideConsequence' },
  });
}

/** So many are named; the others are counted. */
const NAMED = 3;

export function checkRegionShared(doc: GraphicDoc, others: readonly GraphicDoc[]): PreflightFinding | null {
  const claim = normaliseRegionClaim(doc.region);
  if (!claim) return null;
  // `others` may hold the graphic itself, hence the id. Sharing takes the same region and the same
  // priority: two claims to the lower third at 50 are told of, 50 beside 60 is not.
  const sharers = others.filter(({ id, region }) => {
    const other = normaliseRegionClaim(region);
    return id !== doc.id && other?.region === claim.region && other.priority === claim.priority;
  });
  if (sharers.length === 0) return null;
  const names = sharers.slice(0, NAMED).map(({ name, id }) => name || id);
  // With five sharers three are named, `more` is 2 and the text ends in "More"; with three it is 0
  // and the plain text is used.
  const more = sharers.length - names.length;
  return finding('region-shared', doc.id, {
    text: {
      key: `control.te.validate.regionShared${more > 0 ? 'More' : ''}`,
      vars: { names: names.join(', '), more, priority: claim.priority },
      labels: { area: areaKey(claim.region) },
    },
    onAir: { key: 'control.te.validate.regionSharedConsequence' },
  });
}
