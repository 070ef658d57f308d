// The looks that operators made here, and those that came with a bundle.
import { useCallback, useEffect, useRef, useState } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { ApplicableTheme } from '#common/domain/themes/themeChanges.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { onServiceBack } from '../../core/live/pageClient.ts';
import { accessKeyHeader } from '../../core/server/accessKey.ts';
import { fetchAnswer } from '../../core/server/fetchAnswer.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';

/**
 * The lists are checked for `id` and `name` alone, so other fields are as the service sent them.
 */
export type StoredTheme = ApplicableTheme & { readonly name: string };
export interface StoredThemeEntry {
  readonly theme: StoredTheme;
  /** It came with a bundle. */
  readonly delivered: boolean;
}

export interface InstalledBundle {
  readonly bundleId: string;
  readonly bundleName: string;
  readonly version: string;
  readonly importedAt: string;
}

/**
 * All but `ok` is unknown, so a caller has to check the type of a field before using it.
 */
export type StoreAnswer = Readonly<Record<string, unknown>> & { readonly ok: boolean };

/**
 * One shared array, so `themes` stays the same object between renders before the first read.
 */
const none: readonly StoredThemeEntry[] = [];

/** Read again when a look of one's own on air changes: publishing stores it first. */
export function useStoredThemes(onAir?: ThemeState) {
  const [themes, setThemes] = useState<readonly StoredThemeEntry[] | null>(null);
  const [bundles, setBundles] = useState<readonly InstalledBundle[]>([]);
  const asked = useRef(0);
  const reload = useCallback(async () => {
    // Numbers the questions. If reload 2 starts while reload 1 is waiting, the late answer to 1
    // finds 2 here and is dropped.
    asked.current += 1;
    const turn = asked.current;
    const [stored, installed] = await Promise.all([
      readStoredThemes(),
      fetchAnswer('/api/bundles/installed'),
    ]);
    // An earlier question may be answered later.
    if (turn !== asked.current) return;
    // Without an answer what is shown stays.
    if (stored) setThemes(stored);
    if (installed) setBundles(listIn(installed.bundles, isBundle));
  }, []);
  // Null while a built-in theme is on air, so changes to that one cause no new read.
  const ownLook = onAir?.customThemeId ? onAir : null;
  useEffect(() => void reload(), [reload, ownLook]);
  useEffect(() => onServiceBack(() => void reload()), [reload]);
  return { themes: themes ?? none, isRead: themes !== null, bundles, reload };
}

/** Null without an answer. */
export async function readStoredThemes(): Promise<readonly StoredThemeEntry[] | null> {
  const [own, delivered] = await Promise.all([
    fetchAnswer('/api/editor/themes'),
    fetchAnswer('/api/editor/bundle-themes'),
  ]);
  // Half an answer counts as none: otherwise one list would vanish from the screen while its
  // request fails.
  if (!own || !delivered) return null;
  return [
    ...listIn(own.themes, isTheme).map((theme) => ({ theme, delivered: false })),
    ...listIn(delivered.themes, isRecord).flatMap(({ theme }) =>
      isTheme(theme) ? [{ theme, delivered: true }] : [],
    ),
  ];
}

/** The service's answer, also when it refuses. Rejects without one. */
export async function postToStore(path: string, body: unknown): Promise<StoreAnswer> {
  const response = await fetch(overlayBaseUrl() + path, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...accessKeyHeader() },
    body: JSON.stringify(body),
  });
  // A body that isn't JSON rejects, just like a lost connection. The HTTP status isn't looked at,
  // so a refusal with a JSON body still reaches the caller with its code.
  const answer: unknown = await response.json();
  // `ok` comes last and is true only for a literal true, whatever else the answer holds.
  return { ...(isRecord(answer) ? answer : {}), ok: isRecord(answer) && answer.ok === true };
}

/**
 * Anything but an array gives an empty list, and a malformed entry is dropped without losing the
 * others.
 */
function listIn<T>(value: unknown, isOne: (entry: unknown) => entry is T): T[] {
  return Array.isArray(value) ? value.filter(isOne) : [];
}

function isTheme(value: unknown): value is StoredTheme {
  return isRecord(value) && typeof value.id === 'string' && typeof value.name === 'string';
}

function isBundle(value: unknown): value is InstalledBundle {
  return (
    isRecord(value) &&
    [value.bundleId, value.bundleName, value.importedAt].every((text) => typeof text === 'string')
  );
}
