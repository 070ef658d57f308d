// Everything that is checked about the open graphic, and what the keys of its findings do.
import { useDeferredValue, useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point } from '#common/document/format/style.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { placeMargin } from '../../doc/place/presets.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { designs, graphicsOnAir } from '../../graphic/designs.ts';
import { keepSeen } from '../../graphic/keepSeen.ts';
import { useEarlyPost } from '../../preview/race/lastFinish.ts';
import { place } from '../../state/intent.ts';
import { useSlices } from '../../state/slices.ts';
import { useStore } from '../../state/store.ts';
import type { CheckFamily, PreflightFinding, PreflightReport } from '../findings.ts';
import { useImageContrast } from '../images/useImageContrast.ts';
import {
  checkEarlyPost,
  checkPopoutMissing,
  checkPopupAlways,
  checkRegionOutside,
  checkRegionShared,
  hasLoosePopup,
} from '../onScreen/broadcastChecks.ts';
import { type Covers, coversOnceOn, meetsOthers, placed } from '../onScreen/coversOnceOn.ts';
import { checkOverlap, checkSameDriver, coveredBy, overlapId } from '../onScreen/overlap.ts';
import { useOnScreen } from '../onScreen/useOnScreen.ts';
import { knownPreflight, type PreflightRun, runPreflight } from '../preflight.ts';
import { reportOf } from '../report.ts';
import type { PreflightContext } from '../rules/types.ts';
import type { CheckHost } from '../sheet/checkHost.ts';
import { isCheckOpen } from '../sheet/isCheckOpen.ts';
import { stressFindings } from '../stress/stressFindings.ts';
import { useDrawnCheck } from '../stress/useDrawnCheck.ts';
import { type StressTest, useStressTest } from '../stress/useStressTest.ts';
import { usePreflightContext } from '../usePreflightContext.ts';
import { showFinding } from './showFinding.ts';

/**
 * Besides what the sheet shows, this carries what the canvas and publishing ask for: the overlap
 * by itself, and what the graphic covers.
 */
export interface GraphicChecks extends Covers {
  /** Null until the first checks are through. */
  readonly report: PreflightReport | null;
  readonly host: CheckHost;
  readonly stress: StressTest;
  readonly overlap: PreflightFinding | undefined;
  /** What the open graphic would cover if it stood so far from where it stands, by name. */
  readonly coversAt: (by: Point) => readonly string[];
  /** Built-in overlays beside it whose place has to be measured. */
  readonly overlays: readonly OverlayKey[];
}

/**
 * Several sources each give findings in the same shape: the rules, the drawn graphic, the stress
 * test, the images and the other overlays. They are merged into one report. Checks mostly look at
 * the deferred `doc`, while repairs go to the live draft through the builder, so a finding may be
 * older than what it mends; `onFix` takes care of that.
 */
export function useGraphicChecks(): GraphicChecks {
  const t = useTranslate();
  const builder = useBuilder();
  const draft = useGraphic((doc) => doc);
  // Whoever drags or types doesn't wait for any of it.
  const doc = useDeferredValue(draft);
  const { theme } = useTheme();
  const context = usePreflightContext(theme);
  // Without a context there is nothing to run yet, and the report stays null. The function is
  // memoised, so it changes with the graphic or the context and not at each render.
  const run = useSlices(
    useMemo(() => context && (() => knownPreflight(doc.id, doc, context)), [doc, context]),
  );
  const images = useImageContrast(doc);
  // Gets the live draft, unlike the checks around it.
  const stress = useStressTest(draft, context?.texts);
  const isOpen = useStore(isCheckOpen, (open) => open);
  // The text ruler is handed over only while the sheet is open.
  const drawn = useDrawnCheck(doc, isOpen ? context?.texts : undefined);
  const overlayKey = useScene(doc.id, theme);
  const published = useStore(designs, graphicsOnAir);
  const board = useOnScreen(doc, overlayKey);
  const { config, others, overlays, isMeasured } = board;
  const isTvSafe = context?.screen.safeAreas ?? false;
  // Stays null until the overlays are measured, so the overlap check runs without a margin before
  // that.
  const margin = useMemo(
    () => (isMeasured ? placeMargin({ w: 1920, h: 1080 }, isTvSafe) : null),
    [isMeasured, isTvSafe],
  );

  const early = useEarlyPost(doc);
  const broadcast = useMemo<Partial<PreflightRun>>(() => {
    const found = [
      checkEarlyPost(doc, early),
      checkPopoutMissing(doc, overlayKey),
      checkPopupAlways(doc, isPopup(doc)),
      checkRegionOutside(doc),
      checkRegionShared(doc, published),
    ];
    // Each check gives a finding or null. `ran` is left out, as these findings come on top of the
    // main run.
    return { findings: found.filter((finding) => finding !== null) };
  }, [doc, early, overlayKey, published]);
  const meets = meetsOthers(doc, config);
  const around = useMemo<Partial<PreflightRun>>(() => {
    // A graphic that can't meet others adds nothing here: neither findings nor names of checks
    // that ran.
    if (!meets) return {};
    const own = placed(doc, board, overlayKey);
    const found = [checkOverlap(doc.id, own, others, margin), checkSameDriver(doc, own, others)];
    // Both have to hold: the overlay is switched on, and this graphic is among those on air.
    // Otherwise the findings are marked as true once it is on.
    const isOn =
      isOverlayOn(config, overlayKey ?? graphicKey(doc.id)) && published.some(({ id }) => id === doc.id);
    return {
      findings: found
        .filter((finding) => finding !== null)
        .map((finding) => (isOn ? finding : { ...finding, whenOn: true as const })),
      // What isn't measured yet may lie there, too.
      ran: isMeasured ? ['overlap', 'sameDriver'] : ['sameDriver'],
    };
  }, [doc, meets, board, config, overlayKey, others, isMeasured, margin, published]);
  const report = useMemo((): PreflightReport | null => {
    if (!run) return null;
    // Ids of elements whose lack of room the rules have reported already.
    const told = new Set(
      run.findings
        .filter(({ check }) => check !== null && aboutRoom.has(check))
        .flatMap(({ items = [] }) => items.map(({ id }) => id)),
    );
    // A finding is dropped when all its elements have been told of. With a told, one about a and b
    // stays whole because of b. One without items is dropped too, since `every` holds for an empty
    // list.
    const findings = [drawn, stress.run]
      .flatMap((one) => (one ? stressFindings(one, doc, t) : []))
      .filter(({ items = [] }) => !items.every(({ id }) => told.has(id)));
    const report = reportOf([run, broadcast, { findings }, images, around]);
    // The drawn result has to belong to this very `doc` object; one from an earlier state leaves
    // the report unfinished. Overlays still to be measured do the same, and both come before a
    // failure.
    if (drawn?.graphic !== doc || (meets && !isMeasured)) return { ...report, unfinished: 'running' };
    return drawn.hasFailed ? { ...report, unfinished: 'failed' } : report;
  }, [run, broadcast, images, around, drawn, stress.run, doc, isMeasured, meets, t]);

  const host: CheckHost = {
    docs: { [doc.id]: doc },
    // The two checks against other overlays show the whole graphic, so they need no items; the
    // rest need something to select.
    canShow: ({ check, items = [] }) => check === 'overlap' || check === 'sameDriver' || items.length > 0,
    onShow: (finding) => showFinding(finding, builder),
    onFix(finding, chosen) {
      // If the draft is the one that was checked, the finding still holds. Otherwise the rules run
      // again on the builder's current draft, and the repair comes from there.
      const now = draft === doc || !context ? finding : upToDate(finding, builder.draft, context);
      // Matched by hint, because a second run makes new repair objects. If the trouble is gone by
      // now, nothing is found and nothing changes.
      const mend = now?.mends?.find(({ hintKey }) => hintKey === chosen?.hintKey);
      if (!mend) return;
      stress.again();
      builder.change((graphic) => {
        const mended = mend.apply(graphic);
        // The overlap's own repair is taken as it is; following it with another way out would move
        // the graphic twice.
        if (!meets || finding.id === overlapId) return mended;
        // What stands at the edge for good reason mustn't come to lie over its neighbour.
        const covers = (one: GraphicDoc) =>
          checkOverlap(one.id, placed(one, board, overlayKey), others, margin);
        // The second move comes only when the repair itself caused the overlap: a graphic that
        // covered something before keeps its place. The first way out on offer is applied to the
        // mended graphic, within the same change.
        const [wayOut] = covers(graphic) ? [] : (covers(mended)?.mends ?? []);
        return wayOut ? wayOut.apply(mended) : mended;
      });
      if (finding.id === overlapId) keepSeen(builder);
    },
  };
  const onAir = published.find(({ id }) => id === doc.id);
  // A graphic that takes an overlay's place is passed as undefined here, like one that isn't on
  // air.
  const { covers, hiddenBy } = useMemo(
    () => coversOnceOn(overlayKey === null ? onAir : undefined, board),
    [onAir, overlayKey, board],
  );
  const overlap = report?.findings.find(({ id }) => id === overlapId);
  // The position is worked out once per state, and the function it returns just shifts the parts,
  // so it can be asked for many offsets.
  const coversAt = useMemo(() => {
    if (!meets) return () => [];
    const own = placed(doc, board, overlayKey);
    return ({ x, y }: Point) => {
      // The offset is in the graphic's own pixels and the parts are in the scaled measure: at a
      // scale of 0.5, 10 px become 5.
      const by = { x: x * own.scale.x, y: y * own.scale.y };
      const parts = own.parts.map((part) => ({ ...part, x: part.x + by.x, y: part.y + by.y }));
      return coveredBy({ ...own, parts }, others).map(({ name }) => name);
    };
  }, [doc, meets, board, overlayKey, others]);
  return { report, host, stress, covers, hiddenBy, overlap, coversAt, overlays };
}

/** What the drawn graphic would only say again. */
const aboutRoom: ReadonlySet<CheckFamily> = new Set<CheckFamily>([
  'names',
  'nameRoom',
  'rowTexts',
  'textSize',
]);

/** The overlay whose place it takes: in the look that it was opened from, or in the one on air. */
function useScene(id: string, theme: ThemeState): string | null {
  // Undefined unless the editor was opened on a graphic with a way back to a broadcast, which lets
  // the look on air decide.
  const opened = useStore(place, (now) => {
    const back = 'editor' in now && now.editor.kind === 'graphic' ? now.editor.back : undefined;
    return back?.kind === 'broadcast' ? back.overlayKey : undefined;
  });
  // The overrides map overlay keys to graphics, so they are searched by value. If one graphic
  // stands in for several overlays, the first entry counts.
  const onAir = Object.entries(sceneAndPageOverrides(theme)).find(([, docId]) => docId === id)?.[0];
  // Null means that it takes no overlay's place and goes by its own key.
  return opened ?? onAir ?? null;
}

/** Made as one, or with popups that nothing waits for. */
function isPopup(doc: GraphicDoc): boolean {
  return doc.begunAs === 'popup' || hasLoosePopup(doc);
}

/** The graphic may have changed since it was checked: then its rules are asked again. */
function upToDate(
  finding: PreflightFinding,
  draft: GraphicDoc,
  context: PreflightContext,
): PreflightFinding | undefined {
  const { findings, ran } = runPreflight(draft.id, draft, context);
  // Findings from outside this run, such as overlaps or those of the drawn graphic, can't be asked
  // again and are kept as they are. For a rule that did run, a missing id means it no longer
  // objects, and undefined stops the repair.
  return finding.check && ran.includes(finding.check)
    ? findings.find(({ id }) => id === finding.id)
    : finding;
}
