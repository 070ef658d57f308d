/*
 * Lets one colour be chosen from the brand, the graphic, the live data, the defaults or a typed
 * code; those bound to the brand get only its swatches. Both variants run their swatches through
 * `usePreview`, which joins a choice with the present value before it goes to `onChange` or
 * `onTry`. In the full panel one search narrows all lists at once, and a typed code becomes a row
 * of its own ahead of them.
 */
import { type ReactNode, useId, useRef, useState } from 'react';
import type { ColourValue } from '#common/document/format/style.ts';
import { isColourValue } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { parseCssColour } from '../../core/theme/colour.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { PreviewPill, type Swatch, Swatches } from '../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { studioAccess } from '../api/studioAccess.ts';
import { hasStudioPanel, openStudioPanel } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import { type BrandColour, useBrandColours } from './brandColours.ts';
import { ColourStrength } from './ColourStrength.tsx';
import { applyColourChoice, sameColour, withPlainCode } from './colourValue.ts';
import { defaultColours } from './defaultColours.ts';
import { useDocColours } from './graphicColours.ts';
import { LinkColoursKey } from './LinkColoursKey.tsx';
import { liveColours } from './liveColours.ts';
import { useRowList } from './useRowList.ts';
import './styleTexts.ts';
import './style.css';

/**
 * Shared by the panel and the key that opens it. The value belongs to the caller: the panel keeps
 * no copy and shows a choice once it comes back as `value`.
 */
export interface ColourProps {
  /**
   * Read here in three forms: `raw` is a code, `token` a colour of the brand and `bind` one that
   * comes with the data.
   */
  value: ColourValue | undefined;
  onChange: (value: ColourValue) => void;
  /** Shows a colour without choosing it; null ends that. */
  onTry?: (value: ColourValue | null) => void;
  /** Colours that come with the data can be chosen too. */
  live?: boolean;
  /** How much of it shows is set elsewhere. */
  hueOnly?: boolean;
}

/** One colour: of the brand, of the graphic, of the race or any other; how much of it shows, and what is mixed in. */
export function ColourPanel({ label, ...given }: ColourProps & { label: string }) {
  // Converted once here, so that comparing, mixing and showing all start from the same form.
  const props = { ...given, value: withPlainCode(given.value) };
  // The two variants are separate components, so a change of access mounts the other one afresh
  // and a search that was typed is lost.
  const isBrandOnly = useStore(studioAccess, ({ brandControls }) => brandControls);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a grid.
    <div role="group" aria-label={label} className="sty-colours">
      {isBrandOnly ? <BrandColours {...props} /> : <AllColours {...props} />}
    </div>
  );
}

/** The only choice of those who may not leave the brand. */
function BrandColours({ value, onChange, onTry }: ColourProps) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  // What is being tried has no pill here, so `tried` is left out.
  const { preview, isCurrent } = usePreview({ value, onChange, onTry });
  // Only a plain code gets the note; a token or a binding doesn't.
  const isOther = value && 'raw' in value;
  return (
    <div ref={group} className="sty-part" {...useArrowKeys(group, 'grid')}>
      <p>{t('control.studioAccess.brand.colourHint')}</p>
      <Swatches
        label={t('control.studio.colour.brand')}
        swatches={useBrandSwatches(useBrandColours())}
        isCurrent={isCurrent}
        preview={preview}
      />
      {isOther && <p>{t('control.studioAccess.brand.offKitColour')}</p>}
    </div>
  );
}

function AllColours({ value, onChange, onTry, live = true, hueOnly = false }: ColourProps) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  // Kept as typed for the field; `query` is the trimmed form in small letters for matching.
  const [search, setSearch] = useState('');
  // Undefined outside a list of rows. It decides how the live colours are bound and which hint
  // stands above them.
  const list = useRowList();
  const { preview, isCurrent, tried } = usePreview({ value, onChange, onTry });

  const query = search.trim().toLowerCase();
  // Name and code are searched as one text, so both "orange" and "ff7a" can find a colour. An
  // empty query matches everything, and live colours, which have no code here, are found by name
  // alone.
  const matches = ({ name, colour }: { name: string; colour?: string }) =>
    `${name} ${colour ?? ''}`.toLowerCase().includes(query);
  // Null as long as the text isn't a complete code; until then it only works as a search.
  const typed = readCode(search);
  // The hooks run on every render and only their result is filtered, so their order never depends
  // on the search.
  const ofBrand = useBrandSwatches(useBrandColours()).filter(matches);
  // One that is chosen here comes with the next opening: it would push away what is under the pointer.
  const [docColours] = useState(useDocColours());
  // The prefix keeps the keys apart from those of the other lists, where the same code may stand
  // too. These colours have no name but their code.
  const ofGraphic = docColours
    .map((raw) => ({ key: `mine-${raw}`, choice: { raw }, colour: raw, name: raw }))
    .filter(matches);
  // With `live` off the list is empty, which hides the whole part, including the picker for other
  // bindings.
  const ofRace = live
    ? liveColours
        .map(({ id, binding }) => ({
          bind: binding(list !== undefined),
          name: t(`control.studio.colour.live.${id}`),
        }))
        .filter(matches)
    : [];
  // Names are translated before filtering, so the search works on the words that are shown.
  const usual = defaultColours
    .map(({ code, nameKey }) => ({
      key: `default-${code}`,
      choice: { raw: code },
      colour: code,
      name: t(nameKey),
    }))
    .filter(matches);
  // Shows the note that nothing was found and turns `picks` off for the search field. A typed code
  // counts as a find, even when no list has it.
  const isNothing = !typed && ofBrand.length + ofGraphic.length + ofRace.length + usual.length === 0;
  // The field for a custom colour shows codes only and stays blank for a token or a binding.
  const raw = value && 'raw' in value ? value.raw : '';
  return (
    <>
      <div ref={group} className="sty-parts" {...useArrowKeys(group, 'grid')}>
        <SearchField
          wide
          picks={!isNothing}
          label={t('control.studio.colour.search')}
          value={search}
          onChange={setSearch}
        />
        {typed && (
          <button type="button" className="ui-row" {...preview.bind({ raw: typed }, typed)}>
            <i className="ui-swatch" style={{ background: typed }} />
            <span className="ui-row-text">{t('control.studio.colour.useHex', { hex: typed })}</span>
          </button>
        )}
        {isNothing && <p role="status">{t('control.studio.colour.none')}</p>}
        {ofBrand.length > 0 && (
          <Part
            title={t('control.studio.colour.brand')}
            end={
              hasStudioPanel('brand') && (
                <Button size="s" kind="quiet" onClick={() => openStudioPanel('brand')}>
                  {t('control.studio.colour.editBrand')}
                </Button>
              )
            }
          >
            <Swatches
              label={t('control.studio.colour.brand')}
              swatches={ofBrand}
              isCurrent={isCurrent}
              preview={preview}
            />
          </Part>
        )}
        {(ofGraphic.length > 0 || query === '') && (
          <Part title={t('control.studio.colour.graphic')}>
            {ofGraphic.length > 0 && (
              <Swatches
                label={t('control.studio.colour.graphic')}
                swatches={ofGraphic}
                isCurrent={isCurrent}
                preview={preview}
              />
            )}
            <ColourField
              className="wide"
              label={t('control.studio.colour.custom')}
              value={raw}
              placeholder={t('control.studio.colour.customExample')}
              transparent
              onCommit={(colour) => colour && onChange(applyColourChoice(value, { raw: colour }))}
              onTry={onTry && ((colour) => onTry(colour ? applyColourChoice(value, { raw: colour }) : null))}
            />
          </Part>
        )}
        {ofRace.length > 0 && (
          <Part title={t('control.studio.colour.live')}>
            <p>{t(`control.studio.colour.${list ? 'liveRow' : 'liveFocused'}`)}</p>
            <div className="sty-live">
              {ofRace.map(({ bind, name }) => (
                <button
                  key={name}
                  type="button"
                  className={`ui-btn s ${isCurrent({ bind }) ? 'on' : ''}`}
                  aria-pressed={isCurrent({ bind })}
                  {...preview.bind({ bind }, name)}
                >
                  <Icon name="database" size={14} />
                  {name}
                </button>
              ))}
            </div>
            {query === '' && (
              <Line label={t('control.studio.colour.otherLive')} size="s">
                <BindingPicker
                  label={t('control.studio.colour.otherLive')}
                  kind="color"
                  binding={value && 'bind' in value ? value.bind : undefined}
                  list={list}
                  onPick={({ binding }) => onChange(applyColourChoice(value, { bind: binding }))}
                />
              </Line>
            )}
          </Part>
        )}
        {usual.length > 0 && (
          <Part title={t('control.studio.colour.defaults')}>
            <Swatches
              label={t('control.studio.colour.defaults')}
              swatches={usual}
              isCurrent={isCurrent}
              preview={preview}
            />
          </Part>
        )}
      </div>
      {value && !hueOnly && <ColourStrength value={value} onChange={onChange} onTry={onTry} />}
      <LinkColoursKey />
      {onTry && <PreviewPill name={tried} />}
    </>
  );
}

/**
 * A titled section with room for a key beside its heading.
 */
function Part({ title, end, children }: { title: string; end?: ReactNode; children: ReactNode }) {
  // An id made for each instance, so that the sections on one page don't take each other's
  // headings as names.
  const id = useId();
  return (
    <section className="sty-part" aria-labelledby={id}>
      <header>
        <h4 id={id}>{title}</h4>
        {end}
      </header>
      {children}
    </section>
  );
}

/**
 * Binds the general preview of choices to colours. Both variants use it, so a choice is tried,
 * applied and marked as current in the same way.
 */
function usePreview({ value, onChange, onTry }: Pick<ColourProps, 'value' | 'onChange' | 'onTry'>) {
  // Compares through `sameColour`, since choices are built anew on each render and would never be
  // the same object.
  const isCurrent = (choice: ColourValue) => sameColour(value, choice);
  const preview = useChoicePreview<ColourValue>({
    // The present value goes in along with the choice, so the result is built on it rather than on
    // the bare choice. Trying works the same way, except that null passes through untouched to end
    // it; without `onTry` there is no trying at all.
    onApply: (choice) => onChange(applyColourChoice(value, choice)),
    onTry: onTry && ((choice) => onTry(choice && applyColourChoice(value, choice))),
    isCurrent,
  });
  return { preview, isCurrent, tried: preview.tried };
}

/**
 * Turns the brand's colours into swatches. The choice holds the token and not the code, which is
 * there for showing and searching.
 */
function useBrandSwatches(colours: readonly BrandColour[]): readonly Swatch<ColourValue>[] {
  const t = useTranslate();
  return colours.map(({ key, colour, isPending }) => {
    // A pending colour gets this name wrapped in a longer text, and the search then looks through
    // that text.
    const name = t(`control.themes.colour.${key}`);
    return {
      key: `brand-${key}`,
      choice: { token: key },
      colour,
      isPending,
      name: isPending ? t('control.studio.frame.brand.pendingColour', { name }) : name,
    };
  });
}

/** A colour's code, with or without its mark. */
function readCode(text: string): string | null {
  // Small letters let the patterns below stay simple and make the result uniform: "12AB34" comes
  // out as "#12ab34".
  const code = text.trim().toLowerCase();
  // Only six digits may lack the mark. Something shorter, such as "fff", stays a search.
  if (/^[\da-f]{6}$/.test(code)) return `#${code}`;
  // The opening is tested first, so a word like "orange" is looked up by name instead of being
  // read as a CSS colour. After that both checks must accept the code: "#12ab3" opens properly but
  // gives null.
  return /^(#|rgba?\(|hsla?\()/.test(code) && isColourValue(code) && parseCssColour(code) ? code : null;
}
