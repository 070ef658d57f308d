/*
 * Builds the form rows of the status strip, most of them bound to one config section through
 * `strip`. The look in use decides what matters: `show` brings in rows meant for a single theme,
 * while `unused` marks settings that the look doesn't take up. The style has a test of its own,
 * since themes listed in `statusLooks` have no choice of style.
 */
import { statusStrip } from '#common/domain/scene/statusStrip.ts';
import { statusLooks } from '../../overlays/graphics/flags/statusLooks.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow, OverlayLook } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceStateTexts.ts';

const strip = sectionRows(
  statusStrip,
  (config) => config.statusStrip,
  (part, { setStatusStrip }) => setStatusStrip(part),
);
/** This league's bar has parts of its own, which its studio sets. */
const unused = (look: OverlayLook) => isReplaced(look) || look.themeId === 'norvane';
/**
 * Makes a `show` test for one theme. Such a test gets the config first and the look second; only
 * the look counts here.
 */
const isTheme =
  (id: string) =>
  (_: unknown, { themeId }: OverlayLook) =>
    themeId === id;

export const statusRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.ss.ferro.note', show: isTheme('ferro-signal') },
  strip.select('style', 'control.ovf.ss.styleLabel', 'control.ovf.ss.style.', {
    // Leagues with a scoreboard of their own have no styles.
    unused: (look) => look.isReplaced || Object.hasOwn(statusLooks, look.themeId),
  }),
  strip.stepper('sizePct', 'control.ovf.ss.size', { unit: '%', step: 5, unused }),
  strip.check('showSession', 'control.ovf.ss.showSession', { unused }),
  strip.check('showSplit', 'control.ovf.ss.showSplit', { unused }),
  strip.check('showTrack', 'control.ovf.ss.showTrack', { unused }),
  strip.check('showTemps', 'control.ovf.ss.showTemps', { unused }),
  strip.check('showCond', 'control.ovf.ss.showCond', { unused }),
  {
    kind: 'check',
    labelKey: 'control.ovf.ss.showSponsor',
    tipKey: 'control.ovf.ss.showSponsor.title',
    // Built by hand because the stored value isn't a plain yes or no: only a strict `true` ticks
    // the box, and unticking writes `null`, not `false`.
    get: (config) => config.statusStrip.showSponsor === true,
    set: (showSponsor, { setStatusStrip }) => setStatusStrip({ showSponsor: showSponsor || null }),
    show: isTheme('zeb'),
    unused,
  },
  { kind: 'own', Content: OverlayGlowRows },
];
