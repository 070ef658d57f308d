// The camera keys of the director's panel: the usual ones, found by their names in each simulator, and the operator's own.
import type { CameraGroup } from '#common/domain/live/simState.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { readIds } from '../../../core/storage/useStoredList.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';

/**
 * The id is what the stored choice refers to, in changed and in removed, so a renamed id loses
 * what the operator has set for that key.
 */
interface BuiltIn {
  readonly id: string;
  readonly label: string;
  /**
   * Tested against group names, and the first group that fits wins. It must not carry the g flag,
   * since such a pattern remembers its position from one test to the next.
   */
  readonly match: RegExp;
}

// biome-ignore format: one camera a line
const builtInCameras: readonly BuiltIn[] = [
  { id: 'mixed', label: 'Mixed TV', match: /tv\s*(mixed|dynamic)/i },
  { id: 'tv1', label: 'TV1', match: /^tv\s*1$/i },
  { id: 'tv2', label: 'TV2', match: /^tv\s*2$/i },
  { id: 'tv3', label: 'TV3', match: /^tv\s*3$/i },
  { id: 'cockpit', label: 'Cockpit', match: /cockpit/i },
  { id: 'scenic', label: 'Scenic', match: /scenic/i },
  { id: 'chase', label: 'Chase', match: /^chase$/i },
  { id: 'farchase', label: 'Far Chase', match: /far\s*chase/i },
];

export interface QuickCameraChoice {
  /** Built-in key → number of the group that the operator has given it. */
  readonly changed: Readonly<Record<string, number | undefined>>;
  /**
   * Kept by name, unlike changed, which keeps numbers. The id only tells the keys apart.
   */
  readonly added: readonly { readonly id: string; readonly name: string }[];
  /** Built-in keys that he has taken out. */
  readonly removed: readonly string[];
}

export interface QuickCamera {
  readonly id: string;
  readonly label: string;
  readonly group: CameraGroup;
}

/** The keys whose camera this simulator has. */
export function quickCameras(
  groups: readonly CameraGroup[],
  { changed, added, removed }: QuickCameraChoice,
): QuickCamera[] {
  // Built-in keys come first in the order of their table, then the operator's own in the order he
  // added them. A key without a camera here is left out, but the choice keeps it for a simulator
  // that has one.
  return [
    ...builtInCameras
      .filter(({ id }) => !removed.includes(id))
      .flatMap(({ id, label, match }): QuickCamera[] => {
        // A number that no group has, or none at all, finds nothing, and the search by name below
        // takes over.
        const chosen = groups.find(({ num }) => num === changed[id]);
        if (chosen) return [{ id, label: chosen.name, group: chosen }];
        const found = groups.find(({ name }) => match.test(name));
        return found ? [{ id, label, group: found }] : [];
      }),
    ...added.flatMap(({ id, name }) => {
      const group = groups.find((one) => one.name === name);
      return group ? [{ id, label: name, group }] : [];
    }),
  ];
}

/** Gives the key another camera; without a key, adds one. */
export function withCamera(
  choice: QuickCameraChoice,
  keyId: string | null,
  { num, name }: CameraGroup,
  now = Date.now(),
): QuickCameraChoice {
  const { added, changed } = choice;
  // A camera that already has a key of its own gives back the same choice object, so the setter of
  // useQuickCameraChoice then has nothing to store.
  if (keyId === null) {
    return added.some((one) => one.name === name)
      ? choice
      : { ...choice, added: [...added, { id: `custom:${now}`, name }] };
  }
  // An own key keeps its id and place and takes the new name; a key that isn't among the added
  // ones counts as built-in and gets the number.
  return added.some(({ id }) => id === keyId)
    ? { ...choice, added: added.map((one) => (one.id === keyId ? { ...one, name } : one)) }
    : { ...choice, changed: { ...changed, [keyId]: num } };
}

/**
 * Own keys are deleted. Built-in ones stand in a fixed table, so their id is noted in removed
 * instead, and quickCameras skips them.
 */
export function withoutCamera(choice: QuickCameraChoice, keyId: string): QuickCameraChoice {
  const { added, removed } = choice;
  return added.some(({ id }) => id === keyId)
    ? { ...choice, added: added.filter(({ id }) => id !== keyId) }
    : { ...choice, removed: [...removed, keyId] };
}

export function useQuickCameraChoice(): [QuickCameraChoice, (choice: QuickCameraChoice) => void] {
  const [changed, setChanged] = useStoredState('qor.director.quickcam.v1', readNumbers, JSON.stringify);
  const [added, setAdded] = useStoredState('qor.director.quickcam.custom.v1', readAdded, JSON.stringify);
  const [removed, setRemoved] = useStoredState('qor.director.quickcam.hidden.v1', readIds, JSON.stringify);
  // Parts are compared by identity, which works because withCamera and withoutCamera pass on
  // untouched parts as they are: adding a camera writes only the added list. A caller that copies
  // all three parts would write all three.
  const set = (next: QuickCameraChoice) => {
    if (next.changed !== changed) setChanged(next.changed);
    if (next.added !== added) setAdded(next.added);
    if (next.removed !== removed) setRemoved(next.removed);
  };
  return [{ changed, added, removed }, set];
}

/**
 * Drops single entries that aren't numbers and keeps the rest: {"tv1": 4, "tv2": "x"} becomes
 * {tv1: 4}.
 */
function readNumbers(stored: string | null): QuickCameraChoice['changed'] {
  const value = parsed(stored);
  const entries = isRecord(value) ? Object.entries(value) : [];
  return Object.fromEntries(entries.flatMap(([id, num]) => (typeof num === 'number' ? [[id, num]] : [])));
}

/**
 * Copies just id and name, so other stored fields don't come along.
 */
function readAdded(stored: string | null): QuickCameraChoice['added'] {
  const value = parsed(stored);
  if (!Array.isArray(value)) return [];
  return value.flatMap((one) =>
    isRecord(one) && typeof one.id === 'string' && typeof one.name === 'string'
      ? [{ id: one.id, name: one.name }]
      : [],
  );
}

/**
 * Nothing stored and broken JSON both end as null, which the two readers above turn into an empty
 * choice.
 */
function parsed(stored: string | null): unknown {
  try {
    return JSON.parse(stored ?? 'null');
  } catch {
    return null;
  }
}
