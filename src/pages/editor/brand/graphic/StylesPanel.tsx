/*
 * Offers styles for the whole graphic: the look's own colours and font as a kit, palettes, and
 * pairs of fonts. A card carries a StyleRequest; trying it out goes through restyle to the
 * builder's tryOut, while choosing it goes to applyStyle. currentStyleChoice reads back from the
 * draft which cards are in use, so the pressed state is not stored here. Shuffle and back work
 * through the same builder.
 */
import {
  type CSSProperties,
  type ReactNode,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { builtInFonts, fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { walkElements } from '../../doc/walk.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { colourPresets } from '../colourPresets.ts';
import '../brandTexts.ts';
import { useFonts } from '../useFonts.ts';
import { brandId, restyle, type StyleRequest } from './restyle.ts';
import { currentStyleChoice, fontSets } from './styleChoices.ts';
import { applyStyle, canGoBack, goBack, shuffleStyle } from './styleSeries.ts';
import { useBrandFont } from './useKit.ts';
import './graphicBrandTexts.ts';
import './graphicBrand.css';

/**
 * A palette has a label, as its face is hidden from screen readers and holds no words; a font card
 * has none, since its face already writes the names.
 */
interface Card {
  readonly id: string;
  readonly name: string;
  readonly label?: string;
  readonly request: StyleRequest;
  readonly isCurrent: boolean;
  readonly face: ReactNode;
}

const kit: StyleRequest = { paint: brandId, font: brandId };
/**
 * A font that isn't built in is called by its id.
 */
const fontName = (id: string) => builtInFonts.find((font) => font.id === id)?.label ?? id;

/** Other colours and fonts for the whole graphic, at one press. */
export function StylesPanel() {
  const t = useTranslate();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const { options } = useFonts();
  const brandFont = useBrandFont(options);
  const doc = useGraphic((draft) => draft);
  // Looking through all styles takes longer than drawing a picture.
  const settled = useDeferredValue(doc);
  // Works on the deferred draft, so right after an edit the marked cards can be one step behind
  // the graphic.
  const choice = useMemo(() => currentStyleChoice(settled, colours), [settled, colours]);
  const hasLocked = useMemo(() => walkElements(doc).some(({ element }) => element.locked), [doc]);
  // The empty list makes this run when the panel opens and not on later renders, so that the cards
  // can show their names in the fonts they offer.
  useEffect(() => {
    // A font that can't be had is written in the next one of its stack.
    for (const id of fontSets.flatMap(({ heading, label }) => [heading, label])) loadFont(id).catch(() => {});
  }, []);
  // Null while nothing is tried. Kept next to the builder's own preview because the status line
  // has to know which part is being tried.
  const [tried, setTried] = useState<StyleRequest | null>(null);
  // Trying reaches the graphic only as a preview; a null request ends it, and the && passes that
  // null on to tryOut without calling restyle.
  const preview = useChoicePreview<StyleRequest>({
    onApply: (request) => void applyStyle(builder, request, colours),
    onTry: (request) => {
      setTried(request);
      builder.tryOut(request && restyle(request, colours));
    },
  });
  const word = (key: string) => t(`control.studio.styles.${key}`);
  // Has to stay below the hooks, since React needs them in the same order on each render.
  if (doc.elements.length === 0) return <Empty icon="palette" fact={word('empty')} />;

  // These requests name paint alone, so a palette can be chosen without asking for another font.
  const palettes: readonly Card[] = [
    {
      id: brandId,
      name: word('brandColours'),
      request: { paint: brandId },
      isCurrent: choice.palette === brandId,
      face: <Chips colours={colours} />,
    },
    ...colourPresets.map(({ id, labelKey, colors }) => ({
      id,
      name: t(labelKey),
      request: { paint: id },
      isCurrent: choice.palette === id,
      face: <Chips colours={colors} />,
    })),
  ].map((card) => ({ ...card, label: t('control.studio.styles.paletteAria', { name: card.name }) }));
  // A request holds the very set from fontSets, and the status line below compares by identity, so
  // the set must not be copied here.
  const fonts: readonly Card[] = [
    {
      id: brandId,
      name: word('brandFont'),
      request: { font: brandId },
      isCurrent: choice.font === brandId,
      face: (
        <Fonts
          heading={brandFont.fontId}
          label={brandFont.fontId}
          names={[word('brandFont'), brandFont.name]}
        />
      ),
    },
    ...fontSets.map((set) => {
      const names = [fontName(set.heading), fontName(set.label)] as const;
      return {
        id: set.id,
        name: t('control.studio.styles.fontSetName', { heading: names[0], label: names[1] }),
        request: { font: set },
        isCurrent: choice.font === set.id,
        face: <Fonts {...set} names={names} />,
      };
    }),
  ];
  // What is tried out says only what it changes.
  const shows = (cards: readonly Card[], part: 'paint' | 'font') =>
    cards.find(({ request, isCurrent }) => (tried?.[part] ? request[part] === tried[part] : isCurrent))?.name;
  // Trying paint 'ember' gives the name of that palette together with the current font's name. If
  // nothing matches, a name is undefined and the status line stays empty.
  const [palette, font] = [shows(palettes, 'paint'), shows(fonts, 'font')];
  return (
    <>
      <PanelSection hint={word('hint')}>
        <div className="gb-keys">
          <Button icon="arrows-shuffle" onClick={() => shuffleStyle(builder, colours)}>
            {word('shuffle')}
          </Button>
          {canGoBack(doc) && (
            <Button kind="quiet" icon="arrow-back-up" onClick={() => goBack(builder)}>
              {word('back')}
            </Button>
          )}
        </div>
        <p className="gb-note" role="status">
          {palette && font && t(`control.studio.styles.${tried ? 'trying' : 'now'}`, { palette, font })}
        </p>
        {hasLocked && <p className="ui-section-hint">{word('locked')}</p>}
      </PanelSection>
      <PanelSection title={word('kit')}>
        <button
          type="button"
          className="gb-font"
          aria-label={word('kitAria')}
          aria-pressed={choice.palette === brandId && choice.font === brandId}
          {...preview.bind(kit, word('kit'), 'kit')}
        >
          <Chips colours={colours} />
          <b className="ui-cut" style={{ fontFamily: fontStack(brandFont.fontId) }}>
            {brandFont.name}
          </b>
          <small>{word('kitApply')}</small>
        </button>
      </PanelSection>
      <PanelSection title={word('palettes')}>
        <Cards label={word('palettes')} cards={palettes} bind={preview.bind} />
      </PanelSection>
      <PanelSection title={word('fonts')}>
        <Cards label={word('fonts')} cards={fonts} bind={preview.bind} />
      </PanelSection>
      <div className="gb-tried">
        <PreviewPill name={preview.tried} />
      </div>
    </>
  );
}

interface CardsProps {
  label: string;
  cards: readonly Card[];
  /**
   * Taken from the hook's own result, so the type follows it.
   */
  bind: ReturnType<typeof useChoicePreview<StyleRequest>>['bind'];
}

/**
 * The label goes into the key given to bind, because both groups have a card with the id brandId
 * and would otherwise share one.
 */
function Cards({ label, cards, bind }: CardsProps) {
  const group = useRef<HTMLFieldSetElement>(null);
  return (
    <fieldset ref={group} aria-label={label} className="gb-cards" {...useArrowKeys(group, 'grid')}>
      {cards.map(({ id, name, label: spoken, request, isCurrent, face }) => (
        <button
          key={id}
          type="button"
          aria-label={spoken ?? name}
          aria-pressed={isCurrent}
          {...bind(request, name, `${label} ${id}`)}
        >
          {face}
          {spoken && <span className="ui-cut">{name}</span>}
          {isCurrent && <Icon name="check" size={14} />}
        </button>
      ))}
    </fieldset>
  );
}

/**
 * Sets which colours stand for a palette and in what order; a key the palette lacks leaves its
 * chip without a colour value.
 */
const shown = ['panel', 'accent', 'accent2', 'text'] as const;

function Chips({ colours }: { colours: Readonly<Record<string, string>> }) {
  return (
    <span className="gb-chips" aria-hidden="true">
      {shown.map((key) => (
        <i key={key} style={{ '--c': colours[key] } as CSSProperties} />
      ))}
    </span>
  );
}

interface FontsProps {
  heading: string;
  label: string;
  names: readonly [string, string] | readonly string[];
}

/**
 * The first name is written in the heading font, the second in the label font. The brand card
 * passes one font for both and puts its general name first.
 */
function Fonts({ heading, label, names }: FontsProps) {
  return (
    <span className="gb-fonts" aria-hidden="true">
      <b className="ui-cut" style={{ fontFamily: fontStack(heading) }}>
        {names[0]}
      </b>
      <span className="ui-cut" style={{ fontFamily: fontStack(label) }}>
        {names[1]}
      </span>
    </span>
  );
}
