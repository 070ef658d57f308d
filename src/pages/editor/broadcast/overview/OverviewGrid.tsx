/*
 * Shows the overlays of a look as tiles with live pictures, below a summary and a set of filters.
 * The rows say what the look does to each overlay, and `useLinkedGraphics` supplies the operator's
 * graphics, looked up by the same key. One `SceneFilter` object holds all filter settings and
 * decides through `filterScenes` which tiles remain. A click on a tile opens that overlay through
 * `showLook`.
 */
import { memo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { overlaySuites } from '#common/domain/overlays/registry.ts';
import { formatAgo } from '../../../core/texts/units.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { useLook } from '../../look/lookEditor.ts';
import { LookPicture } from '../../preview/sheet/LookPicture.tsx';
import { LookStage } from '../../preview/sheet/LookStage.tsx';
import { useLinkedGraphics } from '../../preview/sheet/useLinkedGraphics.ts';
import { showLook } from '../scenes/lookView.ts';
import { StarterCard } from './StarterCard.tsx';
import { filterScenes, isChanged, type SceneFilter, type SceneRow } from './sceneRows.ts';
import { useSceneRows } from './useSceneRows.ts';
import '../broadcastTexts.ts';
import './overview.css';

/**
 * Each name is both a field of `SceneFilter` and the end of a text key, so a new switch needs the
 * field, the text and support in `filterScenes`.
 */
const switches = ['changedOnly', 'needsAttentionOnly', 'editableOnly'] as const;

/** Every graphic of the look in a tile, with what the look does to it. */
export function OverviewGrid() {
  const t = useTranslate();
  // A look that is being tried out takes precedence over the edited one, so the pictures show it
  // before it is adopted.
  const look = useLook((now, { tried }) => tried?.look ?? now);
  const graphics = useLinkedGraphics(look);
  const rows = useSceneRows();
  // An empty object filters nothing. The fields fall back to no query, 'all' and unticked, so
  // setting `{}` is enough to clear every control.
  const [filter, setFilter] = useState<SceneFilter>({});
  // Merges one change into the rest: with `{ suite: 'driver' }` set, ticking a switch gives `{
  // suite: 'driver', changedOnly: true }`. Passing the change straight to `setFilter` would drop
  // the suite.
  const set = (change: SceneFilter) => setFilter({ ...filter, ...change });
  const shown = filterScenes(rows, filter);
  // Counts over `rows`, not `shown`, so the summary stays the same while filters are used. Changed
  // and attention are separate figures: three changed overlays and one whose graphic is gone give
  // 3 and 1, not 4 and 1.
  const count = (is: (row: SceneRow) => boolean) => rows.filter(is).length;
  return (
    <LookStage look={look} className="ov-grid">
      <header className="ov-head" data-tour="te-overview">
        <h2>{t('control.studio.look.allGraphics')}</h2>
        <span>
          {t('control.studio.look.overviewSummary', {
            changed: count(isChanged),
            total: rows.length,
            attention: count(({ status }) => status === 'warning'),
          })}
        </span>
      </header>
      <StarterCard compact={rows.some(({ status }) => status === 'linked')} />
      <div className="ov-filters">
        <SearchField
          label={t('control.te.studio.navSearchPh')}
          value={filter.query ?? ''}
          onChange={(query) => set({ query })}
        />
        <Select
          label={t('control.te.overview.category')}
          value={filter.suite ?? 'all'}
          options={[
            { value: 'all' as const, label: t('control.te.overview.allCategories') },
            ...overlaySuites.map((value) => ({ value, label: t(`control.te.suiteGroup.${value}`) })),
          ]}
          onChange={(suite) => set({ suite })}
        />
        {switches.map((name) => (
          <Check key={name} checked={filter[name] ?? false} onChange={(on) => set({ [name]: on })}>
            {t(`control.te.overview.${name}`)}
          </Check>
        ))}
      </div>
      {shown.length > 0 ? (
        <ul className="ov-tiles">
          {shown.map((row) => (
            <Tile key={row.key} row={row} graphic={graphics[row.key]} />
          ))}
        </ul>
      ) : (
        <Empty
          icon="stack-2"
          fact={t('control.studio.look.overviewNone')}
          action={<Button onClick={() => setFilter({})}>{t('control.te.overview.clearFilters')}</Button>}
        />
      )}
    </LookStage>
  );
}

/**
 * What a tile depends on from outside. Both are passed as they are, without new objects made
 * around them, which lets `memo` compare them.
 */
interface TileProps {
  row: SceneRow;
  /** Of the operator's own, in its place. */
  graphic: GraphicDoc | undefined;
}

/**
 * `memo` spares a tile the redraw while the operator types in the search field, as long as its
 * `row` and `graphic` are still the same objects. An inline object or callback as a further prop
 * would undo that.
 */
const Tile = memo(function Tile({ row: { key, label, status }, graphic }: TileProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Stays empty for an overlay without a graphic of the operator's, or one without a time, and the
  // line about the last edit is then left out.
  const edited = graphic?.updatedAt ? formatAgo(locale, graphic.updatedAt) : '';
  // These two statuses have a hint text. The key is built from the status, so a further one here
  // needs its own text.
  const hasNote = status === 'warning' || status === 'preview-only';
  // Serves both as the visible badge and in the button's label, where it replaces the content of
  // the tile for screen readers.
  const words = t(`control.studio.look.status.${status}`);
  return (
    <li>
      <button type="button" aria-label={`${label}: ${words}`} onClick={() => showLook({ page: key })}>
        <span className="ov-picture">
          <Icon name="photo" size={30} />
          <PictureFrame label={label} zoomed>
            <LookPicture overlayKey={key} graphic={graphic} />
          </PictureFrame>
        </span>
        <span className="ov-tile-head">
          <b className="ui-cut">{label}</b>
          {status === 'untouched' ? (
            <small>{words}</small>
          ) : (
            <Badge tone={status === 'warning' ? 'warn' : 'plain'}>{words}</Badge>
          )}
        </span>
        {hasNote && <small>{t(`control.studio.look.hint.${status}`)}</small>}
        {edited && <small>{t('control.studio.look.edited', { time: edited })}</small>}
      </button>
    </li>
  );
});
