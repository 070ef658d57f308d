// The checks of a whole look: its own, and those of all graphics that it puts in the place of built-in ones.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { goneFontName, isCustomFontId } from '#common/domain/themes/fonts.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import type { PublishFailure } from '../../look/lookEditor.ts';
import { validateTheme } from '../../look/validateTheme.ts';
import type { CustomTheme } from '../../state/look.ts';
import type { SaveState } from '../../state/saving.ts';
import type { Steps } from '../../state/slices.ts';
import type { CheckFamily, PreflightFinding } from '../findings.ts';
import { knownPreflight, type PreflightRun } from '../preflight.ts';
import type { PreflightContext } from '../rules/types.ts';

/**
 * What the caller has to gather first. Parts that aren't known yet are null, and the checks that
 * need them stay silent instead of reporting something missing.
 */
export interface LookToCheck {
  readonly look: CustomTheme;
  /** Themes that a look can be based on. */
  readonly usable: readonly string[];
  readonly saving: SaveState;
  /** Its own graphics, by the overlay whose place they take; null while they aren't known. */
  readonly linked: Readonly<Record<string, GraphicDoc | undefined>> | null;
  /** What the last publishing could not take along. */
  readonly failures: readonly PublishFailure[];
  readonly context: PreflightContext;
}

const preflight = 'control.te.preflight.';
const air = 'control.te.check.air.';

/**
 * A generator, so that whoever runs it can pause between steps: once after the quick checks of the
 * look itself, then wherever the check of a graphic yields. The finished run is its return value,
 * so a caller that stops early gets no findings.
 */
export function* checkLook(input: LookToCheck): Steps<PreflightRun> {
  const { look, usable, saving, linked, context } = input;
  const { errors, warnings } = validateTheme(look, usable);
  const findings: PreflightFinding[] = [
    ...saveFindings(saving),
    ...errors.map(
      (text, index): PreflightFinding => ({
        id: `theme-invalid-${index}`,
        check: 'theme',
        category: 'save',
        severity: 'blocking',
        ...{ text, onAir: { key: `${air}blocked` }, place: { kind: 'theme' } },
      }),
    ),
    ...fontFindings(look, context),
    ...linkFindings(input),
  ];
  const fonts = fontsOf(look);
  const links = linksOf(look);
  // The families that were really checked, so that no findings can be told from not checked. Theme
  // and contrast are always in, as validateTheme answers for both.
  const ran = new Set<CheckFamily>(['theme', 'contrast']);
  // In any other state the outcome of saving is still open, so it doesn't count as checked.
  if (saving.kind === 'saved' || saving.kind === 'error') ran.add('saved');
  if (fonts.length > 0) ran.add('fonts');
  // While the graphics are unknown nothing can be said about links, and a look without links has
  // none to check.
  if (linked && links.length > 0) ran.add('links');
  const costs: PreflightRun['costs'][number][] = [];
  yield;
  for (const [overlayKey, doc] of Object.entries(linked ?? {})) {
    // An overlay without its graphic is skipped here; linkFindings reports it if the look links
    // it.
    if (!doc) continue;
    // Hands on the pauses of the inner check and takes its return value as the run of this
    // graphic.
    const run = yield* knownPreflight(overlayKey, doc, context);
    findings.push(...run.findings);
    costs.push(...run.costs);
    // Several graphics may run the same family; the set keeps it once.
    for (const check of run.ran) ran.add(check);
  }
  // Added after the graphics, so advice on the theme's colours comes last. The ids count positions
  // in the list of warnings: when the first of two goes away, the second turns from contrast-1
  // into contrast-0.
  findings.push(
    ...warnings.map(
      (text, index): PreflightFinding => ({
        id: `contrast-${index}`,
        check: 'contrast',
        category: 'layout',
        severity: 'advisory',
        ...{ text, onAir: { key: `${air}contrast` }, place: { kind: 'theme' } },
      }),
    ),
  );
  return { findings, ran: [...ran], costs };
}

/** What waits to be saved is saved before it goes on air. */
function saveFindings(saving: SaveState): readonly PreflightFinding[] {
  if (saving.kind !== 'error') return [];
  return [
    {
      id: 'save-failed',
      check: 'saved',
      category: 'save',
      severity: 'blocking',
      place: { kind: 'save' },
      text: { key: `${preflight}saveFailed`, vars: { code: saving.error } },
      onAir: { key: `${air}unsaved` },
    },
  ];
}

/**
 * A font used for both text and numbers appears once, so it can't give two findings with the same
 * id. Fonts that aren't custom are left out.
 */
const fontsOf = ({ fontId, numberFontId }: CustomTheme) => [
  ...new Set([fontId, numberFontId].filter(isCustomFontId)),
];

function fontFindings(look: CustomTheme, { fontIds }: PreflightContext): readonly PreflightFinding[] {
  // Compared with false on purpose: while the list of fonts is unknown the result is undefined,
  // and no font is called missing.
  return fontsOf(look)
    .filter((font) => fontIds?.has(font) === false)
    .map((font) => ({
      id: `look-font-missing-${font}`,
      check: 'fonts',
      category: 'assets',
      severity: 'advisory',
      ...{ text: { key: `${preflight}fontMissing`, vars: { font: goneFontName(font) } } },
      ...{ onAir: { key: `${air}fontMissing` }, place: { kind: 'theme' } },
    }));
}

/** What the theme draws itself is no graphic that could be missing. */
function linksOf({ sceneOverrides = {}, pageOverrides }: CustomTheme) {
  const links = Object.entries(sceneAndPageOverrides({ sceneOverrides, pageOverrides }));
  // Keeps pairs of overlay and graphic id. An empty id is no link either.
  return links.filter(([, id]) => id && !id.startsWith('builtin:'));
}

function linkFindings({ look, linked, failures }: LookToCheck): readonly PreflightFinding[] {
  const links = linksOf(look);
  // With `linked` still null nothing counts as gone. Failures of publishing are reported all the
  // same, since they don't depend on it.
  const gone = links.filter(([overlayKey]) => linked && !linked[overlayKey]);
  return [
    ...gone.map(
      ([overlayKey]): PreflightFinding => ({
        id: `link-unresolved-${overlayKey}`,
        check: 'links',
        category: 'save',
        severity: 'advisory',
        ...{ text: { key: `${preflight}linkUnresolved` }, onAir: { key: `${air}linkUnresolved` } },
        overlayKey,
        place: { kind: 'overlay', overlayKey },
      }),
    ),
    ...failures.map(({ docId, docName, error }): PreflightFinding => {
      // Only the first overlay that uses the graphic is named, even if several do. A graphic that
      // the look doesn't link has no overlay to open, so its finding leads to the overview.
      const overlayKey = links.find(([, id]) => id === docId)?.[0];
      return {
        id: `link-failed-${docId}`,
        check: 'links',
        category: 'save',
        severity: 'disclosable',
        text: { key: `${preflight}linkFailed`, vars: { name: docName, code: error } },
        onAir: { key: `${preflight}linkFailedConsequence`, vars: { name: docName } },
        ...(overlayKey
          ? { overlayKey, place: { kind: 'overlay', overlayKey } }
          : { place: { kind: 'overview' } }),
      };
    }),
  ];
}
