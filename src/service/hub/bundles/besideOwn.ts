// Designs of a bundle whose ids the operator's own have: his would hide them for good, and stand in the looks that came with them.
import { hash } from 'node:crypto';
import { type Named, uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import type { DesignRecord, DesignStore, Shelf } from '../../settings/designs.ts';
import { bundleSection } from '../../settings/publishedGraphics.ts';
import type { DeliveredBundleRecord } from './contracts.ts';

type Designs = Pick<DesignStore, 'graphics' | 'themes' | 'bundles'>;
type Names = ReadonlyMap<unknown, Named>;

export interface BesideOwn {
  readonly record: DeliveredBundleRecord;
  /** What they are called now. */
  readonly names: readonly string[];
  /** Graphics that no look of the bundle needs: the operator finds them among his own. */
  readonly drafts: readonly (DesignRecord & Named)[];
}

/** Gives them ids and names of their own; the same bundle gets the same ids each time. */
export function besideOwn(record: DeliveredBundleRecord, designs: Designs): BesideOwn {
  const { contents, id: bundleId } = record;
  const others = designs.bundles.list().filter(({ id }) => id !== bundleId);
  const rename = (section: 'themes' | 'overlays', own: { draft: Shelf; published: Shelf }) =>
    newNames(contents[section], own, {
      bundleId,
      // What came before under this id goes on being this design, also while the operator works on a draft of it.
      known: new Set(
        designs.bundles.list().flatMap((one) => bundleSection(one, section).map(({ id }) => id)),
      ),
      taken: others.flatMap((one) => bundleSection(one, section)) as unknown as Named[],
    });
  const graphics = rename('overlays', designs.graphics);
  const looks = rename('themes', designs.themes);
  if (graphics.size + looks.size === 0) return { record, names: [], drafts: [] };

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
  const inLooks = new Set(
    themes.flatMap(({ sceneOverrides, pageOverrides }: DesignRecord) =>
      [sceneOverrides, pageOverrides].flatMap((overrides) => Object.values(overrides ?? {})),
    ),
  );
  const renamed = new Set([...graphics.values()].map(({ id }) => id));
  return {
    record: { ...record, contents: { ...contents, themes, overlays } },
    names: [...looks.values(), ...graphics.values()].map(({ name }) => name),
    drafts: overlays.filter(
      ({ id }) => renamed.has(id) && !inLooks.has(id),
    ) as unknown as BesideOwn['drafts'],
  };
}

function newNames(
  designs: readonly Named[],
  own: { readonly draft: Shelf; readonly published: Shelf },
  { bundleId, known, taken }: { bundleId: string; known: ReadonlySet<unknown>; taken: readonly Named[] },
): Names {
  const isHere = (id: string) =>
    own.published.get(id) !== null || (own.draft.get(id) !== null && !known.has(id));
  const all = [...own.draft.list(), ...own.published.list()] as unknown as Named[];
  const called = [...all, ...taken];
  const names = new Map<unknown, Named>();
  for (const { id, name } of designs) {
    let free = id;
    while (isHere(free)) free = `${id}-${hash('sha256', `${bundleId}:${free}`).slice(0, 8)}`;
    if (free === id) continue;
    const named = { id: free, name: uniqueDesignName(name, called, free) };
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
