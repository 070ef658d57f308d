// Stings over the whole picture: around replays, and at flags. What plays, and when, comes from `watchStings`; the
// pictures are drawn by others.
import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StingFire } from '#common/domain/scene/stings/section.ts';
import { isTakeoverStyle, STING_KINDS } from '#common/domain/stings.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { probeSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { isPreviewPage } from '../../../core/page/pageKind.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import '../../../core/texts/graphics/graphicsTexts.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { designStings } from '../../../logic/stings/designStings.ts';
import {
  type StingOverlay,
  type StingPlay,
  stingOfMoment,
  stingsOpen,
} from '../../../logic/stings/stingPlay.ts';
import { watchRehearsals, watchStings } from '../../../logic/stings/watchStings.ts';
import { preloadTrackData } from '../../../logic/trackMap/trackData.ts';
import { ArmedClips } from './ArmedClips.tsx';
import { FerroCues, ZebCues } from './LookCues.tsx';
import { designStingLoader, StingDesign } from './StingDesigns.tsx';
import { StingLayers } from './StingLayers.tsx';
import { StingSample } from './StingSample.tsx';
import { stingLifeMs } from './stingLifeMs.ts';
import { stingPainters } from './stingPainters.ts';
import { stingPictures } from './stingPictures.ts';
import { type ShownBand, type ShownSting, useStingStage } from './useStingStage.ts';
import './stings.css';

export function ReplayStings() {
  return <Stings overlay="stings" />;
}

export function FlagStings() {
  return <Stings overlay="flag-stings" />;
}

/**
 * Both overlays run through here; `overlay` picks the fires to hear, the designs to mount and the
 * cues. A play comes in from the hub, is turned into something to show, gets its lifetime and goes
 * to the stage. `StingLayers` draws what the stage holds and reports the end through `onDone`.
 */
function Stings({ overlay }: { overlay: StingOverlay }) {
  const look = useOverlayThemeId(overlay);
  const stage = useStingStage();
  const store = useSceneStore();
  // Kept in a ref, since `play` looks into it at the moment of firing: a document that arrives
  // needs no new render for that. `keepDoc` stays the same function throughout, so the mounted
  // designs are not handed a new `onDoc` at each render.
  const docs = useRef(new Map<string, GraphicDoc>());
  const keepDoc = useCallback((id: string, doc: GraphicDoc | null) => {
    if (doc) docs.current.set(id, doc);
    else docs.current.delete(id);
  }, []);

  // As an effect event it sees the values of the latest render, while the subscription below is
  // renewed for a change of `overlay` alone.
  const play = useEffectEvent((sting: StingPlay, fire?: StingFire) => {
    const config = store.read();
    // A design whose document has not arrived can't be drawn. The band for the same moment takes
    // its place, and the lifetime is then reckoned for the band, not for the design.
    const isMissing = sting.kind === 'design' && !docs.current.has(sting.design.id);
    const shown = isMissing ? ({ kind: 'band', moment: sting.moment } as const) : held(sting, fire?.holdMs);
    stage.show(shown, stingLifeMs(config, shown), aboutOf(fire));
  });
  // Way in for bands that the cues ask for, or that replace a picture reported missing. It asks
  // for itself whether stings are open, and drops the band if they are not.
  const playBand = (band: Omit<ShownBand, 'kind'>) => {
    const config = store.read();
    const shown = { kind: 'band', ...band } as const;
    if (stingsOpen(config, overlay)) stage.show(shown, stingLifeMs(config, shown));
  };
  useEffect(() => {
    const client = getOverlayHubClient();
    const hear = (sting: StingPlay, fire?: StingFire) => play(sting, fire);
    // Rehearsals are heard by the "stings" overlay on a preview page; the flag overlay leaves them
    // alone, so that one rehearsal is not answered by both. Elsewhere the second entry is false,
    // which the cleanup has to skip.
    const stops = [
      watchStings(client, overlay, hear),
      overlay === 'stings' && isPreviewPage() && watchRehearsals(client, hear),
    ];
    return () => {
      for (const stop of stops) if (stop) stop();
    };
  }, [overlay]);

  const isOpen = useSceneValue((config) => stingsOpen(config, overlay));
  // Taken out of the stage so that the effect depends on this function and not on the whole stage
  // object.
  const { clear } = stage;
  // Closing the stings also removes one that is already playing, instead of letting it run to its
  // end.
  useEffect(() => {
    if (!isOpen) clear();
  }, [isOpen, clear]);

  usePreparedPictures(look);
  useRaceAtHand();
  const designs = useDesigns(overlay);
  const isForced = useForcedShow();
  return (
    <div className="st-wrap">
      {designs.map((id) => (
        <StingDesign key={id} id={id} onDoc={keepDoc} />
      ))}
      {overlay === 'stings' && <ArmedClips />}
      {overlay === 'flag-stings' && look === 'zeb' && <ZebCues onBand={playBand} />}
      {overlay === 'flag-stings' && look === 'ferro-signal' && <FerroCues onBand={playBand} />}
      {isForced ? (
        <StingSample overlay={overlay} look={look} docs={docs.current} />
      ) : (
        <StingLayers
          overlay={overlay}
          look={look}
          shown={stage.shown}
          docs={docs.current}
          onDone={stage.end}
          onMissing={(moment) => playBand({ moment })}
        />
      )}
    </div>
  );
}

/** Some jumps of the simulator take longer than the sting would cover them. */
function held(sting: StingPlay, holdMs = 0): StingPlay {
  // Other kinds have no hold to lengthen and go through as they are. The sum goes into a copy, so
  // the preset in the scene keeps its own value: a preset of 200 ms with a fire of 500 ms holds
  // for 700, and one without a hold counts as 0.
  if (sting.kind !== 'takeover' || holdMs === 0) return sting;
  return { ...sting, preset: { ...sting.preset, holdMs: (sting.preset.holdMs ?? 0) + holdMs } };
}

/** On air the cars carry the numbers of their league. */
function aboutOf(fire: StingFire | undefined): ShownSting['about'] {
  if (!fire) return {};
  const numbers = getOverlayHubClient().lastPayload('session')?.displayNumbersBySim ?? {};
  // With { "7": "07" } car "7" is shown as "07", while "12" has no entry and stays "12". An empty
  // entry also falls back to the simulator's number. `Object.hasOwn` keeps inherited properties of
  // the object from being taken for entries.
  const shown = (number: string) => (Object.hasOwn(numbers, number) && numbers[number]) || number;
  const { subjectCarNumber, subjectCarIdx, incident } = fire;
  // Fields that the fire lacks are left out rather than set to undefined. The test is against
  // undefined and not for truth, because car index 0 is a real car.
  return {
    ...(subjectCarNumber !== undefined && { subjectCarNumber: shown(subjectCarNumber) }),
    ...(subjectCarIdx !== undefined && { subjectCarIdx }),
    ...(incident && {
      incident: {
        ...incident,
        ...(incident.otherCarNumber !== undefined && { otherCarNumber: shown(incident.otherCarNumber) }),
      },
    }),
  };
}

/** Replays can play every design: whoever fires one names it. */
function useDesigns(overlay: StingOverlay): readonly string[] {
  // The ids travel as one string because strings compare by value; a list built afresh at each
  // read would look like a change each time.
  const ids = (config: SceneConfig) =>
    (overlay === 'stings' ? (config.stings.designs ?? []) : designStings(config, overlay)).map(
      ({ id }) => id,
    );
  const joined = useSceneValue((config) => ids(config).join('\n'));
  // Splitting an empty string gives one empty entry, which would mount a design without an id.
  return joined === '' ? [] : joined.split('\n');
}

/** What a sting says of the race must be here when it starts; a topic comes only to pages that read it. */
function useRaceAtHand(): void {
  useEffect(preloadTrackData, []);
  // Joined for the same reason as the design ids. A partner counts when it has a logo and at least
  // one takeover preset places it.
  const logos = useSceneValue(({ partners, stings }) => {
    const placed = stings.takeoverPresets.flatMap(({ sponsors = [] }) =>
      sponsors.map((one) => one.partnerId),
    );
    return partners.flatMap(({ id, logo }) => (logo && placed.includes(id) ? logo : [])).join('\n');
  });
  useEffect(() => {
    // The check drops the empty entry that an empty list leaves after the split. Nothing waits for
    // the result.
    for (const logo of logos.split('\n')) if (logo) void probeSponsorBay(resolveMediaPath(logo));
  }, [logos]);
  // The listener does nothing: being subscribed is the point, so that a takeover can read the last
  // standings when it begins. What `on` returns serves as the cleanup.
  useEffect(() => getOverlayHubClient().on('standings', () => {}), []);
}

/** A page that has just opened leaves the machine to what viewers see. */
const OTHERS_AFTER_MS = 10_000;

/**
 * The clock of a sting starts when it is fired: its code must be there by then. First comes what the operator has chosen
 * for the moments of the show, then all that he can fire.
 */
function usePreparedPictures(look: string): void {
  // Both lists of styles are strings, so the effects below run again when the set of styles
  // changes and not at each change of the scene.
  const chosen = useSceneValue((config) => stylesOf(STING_KINDS.map((kind) => stingOfMoment(config, kind))));
  const styles = useSceneValue(({ stings }) =>
    stylesOf(stings.takeoverPresets.map((preset) => ({ kind: 'takeover', preset }))),
  );
  const hasDesigns = useSceneValue(({ stings }) => (stings.designs ?? []).length > 0);
  // The band is fetched in any case, since it stands in for missing designs. The other pictures
  // depend on the look, the chosen styles and whether there are designs at all.
  useEffect(() => {
    const { band, takeover, zeb, ferroFlag, ferroPenalty } = stingPictures;
    prepare([
      band,
      ...(chosen ? [takeover] : []),
      ...(look === 'zeb' ? [zeb] : []),
      ...(look === 'ferro-signal' ? [ferroFlag, ferroPenalty] : []),
      ...(hasDesigns ? [designStingLoader] : []),
    ]);
    preparePainters(chosen);
  }, [chosen, look, hasDesigns]);
  // A change of the presets, or leaving the page, cancels the waiting timer; after a change the
  // ten seconds start anew.
  useEffect(() => {
    const timer = setTimeout(() => {
      prepare(Object.values(stingPictures));
      preparePainters(styles);
    }, OTHERS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [styles]);
}

/**
 * Plays without a preset add nothing and repeats count once: a band, two "datawipe" and one
 * "timecode" give "datawipe,timecode".
 */
function stylesOf(plays: readonly (Pick<StingPlay, 'kind'> & { preset?: { style: string } })[]): string {
  return [...new Set(plays.flatMap(({ preset }) => preset?.style ?? []))].join();
}

// What can't be had now is asked for again when it plays.
function prepare(pictures: readonly (() => Promise<unknown>)[]): void {
  for (const load of pictures) preparePage(load).catch(() => {});
}

function preparePainters(styles: string): void {
  // The style check also drops the empty entry that comes from splitting an empty string, besides
  // names that have no painter.
  for (const style of styles.split(',')) if (isTakeoverStyle(style)) stingPainters[style]().catch(() => {});
}
