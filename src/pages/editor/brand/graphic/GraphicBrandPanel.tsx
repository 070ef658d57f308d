/*
 * Applies the colours, font, text styles and logos of the look to the open graphic. A press works
 * on the selected elements; with nothing selected, a colour first asks what in the whole graphic
 * should get it, the font goes to the whole graphic and a logo becomes a new layer. Changes go
 * through the builder, and say records the outcome for the note line at the top. The search text
 * narrows the sections, and the usage section shows only without one.
 */
import { type ReactNode, useRef, useState } from 'react';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty } from '../../../core/ui/Empty.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { patchElements, patchStyle, type Selection } from '../../doc/elements.ts';
import { textStyleTargets } from '../../doc/mapElements.ts';
import { newElement } from '../../doc/newElement.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useAddElements } from '../../graphic/useAddElements.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { type BrandColour, useBrandColours } from '../../style/brandColours.ts';
import { TextStylesPanel } from '../TextStylesPanel.tsx';
import { useFonts } from '../useFonts.ts';
import { useTextSamples } from '../useTextSamples.ts';
import { paintPatch } from './applyBrand.ts';
import { BrandUsageHere } from './BrandUsageHere.tsx';
import { restyle } from './restyle.ts';
import { useBrandFont } from './useKit.ts';
import { WholeGraphicColour } from './WholeGraphicColour.tsx';
import './graphicBrandTexts.ts';
import './graphicBrand.css';

/** The logos of the look, as graphics name them. */
const logoSources = {
  leagueLogo: 'brand:leagueLogo',
  leagueLogoOnLight: 'brand:leagueLogoOnLight',
  leagueMark: 'brand:leagueMark',
  teamLogo: 'brand:teamLogo',
} as const;
type Logo = keyof typeof logoSources;

/** Of a new logo, px of the graphic. */
const logoSize = { w: 240, h: 160 };

/**
 * Each name is also the end of a text key, control.studio.frame.brand.note.applied for one, so a
 * new one needs its text.
 */
type Note =
  | 'applied'
  | 'detached'
  | 'colour'
  | 'oneKind'
  | 'replacedClip'
  | 'fontAll'
  | 'fontAllNone'
  | 'fontText'
  | 'oneImage'
  | 'full'
  | 'logoAdded'
  | 'wholeSurfaces'
  | 'wholeTexts';
/**
 * Notes that are not in this list get the warning look, so a new one that reports success has to
 * be added.
 */
const goodNotes: readonly Note[] = [
  'applied',
  'detached',
  'fontAll',
  'logoAdded',
  'wholeSurfaces',
  'wholeTexts',
];

/** What is said or asked holds as long as the same is selected. */
interface Said {
  readonly about: string;
  readonly note?: Note;
  readonly asked?: ThemeColourKey;
}
/**
 * Joins the number of selected ids and the last of them: a and b give '2 b', nothing selected
 * gives '0 '.
 */
const aboutOf = ({ ids }: Selection) => `${ids.length} ${ids.at(-1) ?? ''}`;

/** The colours, the font, the text styles and the logos of the look, for what is selected or the whole graphic. */
export function GraphicBrandPanel({ query: typed }: { query: string }) {
  const query = typed.trim().toLowerCase();
  const t = useTranslate();
  const builder = useBuilder();
  const add = useAddElements();
  const colours = useBrandColours();
  const { brand, colours: look } = useBrandKit();
  // Only the number of samples matters here: without any, the panel may say that nothing was
  // found.
  const hasStyle = useTextSamples(query).length > 0;
  const { options } = useFonts();
  const font = useBrandFont(options);
  const about = useGraphic((_, { selection }) => aboutOf(selection));
  const hasTargets = useGraphic((_, { selection }) => selection.ids.length > 0);
  // Decides what a logo press does and how the logos are labelled: with exactly one image as the
  // target, the logo is swapped into it.
  const isOneImage = useGraphic((draft, { selection }) => {
    const targets = textStyleTargets(draft, selection);
    return targets.length === 1 && targets[0]?.type === 'image';
  });
  const [said, setSaid] = useState<Said | null>(null);
  // A note for another selection is ignored here, not erased, so no effect is needed to clear it
  // when the selection changes.
  const { note, asked } = said?.about === about ? said : ({} as Partial<Said>);
  // Reads the selection from the builder at the moment of the call. If the change before it also
  // moved the selection, the note belongs to the new one and stays visible.
  const say = (next: Omit<Said, 'about'>) => setSaid({ about: aboutOf(builder.get().selection), ...next });

  const isFound = (...names: string[]) => matchesSearch(query, ...names);
  const sectionName = (section: string) => t(`control.studio.frame.brand.${section}`);
  const logoName = (logo: Logo) => t(`control.studio.frame.brand.logo.${logo}`);
  const shownColours = colours.filter(({ key }) => isFound(t(`control.themes.colour.${key}`)));
  const hasFont = isFound(font.name, sectionName('font'));
  const logos = (Object.keys(logoSources) as Logo[]).filter((logo) => brand[logo] && isFound(logoName(logo)));

  // A function, so that a press works on the draft of that moment and not on the one last drawn.
  const targets = () => textStyleTargets(builder.draft, builder.get().selection);
  const pressColour = (key: ThemeColourKey) => {
    // With nothing selected no colour is set yet: the first press opens the question for the whole
    // graphic, a second on the same colour takes it back.
    if (!hasTargets) return say(asked === key ? {} : { asked: key });
    // The answer is either a patch or, as a string, the note that says why there is none.
    const patch = paintPatch(targets(), key);
    if (typeof patch === 'string') return say({ note: patch });
    builder.change(patchStyle(patch));
    say({ note: 'applied' });
  };
  const pressFont = () => {
    if (!hasTargets) {
      // The builder's answer tells a real change from a graphic in which there was nothing to
      // alter.
      const isChanged = builder.change(restyle({ font: 'brand' }, look));
      return say({ note: isChanged ? 'fontAll' : 'fontAllNone' });
    }
    // One element that isn't a text stops the press for the whole selection, so no part of it is
    // changed.
    if (!targets().every(isText)) return say({ note: 'fontText' });
    // Takes the text's own font away instead of writing the id of the brand's font into it.
    builder.change(patchStyle({ fontId: undefined }));
    say({ note: 'applied' });
  };
  const pressLogo = (logo: Logo) => {
    const source = logoSources[logo];
    const images = targets().filter((element) => element.type === 'image');
    if (isOneImage) {
      builder.change(patchElements({ source, binding: undefined, animation: undefined }));
      return say({ note: images[0]?.animation ? 'replacedClip' : 'applied' });
    }
    // Two images alone stop here with a note, as only a single one can be swapped. An image and a
    // text go on, and a new logo layer is added beside them.
    if (images.length > 1 && images.length === targets().length) return say({ note: 'oneImage' });
    // The new layer starts at x 0, y 0 and is 240 by 160, whatever shape the logo has.
    const image = { ...newElement('image'), source, frame: { x: 0, y: 0, ...logoSize } };
    say({ note: add([image as ReturnType<typeof newElement>]) ? 'logoAdded' : 'full' });
  };

  // The 'nothing' note appears only while there is no selection, no other note and no open
  // question.
  return (
    <>
      <NoteLine note={note ?? (hasTargets || asked ? undefined : 'nothing')} />
      {colours.some(({ isPending }) => isPending) && (
        <p className="gb-note">
          <Icon name="info-circle" size={14} />
          {t('control.studio.frame.brand.unpublished')}
        </p>
      )}
      {shownColours.length + logos.length === 0 && !hasFont && !hasStyle && (
        <Empty icon="search" fact={t('control.studio.frame.brand.noMatch', { query })} />
      )}
      {shownColours.length > 0 && (
        <PanelSection title={sectionName('colours')}>
          <ColourKeys colours={shownColours} asked={asked} onPress={pressColour} />
          {asked && shownColours.some(({ key }) => key === asked) && (
            <WholeGraphicColour
              token={asked}
              onDone={(kind) => say({ note: kind === 'texts' ? 'wholeTexts' : 'wholeSurfaces' })}
              onCancel={() => say({})}
            />
          )}
        </PanelSection>
      )}
      {hasFont && (
        <PanelSection title={sectionName('font')}>
          <button type="button" className="gb-font" onClick={pressFont}>
            <b style={{ fontFamily: fontStack(font.fontId) }}>{t('control.studio.frame.brand.fontSample')}</b>
            <span className="ui-cut">{font.name}</span>
            <small>{t(`control.studio.frame.brand.${hasTargets ? 'fontUse' : 'fontUseAll'}`)}</small>
          </button>
        </PanelSection>
      )}
      <TextStylesPanel query={query} onDone={(what) => say({ note: what })} />
      {logos.length > 0 && (
        <PanelSection title={sectionName('logos')}>
          <div className="gb-logos">
            {logos.map((logo) => {
              const name = t(`control.studio.frame.brand.${isOneImage ? 'swapLogo' : 'addLogo'}`, {
                name: logoName(logo),
              });
              return (
                <button
                  key={logo}
                  type="button"
                  className={logo === 'leagueLogoOnLight' ? 'light' : ''}
                  aria-label={name}
                  title={name}
                  onClick={() => pressLogo(logo)}
                >
                  <img src={resolveMediaPath(brand[logo] ?? '')} alt="" />
                </button>
              );
            })}
          </div>
        </PanelSection>
      )}
      {query === '' && <BrandUsageHere />}
    </>
  );
}

/** Keeps its place, so that nothing moves under the pointer. */
function NoteLine({ note }: { note: Note | 'nothing' | undefined }): ReactNode {
  const t = useTranslate();
  // Three looks come from this: a tick for good notes, an info sign for 'nothing' and a warning
  // for the rest.
  const isGood = goodNotes.some((good) => good === note);
  return (
    <p className={`gb-note ${note === 'nothing' || isGood ? '' : 'warn'}`} role="status">
      {note && (
        <>
          <Icon name={isGood ? 'check' : note === 'nothing' ? 'info-circle' : 'alert-triangle'} size={14} />
          {t(`control.studio.frame.brand.note.${note}`)}
        </>
      )}
    </p>
  );
}

interface ColourKeysProps {
  colours: readonly BrandColour[];
  asked: ThemeColourKey | undefined;
  onPress: (key: ThemeColourKey) => void;
}

/**
 * Arrow keys move through the colours as a grid. The pressed state marks the colour whose question
 * is open, not one in use.
 */
function ColourKeys({ colours, asked, onPress }: ColourKeysProps) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  return (
    <div ref={group} className="gb-colours" {...useArrowKeys(group, 'grid')}>
      {colours.map(({ key, colour, isPending }) => {
        const name = t(`control.themes.colour.${key}`);
        // A pending colour says so in its title and spoken name, while the visible name stays
        // short.
        const title = isPending ? t('control.studio.frame.brand.pendingColour', { name }) : name;
        return (
          <button
            key={key}
            type="button"
            aria-label={t('control.studio.frame.brand.applyColour', { name: title })}
            aria-pressed={key === asked}
            title={title}
            onClick={() => onPress(key)}
          >
            <i className={isPending ? 'pending' : ''} style={{ background: colour }} />
            {name}
          </button>
        );
      })}
    </div>
  );
}
