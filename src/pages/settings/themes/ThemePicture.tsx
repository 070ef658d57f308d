/*
 * Draws a small sample of a theme, three fixed rows under a session heading, hidden from screen
 * readers. The outer box is rendered at once and holds the observer's target. The themed part
 * follows once the box comes near the viewport and the theme's sheet has loaded. The family
 * attributes and the inline colour variables then give that part its look.
 */
import { type CSSProperties, useEffect, useRef, useState } from 'react';
import { findTheme, recommendedTheme, themeFamily } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { loadThemeSheet } from '../../core/theme/loadThemeSheet.ts';
import { colourVariables, themeScopeAttribute } from '../../core/theme/themeVariables.ts';
import './themes.css';

/**
 * `number` is also the React key, so it must stay unique. The length of a name goes to the styles
 * as `--len`: 10 for the third row.
 */
const rows = [
  { position: 1, number: 64, name: 'A. Hernández', colour: '#3f8cff' },
  { position: 2, number: 118, name: 'M. Lindqvist', colour: '#ff9f2e', isFollowed: true },
  { position: 3, number: 7, name: 'T. Okonkwo', colour: '#3f8cff' },
];

interface Props {
  /** Of a built-in theme. */
  themeId: string;
  /** What was changed about it. */
  colours?: ThemeState['colors'];
}

/** The head of a timing tower in that theme: there themes differ most. Its look is fetched once it is seen. */
export function ThemePicture({ themeId, colours }: Props) {
  const t = useTranslate();
  // An id that isn't found falls back to the recommended theme, so the sheet, the attributes and
  // the colours below all use one known id.
  const id = findTheme(themeId)?.id ?? recommendedTheme;
  const [isReady, setReady] = useState(false);
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const element = place.current;
    if (!element) return;
    const watch = new IntersectionObserver(
      (seen) => {
        // Nothing is loaded until the box is within 200px of the viewport. Watching ends before
        // the load starts, so scrolling back and forth doesn't start it again.
        if (!seen.some(({ isIntersecting }) => isIntersecting)) return;
        watch.disconnect();
        void loadThemeSheet(id).then(() => setReady(true));
      },
      { rootMargin: '200px' },
    );
    watch.observe(element);
    return () => watch.disconnect();
  }, [id]);
  // A theme that is its own family gets no `data-theme-id`, as React leaves out an undefined
  // attribute. Another member of a family carries both attributes.
  const family = themeFamily(id);
  const look = {
    'data-theme': family,
    'data-theme-id': family === id ? undefined : id,
    [themeScopeAttribute]: '',
  };
  // Variables without a value are dropped, so the inline style holds just the colours that have
  // one.
  const changed = Object.entries(colourVariables(colours, id)).filter(([, value]) => value !== null);
  return (
    <div ref={place} className="thm-picture" aria-hidden="true">
      {isReady && (
        <div className="lay-themed" {...look} style={Object.fromEntries(changed) as CSSProperties}>
          <div className="air-card thm-tower">
            <header className="air-head thm-head">
              <span className="air-say">{t('overlay.session.race')}</span>
              <small className="air-note">Sprint 2</small>
            </header>
            <div className="air-rows">
              {rows.map(({ position, number, name, colour, isFollowed }) => (
                <div
                  key={number}
                  className={`air-row thm-row ${isFollowed ? 'is-followed' : ''}`}
                  style={{ '--cls': colour, '--len': name.length, '--room': 170 } as CSSProperties}
                >
                  <i className="air-rail" />
                  <span className="air-pos">{position}</span>
                  <span className="thm-plate">
                    <span className="air-plate">{number}</span>
                  </span>
                  <span className="air-name">{name}</span>
                </div>
              ))}
            </div>
          </div>
        </div>
      )}
    </div>
  );
}
