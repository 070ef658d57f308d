// The drawings of the built-in graphics, and the parts of each that a theme may restyle. A graphic marks its parts in
// its markup: `data-slot="driverName"`.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { type SlotProp, slotProps } from './slotKinds.ts';

/**
 * One named part of a drawing, made by surfaceSlot from a word of the table. It depends on the
 * overlay's key and the word alone, so `driverName` in `leaderboard.road` and in
 * `leaderboard.pylon` has the same selector and the same props.
 */
export interface SurfaceSlot {
  /**
   * The word from the table and also the value of `data-slot` in the markup. Whoever renames it
   * has to change both, its entry in slotKinds.ts if it has one, and the key of its text.
   */
  readonly id: string;
  /**
   * Built from the id without the overlay, so parts with the same id share one name across all
   * drawings.
   */
  readonly labelKey: string;
  /** Finds the part wherever its graphic is drawn: in its frame, in a custom graphic, in the editor. */
  readonly selector: string;
  /**
   * Comes from slotProps: an id without an entry there counts as text, and a part that signals
   * something, such as the `flagBar` of `status`, goes without `fill`.
   */
  readonly props: readonly SlotProp[];
}

/**
 * One drawing of a graphic and its parts. designSurface hands the same object to each caller, so
 * whoever changed one would change it for the others too.
 */
export interface DesignSurface {
  /** The overlay's key, followed by a point and the style where that isn't its first. */
  readonly id: string;
  /**
   * What stands before the first point of the id: `leaderboard` for `leaderboard.roadImsa`. The
   * selectors are bound to this key and not to the style, so they can't tell two drawings of one
   * overlay apart.
   */
  readonly scene: OverlayKey;
  /**
   * The id goes in whole behind `surface.`, as in `control.te.slot.surface.leaderboard.road`. That
   * prefix keeps the name of a drawing apart from the name of a part with the same word.
   */
  readonly labelKey: string;
  /**
   * In the order of the words in the table. Duplicates aren't dropped, so a word belongs in its
   * line once.
   */
  readonly slots: readonly SurfaceSlot[];
}

// biome-ignore format: one drawing a line
const surfaces = {
  leaderboard: 'tower header headerTitle logo lapValue lapTotal lapRail progress columnHeader classHeader className classChip rows row position carNumber driverName teamName gap interval statCell pitCell tyre popout popoutLabel popoutValue',
  'leaderboard.supercars': 'tower header headerTitle logo clock rows row position carNumber driverName gap sectorCell pitCell popout popoutLabel popoutValue',
  'leaderboard.pylon': 'tower header headerTitle lapValue lapTotal progress topPane lowerPane classHeader className row position carNumber driverName gap statCell pitCell popout popoutLabel popoutValue dock',
  'leaderboard.openWheel': 'tower header lapValue lapTotal headerRule progress lapRail rows row position numberPlate driverName timing tyre stateBand stateTitle stateSub winnerCard winnerNumber winnerName winnerBand heroStrip fastestLapCard fastestLapTime popout popoutLabel popoutValue',
  'leaderboard.road': 'board capsule logo series capsuleRule clock flagBar eventHeader eventTitle rows classHeader className row position carNumber driverName pitCell popout popoutLabel popoutValue timeBox statusBar statusTab statusNumber statusValue',
  'leaderboard.roadImsa': 'board header eventTitle clock markPanel logo rows classHeader className classTag columnHeader row position carNumber driverName statCell gap interval bestLap lastLap avgLap pitCell pitTag manufacturer manufacturerLogo popout popoutLabel popoutValue',
  'driver-card': 'card header position carNumber driverName teamName classChip flagImage manufacturerLogo headshot statCell statValue statLabel sectorCell',
  'driver-card.road': 'card position carNumber driverName teamName classChip flagImage carImage statCell statValue statLabel',
  'driver-card.pylon-plate': 'card header position carNumber driverName teamName classChip headshot statCell statValue statLabel',
  'driver-card.rake': 'card header position carNumber driverName teamName classChip carImage statCell statValue statLabel',
  'driver-card.zeb': 'card position carNumber driverName teamName classChip carImage statCell statValue statLabel',
  'driver-card.ferro': 'card position carNumber driverName teamName classChip headshot carImage statCell statValue statLabel',
  status: 'strip sessionName lapValue lapTotal clock flagBar statCell statValue statLabel',
  'status.zeb': 'strip sessionName lapValue lapTotal clock flagBar',
  'status.ferro': 'strip sessionName lapValue lapTotal clock flagBar',
  'flag-banner': 'card flagImage headerTitle subtitle',
  'flag-banner.ferro': 'card lamp headerTitle subtitle',
  battle: 'card header headerTitle row position carNumber driverName classChip gap',
  'battle-card': 'board header headerTitle pane position carNumber driverName teamName classChip carImage gap statCell statValue statLabel',
  'battle-card.sectors': 'board header headerTitle pane position carNumber driverName classChip gap sectorCell lapTime',
  'telemetry.sweep': 'card gauge speed speedUnit gear statCell statValue statLabel',
  'telemetry.card': 'card header carNumber speed speedUnit gear gauge statCell statValue statLabel',
  'telemetry.hud': 'card speed speedUnit gear gauge',
  radio: 'card header carNumber driverName teamName lamp',
  'corner-bug': 'card headerTitle position',
  'horizontal-leaderboard': 'bar header headerTitle lapValue rows row position carNumber driverName gap',
  'fastest-lap': 'card header headerTitle carNumber driverName classChip lapTime',
  'fastest-lap.ferro': 'card lamp headerTitle carNumber driverName classChip lapTime',
  'fastest-sector': 'card header headerTitle carNumber driverName classChip sectorCell lapTime',
  'pit-popup': 'card header headerTitle position carNumber driverName timing statCell statValue statLabel',
  penalty: 'card header headerTitle carNumber driverName reason flagImage',
  'penalty.ferro': 'card lamp headerTitle carNumber driverName reason',
  relative: 'board header headerTitle row position carNumber driverName classChip gap',
  'replay-badge': 'card headerTitle lamp',
  'series-logo': 'card logo',
  'car-render': 'card carImage carNumber',
  'sector-info': 'card header headerTitle sectorCell lapTime gap',
  'green-light': 'card headerTitle lamp',
  'caution-counter': 'card headerTitle statValue',
  grid: 'board header headerTitle track logo classHeader classHeaderName classChip slot position carNumber driverName teamName carImage',
  'grid.asphalt': 'board header headerTitle slot position numberPlate carNumber driverName classChip carImage lapTime gap',
  'grid.featured': 'board header headerTitle track logo statCell slot position carNumber driverName classChip carImage',
  'grid.intro': 'board header headerTitle track logo row position carNumber driverName teamName classChip headshot carImage flagImage lapTime',
  'grid.lanes': 'board header headerTitle logo classHeader pane slot position carNumber driverName classChip headshot manufacturerLogo',
  'grid.ferro': 'board header lamp headerTitle track slot position carNumber driverName carImage lapTime',
  podium: 'board header headerTitle track slot winnerSlot position carNumber driverName teamName classChip carImage lapTime gap',
  'podium.ferro': 'board lamp headerTitle slot winnerSlot position carNumber driverName teamName classChip carImage gap',
  results: 'board header headerTitle track logo columnHeader rows row retiredRow position carNumber driverName teamName classChip lapTime gap footer pageRange',
  'results.cards': 'board header logo brandMark headerTitle track heroBand slot winnerSlot liveryBay liveryImage liveryFallback liveryPlate liveryLed plinth winnerBadge slotPosition slotName slotTeam slotGap statsRow statCell rowArea row retiredRow position carNumber driverName teamName classChip lapTime gap footer pageRange pageDots pageDot',
  'race-recap': 'board header headerTitle statCell statValue statLabel row carNumber driverName',
  'laps-led': 'bar headerTitle row carNumber driverName statValue',

  ticker: 'bar header headerTitle row position carNumber driverName gap statCell',
  'ticker.road': 'bar capsule headerTitle row position carNumber driverName gap statCell',
  movers: 'card header headerTitle pane caption row movement carNumber driverName position',
  'movers.blade': 'card headerTitle pane caption row movement carNumber driverName position',
  'movers.plates': 'card headerTitle pane caption row movement numberPlate driverName position',
  'movers.swing': 'card headerTitle pane caption row movement carNumber driverName position',
  'movers.marquee': 'bar headerTitle caption row movement carNumber driverName position',
  'position-chart': 'board header headerTitle chart chartLine row position carNumber driverName',
  'position-chart.live': 'board header headerTitle chart chartLine position carNumber driverName statValue',
  'position-chart.compare': 'board header headerTitle chart chartLine pane position carNumber driverName statCell',
  'weather-banner': 'card header headerTitle statCell statValue statLabel',
  'weather-banner.recap': 'board header headerTitle track infoSection sectionHeading statCell statValue statLabel',
  'championship-bubble': 'board header headerTitle subtitle context bandHeader bandCaption row position carNumber driverName points toCut',
  'yazrek-season-card': 'card header position headerTitle carImage carNumber driverName teamName pointsBlock points statCell statValue statLabel',
  'yazrek-movers': 'card header headerTitle pane caption row movement carNumber driverName position points',
  'yazrek-next-round': 'card eventArt eyebrow round eventName track date raceLength broadcastLine',
  'yazrek-title-fight': 'card header headerTitle pane carImage position carNumber driverName points gapColumn gapValue statCell row fact',
  'race-info': 'card header logo kicker series round featuredCell featuredLabel featuredValue infoSection sectionHeading activeSectionHeading row rowLabel rowValue',
  'career-card': 'card backdrop accentRail carImage carNumber classChip manufacturerLogo driverName teamName header statCell statValue statLabel punchline',
  'broadcast-team': 'strip header rowArea row crewName crewRole',
  'stayed-out': 'title panel chip carNumber driverName footer',
  'onboard-bug': 'panel header carNumber driverName make sponsor cameraLabel',
  'booth-cams': 'tile strap crewName crewRole',
} satisfies Partial<Record<OverlayKey | `${OverlayKey}.${string}`, string>>;
/**
 * `satisfies` checks the table without widening it, so this is the union of the exact keys. What
 * stands before the point must be an overlay's key; what follows it is free text to the compiler,
 * and a misspelt style shows only where a SurfaceId is asked for.
 */
export type SurfaceId = keyof typeof surfaces;

/**
 * Surfaces by id, each built when it is first asked for and kept from then on. Later calls return
 * the same object, and since only ids of the table get in, the map can't outgrow it.
 */
const built = new Map<string, DesignSurface>();

/** Null for an overlay whose parts can't be styled yet. */
export function designSurface(id: SurfaceId): DesignSurface;
/**
 * For ids that are put together at run time, such as `${scene}.${style}` in overlaySurface: the
 * caller has to deal with null. Overloads are tried from the top, so this wider one must stay
 * below the one for SurfaceId, or known ids would be typed as nullable too.
 */
export function designSurface(id: string): DesignSurface | null;
/**
 * Looks the id up, builds the surface on the first call and remembers it. Callers see only the two
 * signatures above, not this one.
 */
export function designSurface(id: string): DesignSurface | null {
  // The id may be any string, so only own keys count: a plain read of `toString` would find a
  // function on the prototype, and the split below would throw. This check is also what makes the
  // cast to SurfaceId hold.
  if (!Object.hasOwn(surfaces, id)) return null;
  // Unknown ids have returned by now, so undefined means only that this surface hasn't been built
  // yet.
  let surface = built.get(id);
  if (!surface) {
    // `results.cards` gives `results`, and an id without a point gives itself. The cast holds
    // because the type of the table allows no other prefix than an overlay's key.
    const scene = id.split('.')[0] as OverlayKey;
    // Splits at single spaces and doesn't trim, unlike `words` in slotKinds.ts: two spaces in a
    // row or one at the end of a line would make a part with an empty id.
    const slots = surfaces[id as SurfaceId].split(' ').map((slot) => surfaceSlot(scene, slot));
    surface = { id, scene, labelKey: textKey(`surface.${id}`), slots };
    built.set(id, surface);
  }
  return surface;
}

/** All drawings of an overlay; the first one first. */
export function surfacesOf(scene: string): DesignSurface[] {
  // Compares the whole prefix, so `battle` doesn't also catch `battle-card`. The filter keeps the
  // order of the table, and an unknown overlay gives an empty list. `telemetry` has no entry
  // without a style: its first is `telemetry.sweep`, the one that styleOf falls back to as well.
  return designSurfaceIds.filter((id) => id.split('.')[0] === scene).map((id) => designSurface(id));
}

/**
 * The keys come in the order in which they are written, so the order of lines in the table has a
 * meaning: activeSurface takes the first drawing of a page overlay when the settings choose no
 * other.
 */
export const designSurfaceIds = Object.keys(surfaces) as SurfaceId[];

/**
 * The part must lie inside the element with `data-overlay`; that element itself doesn't match.
 * With the ancestor wrapped in `:is()`, the selector stays one compound, so something like
 * `:nth-child` can be put right behind it. Both words go in unescaped and so must hold no quotes.
 */
function surfaceSlot(scene: string, id: string): SurfaceSlot {
  return {
    id,
    labelKey: textKey(id),
    selector: `:is([data-overlay="${scene}"] *)[data-slot="${id}"]`,
    props: slotProps(scene, id),
  };
}

/** The texts come with the theme editor: other pages show none of them. */
function textKey(name: string): string {
  // `driverName` becomes `control.te.slot.driverName`, which is looked up as one flat key. A new
  // word in the table therefore needs its own entry in texts.en.json, or the test on names fails.
  return ['control', 'te', 'slot', name].join('.');
}
