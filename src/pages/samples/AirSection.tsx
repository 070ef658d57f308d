/*
 * Shows the on-air blocks as cards, narrowed in one of two ways: a single theme brings all its
 * blocks, and all themes together bring the one chosen block. The two selects keep their choice
 * through useKitChoice. Each card loads the style sheet of its theme before it draws the sample.
 */
import { useEffect, useState } from 'react';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { loadThemeSheet } from '../core/theme/loadThemeSheet.ts';
import { ThemeIdOverrideContext } from '../core/theme/ThemeIdOverrideContext.ts';
import { Select } from '../core/ui/Select.tsx';
import { airBlocks, type KitBlock } from './blocks.ts';
import { Sample } from './Sample.tsx';
import { useKitChoice } from './useKitChoice.ts';

/**
 * Shares its range of values with the theme ids, so no theme may have this id.
 */
const all = 'all';

/** What goes on air: every block in one theme, or one block in every theme. */
export function AirSection() {
  const [theme, setTheme] = useKitChoice<string>('theme', all);
  // The name stays held while a single theme hides its select, so it is back with 'all'.
  const [name, setName] = useKitChoice('block', airBlocks[0]?.name ?? '');
  const themes = themeList.filter(({ id }) => theme === all || id === theme);
  const blocks = theme === all ? airBlocks.filter((block) => block.name === name) : airBlocks;
  return (
    <>
      <div className="ui-bar kit-air-bar" data-region>
        <Select
          label="Theme"
          value={theme}
          onChange={setTheme}
          options={[
            { value: all, label: 'All themes' },
            ...themeList.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
        {theme === all && (
          <Select
            label="Block"
            value={name}
            onChange={setName}
            options={airBlocks.map((block) => ({ value: block.name, label: block.name }))}
          />
        )}
      </div>
      <main className="kit-air" data-region>
        {themes.flatMap((shown) =>
          blocks.map((block) => (
            <AirCard key={`${shown.id} ${block.name}`} theme={shown} block={block} isNamed={theme !== all} />
          )),
        )}
      </main>
    </>
  );
}

function AirCard({
  theme,
  block,
  isNamed,
}: {
  theme: (typeof themeList)[number];
  block: KitBlock;
  isNamed: boolean;
}) {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    // Drawn any sooner, the sample could appear without its styles. The card's key holds the theme
    // id, so another theme gets a new card with isReady false.
    void loadThemeSheet(theme.id).then(() => setReady(true));
  }, [theme.id]);
  // data-theme carries the family; data-theme-id is added where the theme's id differs from it,
  // and the context passes on the theme's own id in both cases.
  const family = themeFamily(theme.id);
  return (
    <section>
      <h2>
        <b>{isNamed ? block.name : theme.name}</b> {isNamed && block.says}
      </h2>
      {isReady && (
        <div
          className="lay-themed"
          data-theme={family}
          data-theme-id={family === theme.id ? undefined : theme.id}
        >
          <ThemeIdOverrideContext value={theme.id}>
            <Sample load={block.load} />
          </ThemeIdOverrideContext>
        </div>
      )}
    </section>
  );
}
