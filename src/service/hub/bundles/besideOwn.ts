// Designs of a bundle whose ids the operator's own have: his would hide them for good, and stand in the looks that came with them.
import { hash } from 'node:crypto';
import { type Named, uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import type { DesignRecord, DesignStore, Shelf } from '../../settings/designs.ts';
import { bundleSection } from '../../settings/publishedGraphics.ts';
import type { DeliveredBundleRecord } from './contracts.ts';
import { isSameDesign } from './isSameDesign.ts';
import { graphicsIn } from './looseGraphics.ts';

type Designs = Pick<DesignStore, 'graphics' | 'themes' | 'bundles'>;
type Names = ReadonlyMap<unknown, Named>;

export interface BesideOwn {
  readonly record: DeliveredBundleRecord;
  /** What they are called now. */
  readonly names: readonly string[];
  /** Graphics that no look of the bundle needs: the operator finds them among his own. */
  readonly drafts: readonly (DesignRecord & Named)[];
}

/**
 * Gives them ids and names of their own. They keep these for as long as the bundle is installed: looks that the operator has
 * begun from it name its graphics by them.
 */
export function besideOwn(record: DeliveredBundleRecord, designs: Designs): BesideOwn {
  const { contents, id: bundleId } = record;
  const before = designs.bundles.get(bundleId);
  const idsBefore = before?.ownIds as DeliveredBundleRecord['ownIds'];
  const needed = graphicsIn(contents.themes);
  const others = designs.bundles.list().filter(({ id }) => id !== bundleId);
  const rename = (section: 'themes' | 'overlays', own: { draft: Shelf; published: Shelf }) =>
    newNames(contents[section], own, {
      bundleId,
      idsBefore: idsBefore?.[section] ?? {},
      namesBefore: new Map(
        before && bundleSection(before, section).map(({ id, name }) => [id, String(name)]),
      ),
      // What the operator changes of his own may not change a look that came from elsewhere.
      mayShare: (id) => section === 'overlays' && !needed.has(id),
      // What came before under this id goes on being this design, also while the operator works on a draft of it.
      known: new Set(
        designs.bundles.list().flatMap((one) => bundleSection(one, section).map(({ id }) => id)),
      ),
      taken: others.flatMap((one) => bundleSection(one, section)) as unknown as Named[],
    });
  const graphics = rename('overlays', designs.graphics);
  const looks = rename('themes', designs.themes);
  // A file of graphics alone has none that belongs to a look.
  const areAllLoose = record.tier === 'local' && contents.themes.length === 0;
  if (graphics.size + looks.size === 0)
    return { record, names: [], drafts: areAllLoose ? draftsOf(contents.overlays) : [] };

  const graphicId = (id: unknown) => graphics.get(id)?.id ?? id;
  const overlays = contents.overlays.map((doc) => {
    const own = graphics.get(doc.id);
    return {
      ...doc,
      ...(own && { ...own, slug: nameSlug(own.name) }),
      ...(doc.variantOf !== undefined && { variantOf: String(graphicId(doc.variantOf)) }),
    };
  });
  const themes = contents.themes.map((theme) => ({
    ...theme,
    ...looks.get(theme.id),
    ...standIns(theme, 'sceneOverrides', graphicId),
    ...standIns(theme, 'pageOverrides', graphicId),
  }));
  const inLooks = graphicsIn(themes);
  const renamed = new Set([...graphics.values()].map(({ id }) => id));
  return {
    record: {
      ...record,
      contents: { ...contents, themes, overlays },
      ownIds: { themes: idsOf(looks), overlays: idsOf(graphics) },
    },
    names: [
      ...[...looks.values()].map(({ name }) => name),
      // The operator may have renamed it since.
      ...[...graphics.values()].map(({ id, name }) => String(designs.graphics.draft.get(id)?.name ?? name)),
    ],
    drafts: draftsOf(overlays.filter(({ id }) => areAllLoose || (renamed.has(id) && !inLooks.has(id)))),
  };
}

const draftsOf = (graphics: DeliveredBundleRecord['contents']['overlays']) =>
  graphics as unknown as BesideOwn['drafts'];

const idsOf = (names: Names) => Object.fromEntries([...names].map(([id, named]) => [id, named.id]));

interface Naming {
  readonly bundleId: string;
  readonly idsBefore: Readonly<Record<string, string>>;
  /** By the ids that they have here. */
  readonly namesBefore: ReadonlyMap<unknown, string>;
  /** Whether the very same design of the operator's own can stand for that of the bundle. */
  readonly mayShare: (id: string) => boolean;
  readonly known: ReadonlySet<unknown>;
  readonly taken: readonly Named[];
}

function newNames(
  designs: readonly Named[],
  own: { readonly draft: Shelf; readonly published: Shelf },
  { bundleId, idsBefore, namesBefore, mayShare, known, taken }: Naming,
): Names {
  const isOther = (id: string, design: Named) => {
    const here = own.published.get(id) ?? (known.has(id) ? null : own.draft.get(id));
    if (!here || !isSameDesign(here, design)) return here !== null;
    // Under an id that it got here it is this one, whatever it is called by now.
    return id === design.id && !(mayShare(id) && here.name === design.name);
  };
  const all = [...own.draft.list(), ...own.published.list()] as unknown as Named[];
  const called = [...all, ...taken];
  const names = new Map<unknown, Named>();
  for (const design of designs) {
    const { id, name } = design;
    let free = Object.hasOwn(idsBefore, id) ? (idsBefore[id] ?? id) : id;
    while (isOther(free, design)) free = `${id}-${hash('sha256', `${bundleId}:${free}`).slice(0, 8)}`;
    if (free === id) continue;
    const named = { id: free, name: namesBefore.get(free) ?? uniqueDesignName(name, called, free) };
    called.push(named);
    names.set(id, named);
  }
  return names;
}

/** Which graphics a look puts in the place of overlays. */
function standIns(theme: DesignRecord, field: string, idOf: (id: unknown) => unknown): DesignRecord {
  const overrides = theme[field];
  if (!overrides) return {};
  return { [field]: Object.fromEntries(Object.entries(overrides).map(([key, id]) => [key, idOf(id)])) };
}
