// What each overlay of the program page shows, and where two pages differ.

interface Part {
  /**
   * The words of a text, an image's source in "<>", or the paint of a ground in "[]". The first
   * character is what tells grounds from the rest later on.
   */
  readonly what: string;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /**
   * Colour, font and opacity in one string, compared as a whole.
   */
  readonly look: string;
  /** Of the type, in px. */
  readonly size: number;
}

interface Layer {
  readonly key: string;
  readonly isCovered: boolean;
  /** Something in it runs on without an end. */
  readonly crawls: boolean;
  /**
   * In the order of the document, and empty if the overlay is hidden.
   */
  readonly parts: readonly Part[];
}

/** With all movements at their end. Runs in the page. */
export function readLayers(): Layer[] {
  // What moves without an end can't be finished, as finish() throws on it. Its elements are kept
  // instead, to mark the overlays they are in.
  const endless: Element[] = [];
  for (const animation of document.getAnimations()) {
    const { effect } = animation;
    if (Number.isFinite(effect?.getComputedTiming().endTime)) animation.finish();
    else if (effect instanceof KeyframeEffect && effect.target) endless.push(effect.target);
  }
  return [...document.querySelectorAll<HTMLElement>('.layout-root')].map((root) => {
    // The root counts as 1, which ends the climb there: its own opacity and that of what surrounds
    // it don't matter. Further in, opacities multiply, so 0.5 within 0.5 is 0.25. Results are
    // kept, as many elements share their ancestors.
    const opacities = new Map<Element, number>([[root, 1]]);
    const opacityOf = (node: Element): number => {
      const known = opacities.get(node);
      if (known !== undefined) return known;
      const { opacity, visibility, display } = getComputedStyle(node);
      const own = display === 'none' ? 0 : Number(opacity);
      const all = own * (node.parentElement ? opacityOf(node.parentElement) : 1);
      opacities.set(node, all);
      return visibility === 'hidden' ? 0 : all;
    };
    const parts: Part[] = [];
    const add = (node: Element, what: string, box: DOMRect) => {
      const opacity = opacityOf(node);
      // Too faint or too small to be seen. An element at 0.2 within another at 0.2 has 0.04 and is
      // left out.
      if (opacity < 0.05 || box.width < 1 || box.height < 1) return;
      const { color, fontSize, fontFamily, fontWeight, fill } = getComputedStyle(node);
      const look = node instanceof SVGElement ? fill : color;
      // Names get fixed words in place of their font, so a change of font or weight isn't a
      // difference for them. The words must be those of OF_NAMES, by which differences() finds
      // names again.
      const font = node.closest('.air-name') ? 'of names' : `${fontFamily.split(',')[0]} ${fontWeight}`;
      parts.push({
        what,
        ...{
          x: Math.round(box.x),
          y: Math.round(box.y),
          w: Math.round(box.width),
          h: Math.round(box.height),
        },
        size: Number.parseFloat(fontSize),
        look: `${look} ${font} ${opacity.toFixed(1)}`,
      });
    };
    const isHidden = getComputedStyle(root).display === 'none' || !root.checkVisibility();
    if (!isHidden)
      for (const node of root.querySelectorAll('*')) {
        // Only text directly in the element counts. Otherwise every ancestor would report the same
        // words once more.
        const texts = [...node.childNodes].filter(
          (child): child is Text => child instanceof Text && child.data.trim() !== '',
        );
        if (texts.length > 0) {
          // The range measures the text itself, where the element's box could be far wider than
          // its words.
          const range = document.createRange();
          range.setStartBefore(texts[0] as Text);
          range.setEndAfter(texts.at(-1) as Text);
          add(node, texts.map(({ data }) => data.trim()).join(' '), range.getBoundingClientRect());
        } else if (node instanceof HTMLImageElement)
          add(node, `<${node.src.slice(-60)}>`, node.getBoundingClientRect());
        else {
          const { backgroundColor, backgroundImage, borderTopColor } = getComputedStyle(node);
          if (!/, 0\)$/.test(backgroundColor) || backgroundImage !== 'none')
            add(
              node,
              `[${backgroundColor} ${backgroundImage.slice(0, 60)} ${borderTopColor}]`,
              node.getBoundingClientRect(),
            );
        }
      }
    return {
      key: root.dataset.overlay ?? '',
      isCovered: 'covered' in root.dataset,
      crawls: endless.some((node) => root.contains(node)),
      parts,
    };
  });
}

/**
 * Has to match what readLayers writes into the look.
 */
const OF_NAMES = 'of names';
/** Px. Names are as wide as the longest of the session needs them, which a page that has just come may not know. */
const FAR = 4;
/** Names get smaller, narrower and shorter for the longest that a session has shown. */
const SMALLER = 0.8;
/** Their pages turn by themselves, or a list is held for a while. */
const inTurn = /^(horizontal-leaderboard|ones-to-watch|championship-ticker|podium)$/;
/** Their cars stay, though others would come in first by now. */
const staysWithCars = /^(battle|battle-card|pit-popup)$/;
/** They run on by themselves, or stand in the order in which they came. */
const running = /ticker|track-map|pit-popup/;

/** By overlay and kind: what only one of them shows, else what stands elsewhere or looks different. */
export function differences(old: readonly Layer[], young: readonly Layer[]): Map<string, string> {
  const found = new Map<string, string>();
  // The keys of both pages, so an overlay that only one of them has is compared with nothing and
  // all its parts are reported.
  for (const key of new Set([...old, ...young].map((layer) => layer.key))) {
    if (inTurn.test(key)) continue;
    const [a, b] = [old, young].map((layers) => layers.find((layer) => layer.key === key));
    // Takes away only the checks of places and looks. Texts and grounds that one side lacks are
    // still reported.
    const crawls = running.test(key) || a?.crawls || b?.crawls;
    const [before, after] = [a?.parts ?? [], b?.parts ?? []];
    const namesIn = (parts: readonly Part[]) => parts.filter(({ look }) => look.includes(OF_NAMES));
    // True if the fresh page shows names and at least one that stood is not among them. A fresh
    // page without names doesn't count, so its missing texts are reported.
    const hasOthers = namesIn(after).length > 0 && without(namesIn(before), namesIn(after)).length > 0;
    if (hasOthers && staysWithCars.test(key)) continue;
    // Being covered makes no difference where neither page has anything to show.
    if ((a?.isCovered ?? false) !== (b?.isCovered ?? false) && before.length + after.length > 0)
      found.set(`${key} covered`, `stood ${a?.isCovered}, fresh ${b?.isCovered}`);
    // Images count as texts here, as they begin with "<".
    const isText = ({ what }: Part) => !what.startsWith('[');
    // Texts have to come first: grounds look up whether texts were reported, and then keep quiet,
    // since other words bring other grounds with them.
    for (const [kind, ofKind] of [
      ['texts', isText],
      ['grounds', (part: Part) => !isText(part)],
    ] as const) {
      const [one, other] = [before.filter(ofKind), after.filter(ofKind)];
      const [gone, come] = [without(one, other), without(other, one)];
      if (gone.length + come.length > 0) {
        if (kind === 'grounds' && found.has(`${key} texts`)) continue;
        found.set(`${key} ${kind}`, `stood ${list(gone)}, fresh ${list(come)}`);
        // Places and looks are compared only when both sides hold the same parts, so that each one
        // finds its partner.
        continue;
      }
      const pairs = paired(one, other);
      const moved = pairs.flatMap(([part, to]) => {
        // The width is left out, as it follows the longest name. A shift of 4 px passes, one of 5
        // is reported.
        const isFar = (['x', 'y', 'h'] as const).some((side) => Math.abs(part[side] - to[side]) > FAR);
        return isFar ? [`${part.what} ${at(part)} → ${at(to)}`] : [];
      });
      if (moved.length > 0 && !crawls)
        found.set(`${key} ${kind} places`, `${moved.length}: ${moved.slice(0, 3).join('; ')}`);
      const recoloured = pairs.flatMap(([part, to]) => {
        // The same whichever side is larger: 20 px against 17 is 0.85 and passes, 20 against 16 is
        // 0.8 and is reported.
        const ratio = Math.min(part.size, to.size) / Math.max(part.size, to.size);
        const isAlike = part.look === to.look && ratio > SMALLER;
        // A ground carries its colours in `what`, so another colour has already shown up as one
        // gone and one come.
        return isAlike || !isText(part)
          ? []
          : [`${part.what}: ${part.size} ${part.look} → ${to.size} ${to.look}`];
      });
      if (recoloured.length > 0 && !crawls)
        found.set(`${key} ${kind} looks`, `${recoloured.length}: ${recoloured.slice(0, 3).join('; ')}`);
    }
  }
  return found;
}

const at = ({ x, y, w, h }: Part) => `${x},${y} ${w}×${h}`;
/**
 * The number is that of all parts, though at most eight are written out.
 */
const list = (parts: readonly string[]) =>
  parts.length === 0 ? 'nothing' : `${parts.length} (${parts.slice(0, 8).join(' | ')})`;

function without(parts: readonly Part[], others: readonly Part[]): string[] {
  // A copy, from which each match is taken out, so that repeats count: two "A" without one "A"
  // leave one "A". The caller's list stays as it is.
  const left = [...others];
  return parts.flatMap((part) => {
    const index = left.findIndex((other) => isSame(part.what, other.what));
    if (index < 0) return [part.what];
    left.splice(index, 1);
    return [];
  });
}

/** Each with the nearest that says the same. */
function paired(parts: readonly Part[], others: readonly Part[]): [Part, Part][] {
  // Each partner is given away once. Parts choose in their order, so with repeated texts an
  // earlier part may take the one that is nearest to a later part too.
  const left = new Set(others);
  return parts.flatMap((part): [Part, Part][] => {
    const away = (other: Part) => Math.abs(other.x - part.x) + Math.abs(other.y - part.y);
    const [next] = [...left].filter(({ what }) => isSame(part.what, what)).sort((a, b) => away(a) - away(b));
    if (!next) return [];
    left.delete(next);
    return [[part, next]];
  });
}

/** "J. Ng" is "Jo Ng". */
function isSame(one: string, other: string): boolean {
  // Only the shorter one can be the abbreviation. For "J. Ng" the pattern gives "J" and "Ng", and
  // "Jo Ng" begins with the one and ends with the other after a space. Without an initial, only
  // equal strings are the same.
  const [short, whole] = one.length < other.length ? [one, other] : [other, one];
  const [, initial, surname] = /^(\p{L})\. (.+)$/u.exec(short) ?? [];
  return (
    one === other || (initial !== undefined && whole.startsWith(initial) && whole.endsWith(` ${surname}`))
  );
}
