/*
 * Builds a toolbar of cue keys from the overlay catalogue, the operator's pins and the live state.
 * The entries fix which keys there are and in what order; quickCueOverlayItem then gives each its
 * lamp and actions, and the strip adds flashing and the lost connection on top. Items are drawn in
 * three runs: the usual ones, those of the finish, and the rest. One piece of state holds the key
 * being explained, and with it the popover; a key's own controls can clear it.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isZebLook } from '#common/domain/scene/zebSafetyCar.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { preRaceSession } from '#common/race/sceneMoment.ts';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useOverlayCatalogue } from '../../../overlays/useOverlayCatalogue.ts';
import { dismissReason } from '../../availability/availabilityMarks.ts';
import { SceneFireButton } from '../../availability/fire/SceneFireButton.tsx';
import { UnhideButton } from '../../availability/UnhideButton.tsx';
import { PinnedSequences } from '../../sequences/PinnedSequences.tsx';
import { CueBlockPopover } from './CueBlockPopover.tsx';
import { cueControlOf } from './cueControls.ts';
import { QuickCueButton } from './QuickCueButton.tsx';
import { type CueTools, type QuickCueItem, quickCueOverlayItem } from './quickCueOverlayItem.ts';
import { TowerClassQuickCue } from './TowerClassQuickCue.tsx';
import { useCueFacts } from './useCueFacts.ts';
import { ZebCueGroup } from './ZebCueGroup.tsx';
import '../shellTexts.ts';
import './quickCues.css';

/** What a broadcast reaches for first, in a fixed order. */
const usualCues: readonly OverlayKey[] = [
  'leaderboard',
  'status',
  'driver-card',
  'sponsors',
  'battle',
  'flag-banner',
  'pit-popup',
  'ticker',
  'weather-banner',
  'movers',
  'race-info',
  'grid',
  'results',
  'podium',
];
/** Have keys of their own. */
const elsewhere: ReadonlySet<string> = new Set<OverlayKey>(['zeb-safety-car']);
/** The board to reach for while the field lines up behind the pace car. */
const callsUnderCaution: ReadonlySet<string> = new Set<OverlayKey>(['restart-grid', 'free-pass']);

/** Puts graphics on air and takes them off with one press. Nothing in it moves by itself. */
export function QuickCueStrip() {
  const t = useTranslate();
  const entries = useCueEntries();
  // Stays the same array while the entries do, so useCueFacts isn't handed a new list at each
  // render.
  const keys = useMemo(() => entries.map(({ key }) => key), [entries]);
  const facts = useCueFacts(keys);
  const { actions } = useSceneControls();
  const { lost } = useSocketState();
  const flag = useTopic('liveData', (live) => live.flag);
  // Turns undefined into null, so that the single comparison with null below covers both.
  const preRace = useTopic('session', preRaceSession) ?? null;
  const { themeId } = useTheme().theme;
  const isZeb = useSceneValue((config) => isZebLook(themeId, config.overlayThemes));
  // Holds the key and its element but not the block. The block is looked up anew at each render,
  // so the popover goes by itself once nothing blocks the overlay.
  const [explained, setExplained] = useState<{ key: string; anchor: HTMLElement } | null>(null);
  const strip = useRef<HTMLDivElement>(null);

  const tools: CueTools = {
    t,
    facts,
    actions,
    // A call without a key or without an anchor closes the popover.
    explain: (key, anchor) => setExplained(key && anchor ? { key, anchor } : null),
  };
  // The order of the spreads matters: a lost connection comes last and disables the key whatever
  // the item said. While connected, spreading false adds nothing. Keys flash only while their lamp
  // is off, and race-info only for a pre-race session other than the one in autoFiredFor: once
  // that holds the current session, the flashing stops.
  const items = entries.map(({ key, label }): QuickCueItem => {
    const item = quickCueOverlayItem(key, label, tools);
    const isOff = item.lamp === 'off';
    return {
      ...item,
      compact: graphicIdOfKey(key) !== null,
      flashUnderCaution: isOff && callsUnderCaution.has(key),
      flashReady:
        isOff && key === 'race-info' && preRace !== null && preRace !== facts.config.raceInfo.autoFiredFor,
      ...(lost && { isDisabled: true, disabledReason: t('control.qcs.noLink') }),
    };
  });
  const why = explained && facts.blockOf(explained.key);
  const draw = (item: QuickCueItem) =>
    isSceneCue(item.overlayKey) ? (
      <SceneFireButton key={item.id} cue={item.overlayKey} variant="qcs" />
    ) : (
      <QuickCueButton
        key={item.id}
        item={item}
        isCaution={flag === 'caution'}
        trailing={trailingControls(item, t, () => setExplained(null))}
      />
    );
  // Taken out first, as results and podium are usual cues too and would otherwise be drawn twice.
  const finish = items.filter(isOfFinish);
  const others = items.filter((item) => !isOfFinish(item));
  // Relies on useCueEntries putting the usual cues first. Only then does the slice below give
  // exactly the rest: of leaderboard, battle and one pinned overlay, two are usual and slice(2)
  // leaves the pinned one.
  const usual = others.filter(({ overlayKey }) => usualCues.some((key) => key === overlayKey));
  return (
    <div
      ref={strip}
      role="toolbar"
      aria-label={t('control.qcs.aria')}
      className="qcs"
      data-region
      {...useArrowKeys(strip, 'row')}
      onWheel={({ deltaX, deltaY, currentTarget }) => {
        // Turns a plain wheel into sideways scrolling. A movement that is already sideways is left
        // to the browser, or it would count twice.
        if (deltaX === 0) currentTarget.scrollLeft += deltaY;
      }}
    >
      {isZeb && <ZebCueGroup />}
      <PinnedSequences />
      {usual.map(draw)}
      <span className="qcs-finish">{finish.map(draw)}</span>
      {others.slice(usual.length).map(draw)}
      <TowerClassQuickCue />
      {explained && why && (
        <CueBlockPopover
          overlayKey={explained.key}
          label={entries.find(({ key }) => key === explained.key)?.label ?? explained.key}
          block={why}
          anchor={explained.anchor}
          onClose={() => setExplained(null)}
        />
      )}
    </div>
  );
}

interface CueEntry {
  readonly key: string;
  readonly label: string;
}

/** The usual overlays, those that the operator has pinned, and his own graphics but for stings: they would stay. */
function useCueEntries(): readonly CueEntry[] {
  const t = useTranslate();
  const pinned = useSceneValue((config) => config.quickToggles);
  const { overlays } = useOverlayCatalogue();
  // The Set keeps the first place of each key, so a pin on a usual overlay neither doubles nor
  // moves it.
  return useMemo(() => {
    const byKey = new Map(overlays.map((entry) => [entry.key, entry]));
    const nameOf = ({ key, label }: (typeof overlays)[number]) => overlayDisplayName(key, label, t) ?? label;
    // The shown names of the built-in graphics, against which the short names of the operator's
    // own are checked below.
    const builtIn = new Set(overlays.flatMap((entry) => (entry.custom ? [] : nameOf(entry))));
    // Leaves stings out of this list only; one that is pinned still comes in through the pins.
    const custom = overlays.filter(({ custom: own }) => own && !own.isSting).map(({ key }) => key);
    return [...new Set([...usualCues, ...pinned, ...custom])].flatMap((key) => {
      const entry = byKey.get(key);
      // A key may be pinned though the catalogue doesn't have it; it gets no button. Those with
      // keys elsewhere are dropped here too, even when pinned.
      if (!entry || elsewhere.has(key)) return [];
      // Short, unless a built-in graphic is called the same.
      return [{ key, label: entry.custom && !builtIn.has(entry.label) ? entry.label : nameOf(entry) }];
    });
  }, [overlays, pinned, t]);
}

function isOfFinish({ overlayKey }: QuickCueItem): boolean {
  return overlayKey === 'results' || overlayKey === 'podium';
}

/**
 * These are drawn by SceneFireButton instead of QuickCueButton. Grid is among them but stands with
 * the usual cues, as isOfFinish names only the other two.
 */
const sceneCues = ['grid', 'results', 'podium'] as const;

/**
 * Takes undefined as well, since an item may have no overlayKey; the answer is then false.
 */
function isSceneCue(key: string | undefined): key is (typeof sceneCues)[number] {
  return sceneCues.some((cue) => cue === key);
}

/** Null for most, so that their keys stand alone. */
function trailingControls(
  { overlayKey = '', label, isHidden, isBlocked, block }: QuickCueItem,
  t: Translate,
  onIgnored: () => void,
): ReactNode {
  // Looked up by overlay and undefined for those without a control of their own. It is rendered as
  // a component, hence the capital letter.
  const Control = cueControlOf(overlayKey);
  if (!isHidden && !isBlocked && !Control) return null;
  return (
    <>
      {isHidden && <UnhideButton overlayKey={overlayKey} label={label} className="qcs-over" />}
      {isBlocked && block && (
        <Button
          kind="quiet"
          size="s"
          icon="x"
          className="qcs-over"
          aria-label={t('control.air.ignore.aria', { label })}
          title={t('control.air.ignore.title')}
          onClick={() => {
            // Dismisses the reason first, then closes the popover, which may be explaining this
            // very block.
            dismissReason(overlayKey, block.reason);
            onIgnored();
          }}
        />
      )}
      {Control && <Control overlayKey={overlayKey} label={label} />}
    </>
  );
}
