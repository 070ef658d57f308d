/*
 * Draws the side column of the home page: leagues where the hub has that part, the designs
 * published last, and the brand. The published ones are picked from the lists the page has already
 * loaded, while the brand is read from the current theme. The section of published designs goes
 * away when it is empty; the brand can stay even so, if there is a page to edit it.
 */
import { use } from 'react';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useAgo } from '../cards/DesignCard.tsx';
import type { HubDesign } from '../designs/designList.ts';
import type { HubDesigns } from '../designs/useHubDesigns.ts';
import { hubParts } from '../hubParts.ts';
import { KnownPagesContext } from '../KnownPagesContext.ts';
import { openDesign } from '../openDesign.ts';
import { SectionHead } from '../SectionHead.tsx';

const PUBLISHED = 4;
const SWATCHES = 6;

/** What the broadcast has now. Nothing stands here that would be empty. */
export function HomeSide({ loaded: { designs } }: { loaded: HubDesigns }) {
  const t = useTranslate();
  const Leagues = hubParts.leagues && lazyPage(hubParts.leagues);
  // The filter drops designs that were never published and also those with an empty publishedAt,
  // whose time is unknown. Dates in ISO form sort rightly as text: 2026-03-09 comes before
  // 2026-03-08 here.
  const published = designs
    .filter(({ publishedAt }) => publishedAt)
    .toSorted((a, b) => (b.publishedAt ?? '').localeCompare(a.publishedAt ?? ''))
    .slice(0, PUBLISHED);
  return (
    <aside className="hub-side" aria-label={t('control.studio.home.side.aria')}>
      {Leagues && <Leagues />}
      {published.length > 0 && (
        <section>
          <SectionHead title={t('control.studio.home.published')} />
          {published.map((design) => (
            <PublishedRow key={design.key} design={design} />
          ))}
        </section>
      )}
      <Brand />
    </aside>
  );
}

/**
 * A component of its own because useAgo is called as a hook: inside the map of HomeSide the number
 * of hook calls would change with the list.
 */
function PublishedRow({ design }: { design: HubDesign }) {
  return (
    <button type="button" className="ui-row" onClick={() => void openDesign(design)}>
      <Icon name={design.kind === 'broadcast' ? 'device-desktop' : 'design-graphic'} />
      <span className="ui-row-text">{design.name}</span>
      <time dateTime={design.publishedAt}>{useAgo(design.publishedAt)}</time>
    </button>
  );
}

function Brand() {
  const t = useTranslate();
  const { brand, colors } = useTheme().theme;
  // A token without a colour adds nothing, since flatMap flattens the empty array away. The cut
  // comes after that, so gaps don't use up any of the six places.
  const set = themeColourTokens.flatMap(({ key }) => colors[key] ?? []).slice(0, SWATCHES);
  // A name made of spaces becomes empty here, and so counts as no name both for isEmpty and for
  // the text shown instead.
  const name = brand.leagueName?.trim();
  const known = use(KnownPagesContext);
  const isEmpty = !name && !brand.leagueLogo && set.length === 0;
  // Without a name, logo and colours the section still stands where the brand page is known, since
  // its link leads there.
  if (isEmpty && !known.includes('brand')) return null;
  return (
    <section>
      <SectionHead
        title={t('control.studio.home.brand')}
        link={t('control.studio.home.brand.edit')}
        page="brand"
      />
      <div className="hub-brand">
        {brand.leagueLogo ? <img src={brand.leagueLogo} alt="" /> : <Icon name="palette" size={24} />}
        <b className="ui-cut">{name || t('control.studio.home.brand.noName')}</b>
      </div>
      {set.length > 0 && (
        <div className="hub-swatches">
          {set.map((colour, index) => (
            <i key={index} style={{ background: colour }} />
          ))}
        </div>
      )}
    </section>
  );
}
