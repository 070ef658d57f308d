/*
 * Checks the order in which baseSource looks for the look on air, and what remains when no stored
 * one is found. All looks that may match share the id 'own', so the name in the result tells which
 * place it came from.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { CustomTheme } from '../../state/look.ts';
import { baseSource } from './baseSource.ts';

const look = (name: string, id = 'own') => ({ id, name }) as CustomTheme;
/**
 * It has colours too, so the last fallback could answer in each case of the table; a stored look
 * has to win over it.
 */
const live = { ...defaultThemeState, customThemeId: 'own', colors: { accent: '#ff0000' } };
const packed = { theme: look('packed'), bundleId: 'b', bundleName: 'Pack' };
const none = { saved: [], drafts: [], bundled: [] };

// From case to case the winner of the one before is missing. The draft with id 'x' stands first to
// show that the id decides, not the position.
test.each([
  [
    'a saved one before all others',
    { saved: [look('saved')], drafts: [look('draft')], bundled: [packed] },
    'saved',
  ],
  ['its draft', { ...none, drafts: [look('other', 'x'), look('draft')], bundled: [packed] }, 'draft'],
  ['the one of a package', { ...none, bundled: [packed] }, 'packed'],
  ['what was sent last', none, 'sent'],
])('a new brand begins with %s', (_, lists, name) => {
  expect(baseSource(live, lists, look('sent'))).toMatchObject({ theme: { name } });
});

// The id and the colours are both needed for a custom result: taking away either one leads to the
// built-in theme.
test('without any of them it begins with the colours on air, or else with the theme', () => {
  expect(baseSource(live, none)).toMatchObject({ kind: 'custom', theme: { id: 'own', colors: live.colors } });
  const { themeId } = defaultThemeState;
  expect(baseSource({ ...live, colors: {} }, none)).toMatchObject({ kind: 'builtin', id: themeId });
  expect(baseSource({ ...live, customThemeId: '' }, none)).toMatchObject({ kind: 'builtin', id: themeId });
});
