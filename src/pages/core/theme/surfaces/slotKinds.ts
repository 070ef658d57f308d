// What an operator may change about each part of a graphic.

/** Groups of the part inspector. "stripe" = every other row has a ground of its own. */
export type SlotProp =
  | 'fill'
  | 'textColor'
  | 'font'
  | 'radius'
  | 'border'
  | 'shadow'
  | 'spacing'
  | 'opacity'
  | 'blur'
  | 'clip'
  | 'filter'
  | 'stripe';

const panel = ['fill', 'radius', 'border', 'shadow', 'spacing', 'opacity', 'blur', 'clip'] as const;
/** Grounds that come and go as a whole: their opacity belongs to the animation. */
const ground = panel.filter((prop) => prop !== 'opacity');
const text = ['fill', 'textColor', 'font', 'radius', 'spacing', 'opacity'] as const;
const image = ['radius', 'spacing', 'opacity', 'filter'] as const;
const row = [...panel, 'textColor', 'font', 'stripe'] as const;

const words = (list: string) => list.trim().split(/\s+/);

const propsOf = new Map<string, readonly SlotProp[]>([
  ...words('board card strip tower bar sheet tile').map((slot) => [slot, ground] as const),
  ...words(`
    carImage liveryImage headshot logo brandMark manufacturerLogo flagImage eventArt trackShape make tyre
  `).map((slot) => [slot, image] as const),
  ...words('row retiredRow').map((slot) => [slot, row] as const),
  ...words('headerRule capsuleRule accentRail').map(
    (slot) => [slot, ['fill', 'spacing', 'opacity'] as const] as const,
  ),
  ['lapRail', ['fill', 'radius', 'spacing', 'opacity']],
  ...words(`
    header rows rowArea classHeader bandHeader classChip classTag numberPlate pane topPane lowerPane panel markPanel
    backdrop capsule flagBar progress stateBand winnerCard winnerBand heroBand heroStrip popout pitCell pitTag chip
    statusBar statusTab slot winnerSlot liveryBay liveryFallback liveryPlate liveryLed plinth winnerBadge statCell
    statsRow statusBox timeBox fastestLapCard pointsBlock gapColumn featuredCell infoSection footer pageDots pageDot
    strap sectorCell gauge pedals lapTrace chart chartLine cell dock stripe lamp
  `).map((slot) => [slot, panel] as const),
]);

// biome-ignore format: one graphic a line
const signals: Readonly<Record<string, string>> = {
  'flag-banner': 'card lamp',
  status: 'flagBar',
  leaderboard: 'flagBar sectorCell stateBand',
  'driver-card': 'sectorCell',
  'battle-card': 'sectorCell',
  'sector-info': 'sectorCell',
  'green-light': 'lamp',
};

/** Parts whose ground says something itself: the flag that is out, how fast a sector was. In one colour they would lie. */
export function isSignalSlot(scene: string, slot: string): boolean {
  return Object.hasOwn(signals, scene) && words(signals[scene] ?? '').includes(slot);
}

/** A part that isn't named here is a piece of text. */
export function slotProps(scene: string, slot: string): readonly SlotProp[] {
  const props = propsOf.get(slot) ?? text;
  return isSignalSlot(scene, slot) ? props.filter((prop) => prop !== 'fill') : props;
}
