/*
 * Plays one full-screen sting from start to end. When it mounts, the preset, the theme and the
 * last known race data are gathered into one context; the painter of the style is fetched and
 * builds its layers into the root element, outside React's rendering. A timer set at the same time
 * calls `onDone`, and the cleanup stops whatever is running. Race data is read once at the start,
 * so later messages do not alter a sting on screen.
 */
import './takeoverSting.css';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { FLAG_MOMENTS, isTakeoverStyle, TAKEOVER_STYLES, type TakeoverStyle } from '#common/domain/stings.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lastTopicPayload } from '../../../../core/live/topicHooks.ts';
import { brandMarkSource } from '../../../../core/logos/brandMark.ts';
import { motionReduced } from '../../../../core/page/pageKind.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { colourToHex, parseCssColour } from '../../../../core/theme/colour.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { PARTNER_HOLD_MS, takeoverExtraMs } from '../../../../logic/stings/takeoverExtraMs.ts';
import { takeoverPhases } from '../../../../logic/stings/takeoverPhases.ts';
import { takeoverSponsorsOf } from '../../../../logic/stings/takeoverSponsors.ts';
import { useTrackEntry } from '../../../../logic/trackMap/trackData.ts';
import { eventLine } from '../../../timing/takeovers/eventLine.ts';
import type { StingStyleContext, TakeoverStingProps } from '../contracts.ts';
import { momentLabelKeys } from '../momentLabelKeys.ts';
import { stingPainters } from '../stingPainters.ts';
import { incidentCaption } from './incidentCaption.ts';
import { playTakeover } from './playTakeover.ts';
import { playStingSound } from './stingSound.ts';
import texts from './texts.en.json' with { type: 'json' };
import { carsOfThen, subjectOf, surnameOf, takeoverWordRows } from './wordRows.ts';

addTexts(texts);

const BOOKEND_EXIT_MS = 220;
/**
 * These styles draw the label in their own way, so the context gives them no logo to set beside
 * it.
 */
const ownLabelStyles: ReadonlySet<TakeoverStyle> = new Set([
  'timecode',
  'kinetic',
  'holo',
  'ledwall',
  'lettermask',
]);

/** One sting over the whole picture. What changes while it plays changes the next one. */
export function TakeoverSting(props: TakeoverStingProps) {
  const { preset, dir, still = false } = props;
  const root = useRef<HTMLDivElement>(null);
  const t = useTranslate();
  const store = useSceneStore();
  const { theme } = useTheme();
  // Uses the last session message without subscribing. If the track is not known when the sting
  // begins, the context has neither outline nor name.
  const track = useTrackEntry(lastTopicPayload('session')?.trackId);

  // Reads the props of the moment at which it is called, and keeps that `onDone` to the end.
  const begin = useEffectEvent((style: TakeoverStyle, element: HTMLElement) => {
    // Taken before the painter is fetched, so that the loading time can be counted as part of the
    // sting.
    const startedAt = performance.now();
    const { partners, muted = false, onDone } = props;
    const sponsors = takeoverSponsorsOf(preset, partners);
    const extraMs = takeoverExtraMs(preset, partners);
    const bookend = sponsors.find(({ slot }) => slot === 'bookend');
    // A bookend adds its hold and its exit after the sting proper: a hold of 1000 ms makes 1220,
    // and without a bookend nothing is added.
    const bookendMs = bookend ? (bookend.holdMs ?? PARTNER_HOLD_MS) + BOOKEND_EXIT_MS : 0;
    const times = TAKEOVER_STYLES[style];
    const hasOwnLabel = ownLabelStyles.has(style);
    const inline = sponsors.find(({ slot }) => slot === 'inline');
    const context = {
      ...wordsOf(props, theme.brand.leagueName?.trim() ?? '', t),
      root: element,
      dir,
      atFlag: props.moment !== undefined,
      t: takeoverPhases(times, extraMs),
      accent: sixDigits(preset.accent ?? accentOf(props, element)),
      ink: sixDigits(preset.ink ?? '#ffffff'),
      tr: t,
      imperial: store.read().units === 'imperial',
      inlineLogo: inline && !hasOwnLabel ? resolveMediaPath(inline.logo) : null,
      hasPlate: sponsors.some(({ slot }) => slot === 'plate'),
      ...logoOf(preset, theme.brand.leagueLogo),
      ...(track && { venuePath: track.path, venueLabel: track.label }),
    };
    // Stays null until the painter has arrived, so a cleanup before that has no layers to end.
    let end: (() => void) | null = null;
    let isOver = false;
    // The sting may be over before its painter arrives; it must then not start in a root that is
    // no longer in use. A failed load ends the sting at once instead of leaving an empty layer up
    // until the timer, unless the cleanup has already run.
    stingPainters[style]().then(
      (paint) => {
        const reduced = motionReduced();
        if (!isOver) end = playTakeover({ paint, context, sponsors, hasOwnLabel, reduced, still, startedAt });
      },
      () => isOver || onDone(),
    );
    const silence = !still && !muted && preset.sound ? playStingSound(preset.sound) : null;
    // Counts from the beginning and not from the arrival of the painter, so slow loading does not
    // push the end back. With 1200 ms for the style, 500 extra and 1220 for a bookend, `onDone`
    // comes after 2920. A still picture has no timer.
    const timer = still ? undefined : setTimeout(onDone, times.durationMs + extraMs + bookendMs);
    return () => {
      // Set first, so that a painter still on its way finds the sting over. Clearing the timer
      // keeps `onDone` from being called for a sting that is gone.
      isOver = true;
      clearTimeout(timer);
      silence?.();
      end?.();
    };
  });

  const { id, style } = preset;
  // Runs again for another preset or style, not for other edits, which would start the sting over
  // in the middle. A style without a painter goes straight to `onDone`.
  useEffect(() => {
    if (root.current && isTakeoverStyle(style)) return begin(style, root.current);
    props.onDone();
  }, [id, style]);
  return <div ref={root} className="tk-root" data-tk-style={style} data-tk-dir={dir} aria-hidden="true" />;
}

type Words = Pick<
  StingStyleContext,
  'label' | 'fallbackLabel' | 'hideLabel' | 'brandText' | 'wallRows' | 'eventText' | 'subject'
>;

function wordsOf(props: TakeoverStingProps, leagueName: string, t: Translate): Words {
  const { preset, dir, moment } = props;
  const session = lastTopicPayload('session');
  // The driver changes go in as well, because the sting may be about a moment before the last
  // change of driver.
  const cars = carsOfThen(lastTopicPayload('standings')?.cars ?? [], session?.driverChanges ?? [], props);
  // A flag is named by its moment; around replays the direction names it, "replay" or "live".
  const fallbackLabel = t(momentLabelKeys[moment ?? dir]);
  const hideLabel = preset.hideLabel ?? false;
  const brandText = leagueName || 'QOR BROADCAST';
  const subject = subjectOf(cars, props);
  const lapWord = (n: number) => t('overlay.leaderboard.lap', { n });
  // A hidden label is empty, but `fallbackLabel` is still filled. An empty label in the preset
  // counts as none and gives way to the moment's word.
  return {
    label: hideLabel ? '' : preset.label || fallbackLabel,
    fallbackLabel,
    hideLabel,
    brandText,
    wallRows: takeoverWordRows(preset.wallSource, preset.wallText ?? '', { cars, session }, subject, lapWord),
    eventText: stingCaption(props, brandText, t),
    subject: subject ? { carNumber: subject.carNumber, surname: surnameOf(subject.driverName, cars) } : null,
  };
}

function stingCaption(
  { preset, incident, subjectCarNumber }: TakeoverStingProps,
  brandText: string,
  t: Translate,
): string {
  // "none" and "custom" are final, even when the custom text is empty. An incident that yields no
  // caption falls through to the event line, as do the remaining settings.
  if (preset.caption === 'none') return '';
  if (preset.caption === 'custom') return preset.captionText?.trim().toUpperCase() ?? '';
  const about = preset.caption === 'incident' ? incidentCaption(incident, subjectCarNumber, t) : '';
  const { eventLabel, eventFromSession = false } = preset;
  return (
    about || eventLine(eventLabel, eventFromSession, lastTopicPayload('session'), brandText.toUpperCase())
  );
}

/** Absent: the style's own. */
function logoOf(
  { logo }: TakeoverPreset,
  leagueLogo: string | null | undefined,
): { logoSrc?: string | null } {
  // Three answers that must stay apart: no key leaves the choice to the style, null means no logo,
  // and a string is the picture to use.
  if (!logo || logo === 'auto') return {};
  if (logo === 'none') return { logoSrc: null };
  return { logoSrc: brandMarkSource(logo === 'league' ? leagueLogo : null, false).src };
}

/** Styles append their own transparency to it. */
function sixDigits(colour: string): string {
  // For instance "#fc0" becomes "#ffcc00", to which two more digits can be added.
  const parsed = parseCssColour(colour);
  return parsed ? colourToHex(parsed.rgb) : colour;
}

function accentOf({ moment, stateAccent }: TakeoverStingProps, element: HTMLElement): string {
  // At a flag the operator's colour goes first, then the one that belongs to the moment. Around
  // replays the stylesheet decides, so the element must already be in the document for its
  // computed value to be read.
  if (moment) return stateAccent ?? FLAG_MOMENTS[moment];
  return getComputedStyle(element).getPropertyValue('--tk-accent').trim();
}
