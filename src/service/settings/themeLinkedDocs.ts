// Graphics that stand in for built-in ones of a theme come and go with it: no list offers them by themselves.
import type { ThemeState } from '#common/domain/themes/state.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { delivered } from './publishedGraphics.ts';
import type { SettingsStore } from './store.ts';

type Designs = Pick<SettingsStore, 'themes' | 'bundles'>;

export function themeLinkedDocIds(onAir: ThemeState, designs: Designs): string[] {
  const themes = [
    onAir,
    ...designs.themes.draft.list(),
    ...designs.themes.published.list(),
    ...delivered(designs, 'themes'),
  ];
  return [...new Set(themes.flatMap(linkedDocs))].sort();
}

function linkedDocs({
  sceneOverrides,
  pageOverrides,
}: {
  sceneOverrides?: unknown;
  pageOverrides?: unknown;
}) {
  return [sceneOverrides, pageOverrides]
    .filter(isRecord)
    .flatMap(Object.values)
    .filter((id): id is string => typeof id === 'string' && id !== '');
}
