/*
 * Runs checkLook on one look with a fault of nearly every kind and compares the findings by id,
 * severity and place. The order counts too: saving, fonts, links, the linked graphics and last the
 * contrast of the theme.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import { noTemplates } from '../../graphic/templateElements.ts';
import { pageRuler } from '../../graphic/textRuler.ts';
import type { CustomTheme } from '../../state/look.ts';
import { allOf } from '../../state/slices.ts';
import type { PreflightContext } from '../rules/types.ts';
import { checkLook } from './checkLook.ts';

/**
 * Only 'font-there' is known, so any other custom font of a look is reported as missing.
 */
const context: PreflightContext = {
  fontIds: new Set(['font-there']),
  screen: { w: 1920, h: 1080, safeAreas: false },
  tables: null,
  draftTables: [],
  colours: resolveThemeColours({}),
  texts: pageRuler(),
  templates: noTemplates,
  onAir: { championship: null, profiles: null },
  look: {},
};

test('a look tells what viewers will miss, and which graphic it is about', () => {
  const blinking = {
    id: 'own',
    slug: 'own',
    name: 'Own',
    box: { w: 400, h: 100 },
    elements: [
      {
        id: 'lamp',
        type: 'panel',
        frame: { x: 0, y: 0, w: 50, h: 50 },
        emphasis: { kind: 'blink', durationMs: 100 },
      },
    ],
  } as GraphicDoc;
  // One override of each kind: 'gone' has no graphic in `linked`, 'own' has one, and the built-in
  // id is left out of the links and so gives no finding.
  const look: CustomTheme = {
    id: 'l',
    name: 'Look',
    base: 'qor-broadcast',
    colors: { accent: '#0c1018' },
    fontId: 'font-gone',
    sceneOverrides: { status: 'gone', battle: 'own', relative: 'builtin:kelp:relative' },
  };
  // The base is among the usable themes, so no theme error is expected. Of the two failures only
  // 'own' is linked by the look; 'elsewhere' therefore points to the overview.
  const { findings, ran } = allOf(
    checkLook({
      look,
      usable: ['qor-broadcast'],
      saving: { kind: 'error', error: 'disk_full' },
      context,
      linked: { battle: blinking },
      failures: [
        { docId: 'own', docName: 'Own', error: 'write_failed' },
        { docId: 'elsewhere', docName: 'Other', error: 'write_failed' },
      ],
    }),
  );
  // Joining the values of a place gives its kind and, where there is one, its overlay, as in
  // 'overlay,battle'.
  expect(findings.map(({ id, severity, place }) => [id, severity, Object.values(place).join()])).toEqual([
    ['save-failed', 'blocking', 'save'],
    ['look-font-missing-font-gone', 'advisory', 'theme'],
    ['link-unresolved-status', 'advisory', 'overlay,status'],
    ['link-failed-own', 'disclosable', 'overlay,battle'],
    ['link-failed-elsewhere', 'disclosable', 'overview'],
    ['blink-battle', 'blocking', 'layout,battle'],
    ['contrast-0', 'advisory', 'theme'],
  ]);
  // Its distance to the edge is a matter of each graphic alone.
  expect(ran).not.toContain('titleSafe');
});
