import { useEffect, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { reloadDesigns } from '../graphic/designs.ts';
import { shownRace } from '../graphic/shownRace.ts';
import { usePreviewRace } from '../preview/race/usePreviewRace.ts';
import { changedGraphic } from './changedGraphic.ts';
import { coversOnceOn } from './onScreen/coversOnceOn.ts';
import { OverlayRuler } from './onScreen/OverlayRuler.tsx';
import { useOnScreen } from './onScreen/useOnScreen.ts';
import { runPreflight } from './preflight.ts';
import { usualCases } from './stress/cases.ts';
import { runStressTest } from './stress/runStressTest.ts';
import { usePreflightContext } from './usePreflightContext.ts';

/** What "Check" says about one element of a graphic. */
export interface SaidOf {
  /** The rule, or how it breaks: "text-contrast", "cut". */
  readonly what: string;
  readonly id: string;
}

declare global {
  /** In the look on air; null while that isn't `themeId` yet. */
  var checkGraphic: ((graphic: GraphicDoc, themeId: string) => Promise<readonly SaidOf[] | null>) | undefined;
  /** Which others that are on air "Check" says that it gets in the way of, by their keys. */
  var checkPlace: ((graphic: GraphicDoc) => Promise<readonly string[]>) | undefined;
  /** With small changes, as somebody makes them in the look on air. `at`: 0 to 1, which part of it each is about. */
  var changeGraphic:
    | ((graphic: GraphicDoc, changes: readonly { name: string; at: number }[]) => GraphicDoc)
    | undefined;
}

interface Placing {
  readonly graphic: GraphicDoc;
  readonly onKnown: (covered: readonly string[]) => void;
}

/** The race moves on that often. */
const PERIOD_MS = 1000;

/** For the tool that compares what checks say with what is drawn: it finds them on the page, and its graphics beside it. */
export function CheckPage() {
  const { theme } = useTheme();
  const context = usePreflightContext(theme);
  const { race } = usePreviewRace(true, PERIOD_MS);
  const latest = useRef({ theme, context, race });
  const [placing, setPlacing] = useState<Placing | null>(null);
  useEffect(() => {
    latest.current = { theme, context, race };
    shownRace.set(race);
  }, [theme, context, race]);
  useEffect(() => {
    globalThis.checkGraphic = async (graphic, themeId) => {
      const now = latest.current;
      if (!now.context || now.theme.themeId !== themeId) return null;
      const { findings } = runPreflight(graphic.id, graphic, now.context);
      const drawn = await runStressTest(graphic, now.race, usualCases, {
        look: null,
        texts: now.context.texts,
      });
      return [
        ...findings.flatMap(({ id, items = [] }) =>
          items.map((item) => ({ what: id.replace(`-${graphic.id}`, ''), id: item.id })),
        ),
        ...drawn.flatMap(({ kind, ids }) => ids.map((one) => ({ what: kind, id: one }))),
      ];
    };
    globalThis.checkPlace = async (graphic) => {
      await reloadDesigns();
      return new Promise((onKnown) => setPlacing({ graphic, onKnown }));
    };
    globalThis.changeGraphic = (graphic, changes) => {
      const { context } = latest.current;
      if (!context) throw new Error('The look is not there yet');
      return changes.reduce((doc, { name, at }) => changedGraphic(doc, name, at, context.texts), graphic);
    };
    return () => {
      globalThis.checkGraphic = undefined;
      globalThis.checkPlace = undefined;
      globalThis.changeGraphic = undefined;
    };
  }, []);
  return (
    <>
      <main id="graphics" />
      {placing && <PlaceCheck {...placing} />}
    </>
  );
}

function PlaceCheck({ graphic, onKnown }: Placing) {
  const board = useOnScreen(graphic, null);
  useEffect(() => {
    if (board.isMeasured) onKnown(coversOnceOn(graphic, board).covers.map(({ key }) => key));
  }, [graphic, onKnown, board]);
  return <OverlayRuler keys={board.overlays} />;
}
