// Brings in what somebody has packed: looks, graphics, fonts and tables. Where there is one look in it, that opens.
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts, type Language, pluralText } from '../../core/texts/translate.ts';
import { besideKey, refusedUnread } from '../../settings/themes/importBundle.ts';
import { type Answer, getJson, postJson } from '../api/requests.ts';
import { reloadDesigns } from '../graphic/designs.ts';
import { reloadTemplates } from '../graphic/myTemplates.ts';
import { themeFingerprint } from '../look/fingerprint.ts';
import type { LookEditor } from '../look/lookEditor.ts';
import type { CustomTheme } from '../state/look.ts';
import { notify } from '../state/notice.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

const parts = { graphics: 'overlays', looks: 'themes', fonts: 'fonts', tables: 'customData' } as const;
export type BundleCounts = { readonly [K in keyof typeof parts]: number };

export type ImportOutcome =
  /** "unsupported": no bundle; "refused": the service says why. */
  | { readonly kind: 'failed'; readonly reason: 'unsupported' }
  | { readonly kind: 'failed'; readonly reason: 'refused'; readonly detail: string; readonly limit?: number }
  /** "already": the very same is here. */
  | { readonly kind: 'already'; readonly counts: BundleCounts }
  | ({ readonly kind: 'imported'; readonly counts: BundleCounts } & Told)
  /** Its one look is open, as a new one of the operator's own. */
  | ({ readonly kind: 'editing'; readonly name: string } & Told);

/** A notice has named what is beside the operator's own now. */
interface Told {
  readonly isTold?: true;
}

interface Manifest {
  readonly bundleId?: unknown;
  readonly bundleName?: string;
  readonly contentsHash?: unknown;
}

interface Listed {
  readonly manifest: Manifest;
  /** The operator has changed and published a graphic of it: brought in again, it comes back beside that. */
  readonly isHidden?: boolean;
}

/** What the look that opens has instead of its own. */
export type Dress = (look: CustomTheme) => CustomTheme;

export async function importBundleIntoStudio(
  editor: LookEditor,
  bundle: unknown,
  dress?: Dress,
): Promise<ImportOutcome> {
  if (!isBundleShape(bundle)) return { kind: 'failed', reason: 'unsupported' };
  const counts = countsOf(bundle.contents);
  if (await isInstalled(bundle.manifest)) return { kind: 'already', counts };
  const own = dress ? null : await ownLook(editor, bundle);
  if (own && (await editor.open({ look: own.id }))) return { kind: 'editing', name: own.name };
  const answer = await installBundle(bundle);
  if (!answer.ok) {
    const { error: detail, limit } = answer;
    return { kind: 'failed', reason: 'refused', detail, ...(limit !== undefined && { limit }) };
  }
  if (answer.isOwn) return { kind: 'already', counts };
  const opened = await openOnlyLook(editor, answer.manifest?.bundleId ?? bundle.manifest.bundleId, dress);
  const told = answer.beside && ({ isTold: true } as const);
  return opened === null ? { kind: 'imported', counts, ...told } : { kind: 'editing', name: opened, ...told };
}

/** The operator's own look that comes back as it went out, to the league that it is for; null for anything else. */
async function ownLook(
  editor: LookEditor,
  { manifest, contents }: BundleShape,
): Promise<Pick<CustomTheme, 'id' | 'name'> | null> {
  const { themes, ...others } = isRecord(contents) ? contents : {};
  const [theme, ...more] = Array.isArray(themes) ? (themes as CustomTheme[]) : [];
  const isAlone = more.length === 0 && Object.values(others).every((list) => isEmptyList(list));
  if (!isRecord(theme) || typeof theme.id !== 'string' || !isAlone) return null;
  const own = await editor.whichLook({ look: theme.id });
  if (!own || own.look.name !== theme.name || themeFingerprint(own.look) !== themeFingerprint(theme))
    return null;
  const copy = await editor.whichLook({ copy: theme, pack: String(manifest.bundleId) });
  return copy?.league === own.league ? own.look : null;
}

const isEmptyList = (list: unknown) => Array.isArray(list) && list.length === 0;

interface Installed {
  readonly manifest?: Manifest;
  /** The names of what the operator had already: that stays as it is. */
  readonly beside?: readonly string[];
  /** It holds nothing but published graphics of the operator's own, as they are: nothing was installed. */
  readonly isOwn?: true;
}

/** What it brings for graphics can be used at once. */
export async function installBundle(bundle: BundleShape): Promise<Answer<Installed>> {
  const answer = await postJson<Installed>('/bundle/import', bundle);
  if (!answer.ok) return answer;
  if (answer.beside) notify(besideKey, { names: answer.beside.join(', ') });
  await Promise.all([reloadTemplates(), reloadDesigns()]);
  return answer;
}

/**
 * Begins a new look from the only one of the bundle, and answers its name; null when there are none or several. One that was
 * begun before and never changed opens again.
 */
export async function openOnlyLook(
  editor: LookEditor,
  bundleId: unknown,
  dress: Dress = (look) => look,
): Promise<string | null> {
  await editor.reloadLists();
  const [look, ...others] = editor.get().lists.bundled.filter((one) => one.bundleId === bundleId);
  if (!look || others.length > 0) return null;
  const copy = { copy: dress(look.theme), pack: look.bundleId };
  const before = await editor.whichLook({ pack: look });
  const next = await editor.whichLook(copy);
  const isSame =
    before?.isStored &&
    before.league === next?.league &&
    themeFingerprint(before.look) === themeFingerprint(next.look);
  // Among the operator's own from now on, also when nothing of it is changed.
  const opened = await editor.open(isSame ? { look: before.look.id } : copy, true);
  return opened?.name ?? null;
}

/** A list that can't be had stops nobody: the service decides. */
async function isInstalled({ bundleId, contentsHash }: Manifest): Promise<boolean> {
  if (typeof bundleId !== 'string' || typeof contentsHash !== 'string') return false;
  const answer = await getJson<{ bundles: readonly Listed[] }>('/bundles');
  return (
    answer.ok &&
    answer.bundles.some(
      ({ manifest, isHidden }) =>
        !isHidden && manifest.bundleId === bundleId && manifest.contentsHash === contentsHash,
    )
  );
}

interface BundleShape {
  readonly manifest: Manifest;
  readonly contents: unknown;
}

/** Null for a file that holds none, or the reason why nobody has looked. */
export async function readBundle(file: Blob, t: Translate): Promise<BundleShape | string | null> {
  const refusal = refusedUnread(file, t);
  if (refusal) return refusal;
  const content: unknown = await file
    .text()
    .then(JSON.parse)
    .catch(() => null);
  return isBundleShape(content) ? content : null;
}

export function isBundleShape(value: unknown): value is BundleShape {
  return isRecord(value) && isRecord(value.manifest) && 'contents' in value;
}

function countsOf(contents: unknown): BundleCounts {
  const count = (part: string) => {
    const list = isRecord(contents) ? contents[part] : null;
    return Array.isArray(list) ? list.length : 0;
  };
  return {
    graphics: count(parts.graphics),
    looks: count(parts.looks),
    fonts: count(parts.fonts),
    tables: count(parts.tables),
  };
}

/** "Imported: 3 graphics, 2 looks". */
export function importResultText(
  kind: 'already' | 'imported',
  counts: BundleCounts,
  language: Language,
  t: Translate,
): string {
  const words = contentsText(counts, language);
  const isNew = kind === 'imported';
  if (words === '') {
    return t(isNew ? 'control.studio.create.import.done' : 'control.studio.create.import.already');
  }
  const key = isNew
    ? 'control.studio.create.import.doneCounts'
    : 'control.studio.create.import.alreadyCounts';
  return t(key, { parts: words });
}

/** "3 graphics, 2 looks": only what there is. */
export function contentsText(counts: Partial<BundleCounts>, language: Language): string {
  return (Object.keys(parts) as (keyof BundleCounts)[])
    .flatMap((part) => {
      const { [part]: count = 0 } = counts;
      const key = `control.studio.create.import.part.${part}`;
      return count > 0 ? [pluralText(language, count, { one: `${key}.one`, other: `${key}.other` })] : [];
    })
    .join(', ');
}
