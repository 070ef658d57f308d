/*
 * Shows a field and a list of hits in a portal over the page. The entries come from several
 * sources, some of them late, and are ranked again whenever the query or a source changes. The
 * keyboard stays in the field: the arrows only move an index into the hits, and Enter opens the
 * hit at that index. What was last on offer is remembered in a ref, so that late entries can't
 * push the selected row away.
 */
import { useEffect, useId, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { clamp } from '#common/lib/clamp.ts';
import { useAccountSession } from '../core/account/useAccountSession.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Icon } from '../core/ui/Icon.tsx';
import type { IconName } from '../core/ui/icons.ts';
import { SearchField } from '../core/ui/SearchField.tsx';
import { useModal } from '../core/ui/useModal.ts';
import { focusOverlayOnOpen, openControlPage } from '../core/windows/controlNavigation.ts';
import { useNewStudioFlag } from '../core/windows/newStudio.ts';
import { openCommentator } from '../core/windows/openCommentator.ts';
import { useFormLabels } from '../forms/formLabels.ts';
import { useSearchHighlight } from '../logic/searchHighlight.ts';
import { requestSceneQuery } from '../settings/scenes/sceneQuery.ts';
import { globalSearchIndex, keyOfHit, type SearchHit, searchEverything } from './globalSearchIndex.ts';
import { useHelpEntries } from './useHelpEntries.ts';
import { useOwnGraphics } from './useOwnGraphics.ts';
import { useThemeEntries } from './useThemeEntries.ts';

/**
 * Typed by the kinds of a hit, so a new kind without an icon doesn't compile.
 */
const icons: Readonly<Record<SearchHit['kind'], IconName>> = {
  nav: 'layout-sidebar',
  view: 'layout-dashboard',
  window: 'external-link',
  setting: 'adjustments',
  help: 'book',
  design: 'brush',
};

/** Finds any place of the control window by its words, and goes there. */
export function SearchDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const id = useId();
  const [newStudio] = useNewStudioFlag();
  const [query, setQuery] = useState('');
  const [selected, select] = useState(0);
  // Turns true when a hit has opened a page in this window. It is a ref because useModal is given
  // it once and must see the later value.
  const hasLeft = useRef(false);
  const list = useRef<HTMLDivElement>(null);
  const dialog = useModal<HTMLDivElement>(true, onClose, hasLeft, true);
  // Fetched before the first word is written: what comes later can't stand first any more.
  const formLabels = useFormLabels(true);
  const help = useHelpEntries();
  const graphics = useOwnGraphics();
  const themes = useThemeEntries();
  // Counts as true until the session says outright that accounts are unavailable, so the profile
  // isn't missing while that is unknown.
  const hasAccounts = useAccountSession()?.unavailable !== true;
  const entries = useMemo(() => {
    const places = globalSearchIndex(t, newStudio, formLabels);
    // Without accounts nobody has a profile: the page is empty.
    const filled = places.filter(({ hit }) => hasAccounts || hit.id !== 'driver-profile');
    return [...filled, ...graphics, ...themes, ...help];
  }, [t, newStudio, formLabels, graphics, themes, help, hasAccounts]);
  // The query, the index and the hit as last drawn. A ref, since writing it mustn't draw the
  // dialog again.
  const offered = useRef<{ readonly query: string; readonly at: number; readonly hit?: SearchHit }>(null);
  const hits = useMemo(() => {
    const found = searchEverything(entries, query);
    // Only the same query holds its selected row in place; a new query takes the ranking as it
    // comes.
    const { hit, at = 0 } = offered.current?.query === query ? offered.current : {};
    return hit ? withHitAt(found, hit, at) : found;
  }, [entries, query]);
  // Runs after drawing, so the memo above still reads the former offer while it works out the new
  // hits.
  useEffect(() => {
    offered.current = { query, at: selected, hit: hits[selected] };
  }, [query, selected, hits]);
  useSearchHighlight('qor-gs', list, query, '.gs-label', hits);
  useEffect(() => {
    // The index fits because the list has nothing but rows as children; the tip for no hits stands
    // outside it.
    list.current?.children[selected]?.scrollIntoView({ block: 'nearest' });
  }, [selected]);

  const open = (hit: SearchHit | undefined) => {
    if (!hit) return;
    // Closing only asks for a new render. The ref on the next line is therefore set before the
    // dialog is taken away.
    onClose();
    hasLeft.current = openHit(hit, query.trim());
    // Back on the key where it was, the next Enter would change the picture. A row that is found takes it from here.
    if (hasLeft.current) requestAnimationFrame(() => document.querySelector('main')?.focus());
  };
  // Only a press on the scrim itself closes; one that bubbles up from inside the dialog has
  // another target.
  return createPortal(
    <div
      className="ui-layer ui-scrim gs-scrim"
      onPointerDown={(event) => event.target === event.currentTarget && onClose()}
    >
      <div
        ref={dialog}
        role="dialog"
        aria-modal="true"
        aria-label={t('control.gsearch.open')}
        tabIndex={-1}
        className="gs"
        onKeyDownCapture={(event) => {
          // The field would only be emptied.
          if (event.key !== 'Escape') return;
          // Caught on the way down, before the field gets to see the key.
          event.stopPropagation();
          onClose();
        }}
        onKeyDown={(event) => {
          const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
          // Stops at both ends and doesn't wrap. Without hits the upper bound would be -1, so it
          // is held at 0, and Enter then finds no hit to open.
          if (step) select(clamp(selected + step, 0, Math.max(0, hits.length - 1)));
          else if (event.key === 'Enter') open(hits[selected]);
          else return;
          // Reached for the arrows and Enter alone: the caret stays where it is, while other keys
          // work as usual in the field.
          event.preventDefault();
        }}
      >
        <SearchField
          label={t('control.gsearch.open')}
          value={query}
          wide
          className="gs-field"
          onChange={(text) => {
            setQuery(text);
            // The old index belongs to the old hits; a new text starts at the best one.
            select(0);
          }}
        />
        <div ref={list} id={id} role="listbox" aria-label={t('control.gsearch.open')} className="gs-hits">
          {hits.map((hit, index) => (
            <button
              key={keyOfHit(hit)}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={index === selected}
              className={`ui-row gs-hit ${index === selected ? 'sel' : ''}`}
              onClick={() => open(hit)}
            >
              <Icon name={icons[hit.kind]} />
              <span className="gs-label ui-cut">{hit.label}</span>
              <span className="gs-where ui-cut">{hit.where}</span>
            </button>
          ))}
        </div>
        {hits.length === 0 && (
          <p className="gs-tip" role="status">
            {t(query.trim() === '' ? 'control.gsearch.tip' : 'control.scfg.search.none')}
          </p>
        )}
      </div>
    </div>,
    document.body,
  );
}

/** What is found later stands around the row that Enter opens: nothing takes its place under somebody's fingers. */
function withHitAt(hits: readonly SearchHit[], hit: SearchHit, at: number): readonly SearchHit[] {
  // The hit is taken out and put back at its old index. With A selected at 0 and a late B ranked
  // first, [B, A] becomes [A, B]. A hit that the new ranking lacks is put in all the same.
  const key = keyOfHit(hit);
  return hits.filter((other) => keyOfHit(other) !== key).toSpliced(at, 0, hit);
}

/** False when this page stays where it is. */
function openHit({ kind, id, focusLabel, sceneQuery, overlay }: SearchHit, query: string): boolean {
  // Both are left ready before the page is opened, which can then pick them up as it appears.
  if (sceneQuery) requestSceneQuery(sceneQuery);
  if (overlay) focusOverlayOnOpen(overlay);
  if (kind === 'window') {
    openCommentator();
    return false;
  }
  if (kind === 'design') return openControlPage('theme-editor', id);
  if (kind === 'setting') return openControlPage('settings', id, focusLabel);
  // The help also gets the query, to open at those words; sections and views go by their id alone.
  return kind === 'help' ? openControlPage('help', id, query) : openControlPage(id);
}
