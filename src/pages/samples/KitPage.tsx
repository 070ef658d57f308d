/*
 * Draws the developers' gallery: a header of choices above either the on-air section or a set of
 * cards for the control blocks. Each choice is held by useKitChoice under its own key and steers
 * the rest from here: language goes into a scene config, the data kind is turned into payloads by
 * kitPayloads, and both reach the samples through override contexts. Colour mode and width act on
 * the control blocks, where every block becomes a KitCard that hands its loader to Sample.
 */
import './kit.css';
import { useEffect } from 'react';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { LiveDataOverrideContext } from '../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../core/scene/SceneConfigOverrideContext.ts';
import { type Language, languageOptions } from '../core/texts/translate.ts';
import { AppWindow } from '../core/ui/AppWindow.tsx';
import { Segments } from '../core/ui/Segments.tsx';
import { Select } from '../core/ui/Select.tsx';
import { AirSection } from './AirSection.tsx';
import { controlBlocks, type KitBlock } from './blocks.ts';
import { type DataKind, kitPayloads } from './kitPayloads.ts';
import { Sample } from './Sample.tsx';
import { useKitChoice } from './useKitChoice.ts';

/**
 * Kept as text because Segments uses them both as value and as label. A number becomes a length
 * later: '320' gives a column width of '320px' and a card width of 320, while 'all' gives
 * undefined for both and so sets no width.
 */
const widths = ['240', '320', '420', '640', '900', 'all'] as const;

/** For developers: every shared building block, with live, empty and extreme data. */
export function KitPage() {
  const [part, setPart] = useKitChoice<string>('part', 'controls');
  const [mode, setMode] = useKitChoice<string>('mode', 'dark');
  const [language, setLanguage] = useKitChoice<Language>('lang', 'en');
  const [width, setWidth] = useKitChoice<(typeof widths)[number]>('width', 'all');
  const [data, setData] = useKitChoice<DataKind>('data', 'sample');
  // The defaults with only the language changed, so the samples follow the language picked in the
  // header.
  const config = { ...defaultSceneConfig, language };
  // The second argument forces the class on or off, so the result depends only on the mode. 'both'
  // counts as not light here: the body stays without the class, and each main takes its own
  // colours from ui-dark or ui-light.
  useEffect(() => {
    document.body.classList.toggle('light', mode === 'light');
  }, [mode]);

  // The header stays outside both override contexts, so the picked language and data reach only
  // the samples below it. With 'both' the list of blocks is drawn twice, once for each mode name.
  return (
    <AppWindow className="kit">
      <header className="kit-head" data-region>
        <h1>Kit</h1>
        <Segments
          label="Part"
          value={part}
          onChange={setPart}
          choices={[
            { value: 'controls', label: 'Controls' },
            { value: 'air', label: 'On air' },
          ]}
        />
        <Segments
          label="Data"
          value={data}
          onChange={setData}
          choices={[
            { value: 'sample', label: 'Sample' },
            { value: 'live', label: 'Live' },
            { value: 'empty', label: 'Empty' },
            { value: 'extreme', label: 'Extreme' },
          ]}
        />
        <Select label="Language" value={language} options={languageOptions} onChange={setLanguage} />
        {part === 'controls' && (
          <>
            <Segments
              label="Colour mode"
              value={mode}
              onChange={setMode}
              choices={[
                { value: 'dark', label: 'Dark' },
                { value: 'light', label: 'Light' },
                { value: 'both', label: 'Both' },
              ]}
            />
            <Segments
              label="Width of panels"
              value={width}
              onChange={setWidth}
              choices={widths.map((value) => ({ value, label: value }))}
            />
          </>
        )}
      </header>
      <SceneConfigOverrideContext value={config}>
        <LiveDataOverrideContext value={kitPayloads(data)}>
          {part === 'air' ? (
            <AirSection />
          ) : (
            <div className="kit-modes">
              {(mode === 'both' ? ['dark', 'light'] : [mode]).map((name) => (
                <main
                  key={name}
                  className={`kit-controls ui-${name}`}
                  style={{ columnWidth: width === 'all' ? undefined : `${width}px` }}
                  data-region
                >
                  {controlBlocks.map((block) => (
                    <KitCard
                      key={block.name}
                      block={block}
                      width={width === 'all' ? undefined : Number(width)}
                    />
                  ))}
                </main>
              ))}
            </div>
          )}
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>
    </AppWindow>
  );
}

/**
 * An undefined width leaves the style out, and a number is taken by React as pixels.
 */
function KitCard({ block, width }: { block: KitBlock; width?: number }) {
  return (
    <section className="kit-card" style={{ width }}>
      <h2>
        <b>{block.name}</b>
        <span>{block.says}</span>
      </h2>
      <div className="kit-pane">
        <div className="ui-pane-body">
          <Sample load={block.load} />
        </div>
      </div>
    </section>
  );
}
