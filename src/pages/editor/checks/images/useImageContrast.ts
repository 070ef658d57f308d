/*
 * Finds the bare pictures of a graphic, has their pixels analysed and turns the result into a
 * partial preflight run. Sources are first resolved to addresses with the current theme, then
 * `useAnalyses` loads them in an effect, and the finding is built once all the answers are there.
 * Until then, and where there is no bare picture, the run stays empty and doesn't name the check
 * as done.
 */
import { useEffect, useMemo, useState } from 'react';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix } from '#common/document/format/elements.ts';
import { hasLightPanels } from '../../../core/logos/brandMark.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { brandImage } from '../../../overlays/custom/elements/imageSource.ts';
import { assetUrl } from '../../../overlays/custom/look/fillCss.ts';
import type { PreflightRun } from '../preflight.ts';
import { analyseImage, type ImageAnalysis } from './analyseImage.ts';
import { bareImages, imageOnRaceFinding } from './imageOnRace.ts';

const nothing: Partial<PreflightRun> = {};

/** Nothing until all its pictures have been looked at. */
export function useImageContrast(doc: GraphicDoc): Partial<PreflightRun> {
  const { brand, colors, themeId } = useTheme().theme;
  const addresses = useMemo(() => {
    const onLight = hasLightPanels(themeId, colors);
    const addressOf = (source: string) =>
      source.startsWith(assetPrefix)
        ? (assetUrl(source.slice(assetPrefix.length), doc.assets ?? []) ?? '')
        : brandImage(source, brand, onLight);
    const images = canvasOffAir(doc) ? [] : bareImages(doc.elements);
    // Keyed by source, so a picture used twice is resolved once. An asset without an address keeps
    // an empty string, which isn't loaded and later counts as unreadable.
    return new Map(images.map(({ source = '' }) => [source, addressOf(source)]));
  }, [doc, brand, colors, themeId]);
  const analyses = useAnalyses([...addresses.values()].filter(Boolean));
  return useMemo(() => {
    if (addresses.size === 0 || !analyses) return nothing;
    const finding = imageOnRaceFinding(
      doc,
      ({ source = '' }) => analyses.get(addresses.get(source) ?? '') ?? null,
    );
    return { findings: finding ? [finding] : [], ran: ['imageContrast'] };
  }, [doc, addresses, analyses]);
}

type Analyses = ReadonlyMap<string, ImageAnalysis | null>;

/** Null until all of them have been looked at. */
export function useAnalyses(addresses: readonly string[]): Analyses | null {
  // A string keeps the effect from starting again when a render brings a new array with the same
  // addresses: b, a, b and a, b both give `["a","b"]`.
  const key = JSON.stringify([...new Set(addresses)].sort());
  const [done, setDone] = useState<{ key: string; analyses: Analyses } | null>(null);
  useEffect(() => {
    // Set on clean-up, so that a slow answer for former addresses can't replace the newer one.
    let isLeft = false;
    const wanted = JSON.parse(key) as string[];
    void Promise.all(wanted.map(async (address) => [address, await analyseImage(address)] as const)).then(
      (all) => {
        if (!isLeft) setDone({ key, analyses: new Map(all) });
      },
    );
    return () => {
      isLeft = true;
    };
  }, [key]);
  // Right after a change the state still holds the former answer; comparing keys hides it until
  // the new one arrives.
  return done?.key === key ? done.analyses : null;
}
