/*
 * Draws the side navigation of a look: a search field, the overlays in foldable groups, and ways
 * to start a new look or graphic. The chosen overlay is kept in the shared `lookView` store, which
 * `showLook` changes and both `LookNav` and `OwnGraphics` read. Query and folded groups are local
 * and are lost when the component unmounts. The rows pass through `filterScenes` and then
 * `groupScenes`, so the number beside a group counts its matches, not all its overlays.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import type { DesignTypeId } from '../../state/designTypes.ts';
import { goTo } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';
import { lookView, showLook } from '../scenes/lookView.ts';
import { startDialog } from '../start/startDialog.ts';
import { FirstSteps } from './FirstSteps.tsx';
import { StudioTips } from './StudioTips.tsx';
import { filterScenes, groupScenes, type SceneStatus } from './sceneRows.ts';
import { useSceneRows } from './useSceneRows.ts';
import '../broadcastTexts.ts';
import './overview.css';

/** Leads to each graphic of the look, and to new ones. */
export function LookNav() {
  const t = useTranslate();
  // Null stands for the page with all graphics, which is why the button for it is lit then and no
  // row is marked as current.
  const page = useStore(lookView, (view) => view.page);
  const [query, setQuery] = useState('');
  // Names the folded groups rather than the open ones, so every group starts open, even one that
  // first turns up later.
  const [closed, setClosed] = useState<readonly string[]>([]);
  // A query of blanks alone is no search and leaves the groups foldable.
  const isSearching = query.trim() !== '';
  // Only the query is passed on, so overlays of every status are listed.
  const groups = groupScenes(filterScenes(useSceneRows(), { query }));
  // With 'driver' in `closed`, a toggle of 'driver' takes it out and opens the group; the next one
  // appends it again. A new array is made each time, as React would ignore a changed one that is
  // still the same object.
  const toggle = (suite: string) =>
    setClosed(closed.includes(suite) ? closed.filter((one) => one !== suite) : [...closed, suite]);
  return (
    <nav className="ov-nav" aria-label={t('control.studio.look.navAria')}>
      <Button icon="plus" onClick={() => startDialog.set(true)}>
        {t('control.te.start.navItem')}
      </Button>
      <Button kind="quiet" icon="layout-grid" on={page === null} onClick={() => showLook({ page: null })}>
        {t('control.studio.look.allGraphics')}
      </Button>
      <SearchField wide label={t('control.te.studio.navSearchPh')} value={query} onChange={setQuery} picks />
      <div data-tour="te-scenes">
        {groups.map(({ suite, rows }) => {
          // A search opens all groups, so that no match stays hidden in a folded one. `closed` is
          // left alone and the buttons are disabled meanwhile, so the folds return as they were
          // once the query is cleared.
          const isOpen = isSearching || !closed.includes(suite);
          return (
            <section key={suite}>
              <button
                type="button"
                className="ov-group"
                aria-expanded={isOpen}
                disabled={isSearching}
                onClick={() => toggle(suite)}
              >
                <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} />
                <span>{t(`control.te.suiteGroup.${suite}`)}</span>
                <small>{rows.length}</small>
              </button>
              {isOpen &&
                rows.map(({ key, label, status }) => (
                  <button
                    key={key}
                    type="button"
                    className="ov-scene"
                    data-choice=""
                    aria-current={key === page ? 'page' : undefined}
                    onClick={() => showLook({ page: key })}
                  >
                    <span className="ui-cut">{label}</span>
                    <Marker status={status} />
                  </button>
                ))}
            </section>
          );
        })}
        {groups.length === 0 && <p className="ui-section-hint">{t('control.te.studio.navSearchNone')}</p>}
      </div>
      <OwnGraphics />
      <FirstSteps />
      <StudioTips />
    </nav>
  );
}

/**
 * 'untouched' has no icon on purpose of the optional keys: a status left out here gets no marker.
 * 'customised' and 'linked' share a point and differ by class name and words.
 */
const markers: { readonly [S in SceneStatus]?: IconName } = {
  customised: 'point',
  linked: 'point',
  warning: 'alert-triangle',
  'preview-only': 'eye',
};

function Marker({ status }: { status: SceneStatus }) {
  const t = useTranslate();
  // Undefined for a status without an entry, and then nothing is drawn, not even the unseen words.
  const icon = markers[status];
  if (!icon) return null;
  const words = t(`control.studio.look.status.${status}`);
  return (
    <span className={`ov-marker ${status}`} title={words}>
      <Icon name={icon} size={14} />
      <span className="ui-unseen">{words}</span>
    </span>
  );
}

/**
 * Starts graphics that are not tied to an overlay of the look. `begin` hands the graphic editor a
 * design type, or null for none.
 */
function OwnGraphics() {
  const t = useTranslate();
  const page = useStore(lookView, (view) => view.page);
  const begin = (design: DesignTypeId | null) => {
    // Tells the editor where to return to. Spreading null adds nothing, so from the page with all
    // graphics `overlayKey` is absent rather than null.
    const back = { kind: 'broadcast', ...(page && { overlayKey: page }) } as const;
    void goTo({ editor: { kind: 'graphic', design, back } });
  };
  return (
    <section>
      <h3>{t('control.studio.look.yourGraphics')}</h3>
      <Button kind="quiet" icon="plus" onClick={() => begin(null)}>
        {t('control.studio.look.newGraphic')}
      </Button>
      <Button kind="quiet" icon="design-tower" onClick={() => begin('leaderboard')}>
        {t('control.te.guided.createLeaderboard')}
      </Button>
      <Button kind="quiet" icon="design-lower-third" onClick={() => begin('lowerThird')}>
        {t('control.te.guided.createLowerThird')}
      </Button>
    </section>
  );
}
