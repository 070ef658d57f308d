/*
 * Lets the operator give a round a track from the catalogue, or take it away. The picker shows the
 * present choice and holds the open state; `TrackSearch` exists only while it is open, so each
 * opening starts with an empty query. A pick runs from the search through `onPick` to the caller's
 * `onChange`, then closes the search and returns focus to the button. The picker doesn't store the
 * track itself: the new label appears when `value` comes back changed.
 */
import { type FocusEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { type CatalogueTrack, searchTrackCatalogue } from './trackCatalogue.ts';
import './scheduleTexts.ts';
import './schedule.css';

interface Props {
  value: number | undefined;
  catalog: readonly CatalogueTrack[];
  /** The round's number, for whoever can't see where the control stands. */
  round: number;
  /**
   * Gets undefined when the track is cleared.
   */
  onChange: (trackId: number | undefined) => void;
  disabled?: boolean;
}

/** The track of a round: its outline stands on the graphic. */
export function ScheduleTrackPicker({ value, catalog, round, onChange, disabled = false }: Props) {
  const t = useTranslate();
  // The pressed button while the search is open, otherwise null. One state thus tells both whether
  // the search is shown and which element it hangs on.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const name = t('control.leagueSchedule.track.forRound', { n: round });
  // A track that the catalogue doesn't have still gets a label with its number, so a choice stays
  // visible while the catalogue is empty. Null means that no track is set.
  const label = value
    ? (catalog.find(({ trackId }) => trackId === value)?.label ??
      t('control.leagueSchedule.track.unknown', { id: value }))
    : null;
  // Stands after the hooks, which must run in the same order whether the picker is disabled or
  // not. Without a track there is nothing to read, so nothing is rendered.
  if (disabled) {
    return label === null ? null : (
      <span className="ui-soft ui-cut" title={name}>
        {label}
      </span>
    );
  }
  return (
    <span className="lsp-track">
      <Button
        kind="quiet"
        size="s"
        icon="route"
        title={name}
        aria-label={label === null ? name : `${name}: ${label}`}
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <span className="ui-cut">{label ?? t('control.leagueSchedule.track.pick')}</span>
      </Button>
      {label !== null && (
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.leagueSchedule.track.clear')}
          onClick={() => onChange(undefined)}
        />
      )}
      {anchor && (
        <TrackSearch
          anchor={anchor}
          value={value}
          catalog={catalog}
          onPick={onChange}
          onClose={() => setAnchor(null)}
        />
      )}
    </span>
  );
}

interface SearchProps extends Pick<Props, 'value' | 'catalog'> {
  anchor: HTMLElement;
  onPick: (trackId: number) => void;
  onClose: () => void;
}

/**
 * Focus stays in the text field while the arrows move through the matches; `aria-activedescendant`
 * tells assistive technology which option is meant.
 */
function TrackSearch({ anchor, value, catalog, onPick, onClose }: SearchProps) {
  const t = useTranslate();
  // Ties the field to its list and options; several pickers stand on one page, so fixed ids would
  // clash.
  const id = useId();
  const field = useRef<HTMLInputElement>(null);
  const [query, setQuery] = useState('');
  // Position in `matches`, moved by arrow keys and by the pointer alike. It is the highlight only;
  // the track already chosen is marked separately through `value`.
  const [active, setActive] = useState(0);
  const matches = searchTrackCatalogue(catalog, query);
  // Only now it stands on the page.
  useLayoutEffect(() => field.current?.focus(), []);
  // For endings by key or pick, which give focus back to the button. When focus has already gone
  // elsewhere, `onClose` is called alone so that it isn't pulled back.
  const leave = () => {
    onClose();
    anchor.focus();
  };
  // Enter with no match arrives here as undefined: nothing is picked and the search stays open.
  const pick = (track: CatalogueTrack | undefined) => {
    if (!track) return;
    onPick(track.trackId);
    leave();
  };
  // Read only when there are no matches. An empty catalogue comes first, since typing can't help
  // there; then a query without a hit is told apart from a blank one.
  const nothing = catalog.length === 0 ? 'unavailable' : query.trim() ? 'none' : 'type';
  return (
    <Float
      anchor={anchor}
      className="lsp-search"
      onClose={onClose}
      onBlur={({ currentTarget, relatedTarget }: FocusEvent) => {
        // React's blur event bubbles, so moves between the field and the options arrive here too
        // and must not close the search. Without a `relatedTarget`, as when the window loses
        // focus, it stays open.
        if (relatedTarget && !currentTarget.contains(relatedTarget)) onClose();
      }}
    >
      <TextField
        ref={field}
        wide
        icon="search"
        role="combobox"
        aria-expanded
        aria-controls={id}
        aria-activedescendant={matches[active] && `${id}-${active}`}
        label={t('control.leagueSchedule.track.search')}
        placeholder={t('control.leagueSchedule.track.search')}
        value={query}
        onChange={(text) => {
          setQuery(text);
          // A new query gives a new list. With the fifth match highlighted and only two left, the
          // old position would point at nothing and Enter would do nothing.
          setActive(0);
        }}
        onKeyDown={(event) => {
          // Undefined for keys other than the two arrows, which sends them on to the checks below.
          const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
          // Stops at both ends without wrapping: with three matches, down from 2 stays at 2. The
          // inner maximum keeps the upper bound at 0 for an empty list, where it would be -1.
          if (step) setActive(clamp(active + step, 0, Math.max(0, matches.length - 1)));
          else if (event.key === 'Enter') pick(matches[active]);
          else if (event.key === 'Escape') leave();
          else return;
          // Reached only by the four handled keys; the rest returned above and keep typing. It
          // stops the arrows from moving the caret and keeps Escape from handlers further up.
          event.preventDefault();
          event.stopPropagation();
        }}
      />
      <div id={id} role="listbox" aria-label={t('control.leagueSchedule.track.search')}>
        {matches.map((track, index) => (
          <button
            key={track.trackId}
            id={`${id}-${index}`}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={track.trackId === value}
            className={`ui-row ${index === active ? 'now' : ''} ${track.trackId === value ? 'sel' : ''}`}
            onPointerEnter={() => setActive(index)}
            onClick={() => pick(track)}
          >
            <span className="ui-row-text">{track.label}</span>
            <span className="ui-faint">#{track.trackId}</span>
          </button>
        ))}
      </div>
      {matches.length === 0 && (
        <p className="ui-menu-head" role="status">
          {t(`control.leagueSchedule.track.${nothing}`)}
        </p>
      )}
    </Float>
  );
}
