// All that the operator has made, looks and graphics, as one list.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Designs } from '../../graphic/designs.ts';
import { isSameOnAir } from '../../graphic/isSameDesign.ts';
import { themeFingerprint } from '../../look/fingerprint.ts';
import type { CustomTheme } from '../../state/look.ts';

/** "changed": viewers have an older version of it. */
export type DesignState = 'draft' | 'changed' | 'published';

interface Entry {
  /** Of all designs, also beside one of the other kind with the same id. */
  readonly key: string;
  readonly id: string;
  readonly name: string;
  /** Empty when nobody knows. */
  readonly updatedAt: string;
  readonly state: DesignState;
  /** Absent when it was never published. */
  readonly publishedAt?: string;
}

interface LookEntry extends Entry {
  readonly kind: 'broadcast';
  readonly theme: CustomTheme;
}

interface GraphicEntry extends Entry {
  readonly kind: 'graphic';
  readonly def: GraphicDoc;
}

export type HubDesign = LookEntry | GraphicEntry;

interface Lists {
  readonly lookDrafts: readonly CustomTheme[];
  readonly savedLooks: readonly CustomTheme[];
  readonly graphics: Pick<Designs, 'drafts' | 'published' | 'delivered'>;
  /** The look that went on air last. */
  readonly lastPublished: CustomTheme | null;
  /** Keys of designs with changes that wait for the air beside them. */
  readonly staged: ReadonlySet<string>;
}

/** The latest change first. Graphics that belong to a look are left out: the look is their card. */
export function buildDesignList(lists: Lists): readonly HubDesign[] {
  return [...lookEntries(lists), ...graphicEntries(lists)].sort((a, b) =>
    b.updatedAt === a.updatedAt ? 0 : b.updatedAt > a.updatedAt ? 1 : -1,
  );
}

function lookEntries({ lookDrafts, savedLooks, lastPublished, staged }: Lists): readonly LookEntry[] {
  const withoutDraft = savedLooks.filter(({ id }) => !lookDrafts.some((draft) => draft.id === id));
  return [...lookDrafts, ...withoutDraft].map((theme): LookEntry => {
    const { id, name, updatedAt = '' } = theme;
    // What went on air counts before what was only saved.
    const published = lastPublished?.id === id ? lastPublished : savedLooks.find((saved) => saved.id === id);
    const isSame = published !== undefined && themeFingerprint(published) === themeFingerprint(theme);
    return {
      ...entryOf('broadcast', { id, name, updatedAt }, published, isSame, staged),
      kind: 'broadcast',
      theme,
    };
  });
}

function graphicEntries({ graphics, lookDrafts, savedLooks, staged }: Lists): readonly GraphicEntry[] {
  const ofLooks = new Set(
    [...lookDrafts, ...savedLooks].flatMap(({ sceneOverrides, pageOverrides }) => [
      ...Object.values(sceneOverrides ?? {}),
      ...Object.values(pageOverrides ?? {}),
    ]),
  );
  const { drafts, published, delivered = [] } = graphics;
  const withoutDraft = published.filter(({ id }) => !drafts.some((draft) => draft.id === id));
  return [...drafts, ...withoutDraft]
    .filter(({ id }) => !ofLooks.has(id))
    .map((def): GraphicEntry => {
      const onAir = [...published, ...delivered].find(({ id }) => id === def.id);
      const isSame = onAir !== undefined && isSameOnAir(onAir, def);
      return { ...entryOf('graphic', def, onAir, isSame, staged), kind: 'graphic', def };
    });
}

function entryOf(
  kind: HubDesign['kind'],
  { id, name, updatedAt = '' }: Pick<GraphicDoc, 'id' | 'name' | 'updatedAt'>,
  published: { readonly updatedAt?: string } | undefined,
  isSame: boolean,
  staged: ReadonlySet<string>,
): Entry {
  const key = designKey(kind, id);
  const state = !published ? 'draft' : isSame && !staged.has(key) ? 'published' : 'changed';
  return {
    key,
    id,
    name,
    updatedAt,
    state,
    ...(published && { publishedAt: published.updatedAt ?? '' }),
  };
}

export const designKey = (kind: HubDesign['kind'], id: string) => `${kind}:${id}`;
