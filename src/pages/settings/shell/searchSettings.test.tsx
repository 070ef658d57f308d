/*
 * Checks that the words an operator may type lead to the right section and row, in each language
 * on offer. Every search builds its entries from the translated texts and then ranks them, so a
 * changed translation or search term can break a case here just as a change of the ranking can.
 * The forms' own labels are read separately and take part only in the last test.
 */
import { beforeAll, expect, test } from 'vitest';
import {
  type Language,
  languageOptions,
  loadLocaleCatalogue,
  translateIn,
} from '../../core/texts/translate.ts';
import { readFormLabels } from '../../forms/formLabels.ts';
import { searchSettings, settingsEntries } from './searchSettings.ts';

beforeAll(async () => {
  // The entries are made with translateIn, which takes the language as an argument, so the
  // catalogues are loaded before the first search.
  for (const { value } of languageOptions) await loadLocaleCatalogue(value);
});

/**
 * `true` stands for the new studio: without it, sections marked for it would lose their rows. No
 * form labels are passed, so the forms add no entries here.
 */
const search = (words: string, language: Language = 'en') =>
  searchSettings(
    settingsEntries((key, vars) => translateIn(language, key, vars), true),
    words,
  );

// biome-ignore format: one setting a line
test.each([
  ['themes', '', 'font', 'Schriftart', 'letra', 'letra'],
  ['themes', '', 'colours', 'Farben', 'colores', 'cores'],
  ['appearance', '', 'dark', 'dunkel', 'oscuro', 'escuro'],
  ['appearance', '', 'light', 'hell', 'claro', 'claro'],
  ['appearance', '', 'language', 'Sprache', 'idioma', 'idioma'],
  ['hotkeys', '', 'shortcut', 'Tastenkürzel', 'atajo', 'atalho'],
  ['account', 'control.settings.account.reset.open', 'password', 'Passwort', 'contraseña', 'senha'],
  ['reset', '', 'backup', 'Sicherung', 'copia de seguridad', 'backup'],
  ['ndi-output', '', 'vmix', 'vmix', 'vmix', 'vmix'],
  ['obs-sources', '', 'browser source', 'Browserquelle', 'fuente de navegador', 'fonte do navegador'],
  ['obs-sources', 'control.settings.obs.res.label', 'resolution', 'Auflösung', 'resolución', 'resolução'],
  ['driver-profile', 'control.settings.profile.photo', 'photo', 'Foto', 'foto', 'foto'],
  ['league', 'control.settings.league.tab.schedule', 'calendar', 'Rennkalender', 'calendario', 'calendário'],
  ['league', 'control.settings.roster.csv.label', 'excel', 'Excel', 'excel', 'excel'],
  ['league', 'control.settings.roster.csv.label', 'csv', 'csv', 'csv', 'csv'],
  ['league', 'control.settings.roster.classNames.label', 'class names', 'Klassennamen', 'nombres de las clases', 'nomes das classes'],
  ['league', 'control.settings.roster.classNames.label', 'class colours', 'Klassenfarben', 'colores de las clases', 'cores das classes'],
  ['league', 'control.settings.roster.exclude.label', 'hide a driver', 'Fahrer ausblenden', 'ocultar piloto', 'ocultar piloto'],
  ['reset', 'control.settings.reset.diag.label', 'diagnostics', 'Diagnose', 'diagnóstico', 'diagnóstico'],
  ['reset', 'control.settings.reset.diag.label', 'log file', 'Logdatei', 'informe de errores', 'relatório de erros'],
  ['reset', 'control.settings.roster.cfg.label', 'move to another pc', 'anderer PC', 'otro ordenador', 'outro computador'],
  ['account', 'control.settings.account.signOut.action', 'log out', 'ausloggen', 'salir de la cuenta', 'sair da conta'],
  ['appearance', 'control.settings.sim.label', 'change simulator', 'Simulator wechseln', 'cambiar simulador', 'trocar simulador'],
  ['obs-sources', 'control.settings.obs.sources.label', 'scene collection', 'Szenensammlung', 'colección de escenas', 'coleção de cenas'],
  ['scenes', 'control.scfg.defaults.head', 'km/h', 'km/h', 'km/h', 'km/h'],
  ['scenes', 'control.scfg.names.head', 'lap time decimals', 'Rundenzeiten Nachkommastellen', 'decimales tiempos de vuelta', 'casas decimais tempos de volta'],
  ['scenes', 'control.ovf.stings.head', 'stinger', 'Stinger', 'stinger', 'stinger'],
  ['themes', '', 'animation speed', 'Animation', 'velocidad de la animación', 'velocidade da animação'],
  ['themes', '', 'background', 'Hintergrund', 'fondo', 'fundo'],
  ['scenes', 'control.settings.scene.presets.label', 'preset', 'Vorlage', 'conjunto', 'predefinição'],
  ['scenes', 'control.ovf.dc.head', 'lower third', 'Bauchbinde', 'rótulo', 'tarja'],
  ['scenes', 'control.ovf.lb.head', 'tower', 'Turm', 'torre', 'torre'],
  ['scenes', 'control.ovf.lb.head', 'columns', 'Spalten', 'columnas', 'colunas'],
  ['scenes', 'control.ovf.lb.head', 'class', 'Klasse', 'clase', 'classe'],
  ['scenes', 'control.ovf.lb.head', 'interval', 'Abstand', 'diferencia', 'diferença'],
  ['scenes', 'control.ovf.sponsor.head', 'logo', 'Logo', 'logo', 'logo'],
  ['scenes', 'control.ovf.sponsor.head', 'advert', 'Werbung', 'publicidad', 'publicidade'],
  ['scenes', 'control.scfg.names.head', 'surname', 'Nachname', 'apellido', 'sobrenome'],
  ['scenes', 'control.scfg.names.head', 'decimals', 'Nachkommastellen', 'decimales', 'casas decimais'],
  ['scenes', 'control.scfg.rotation.head', 'team name', 'Teamname', 'nombre del equipo', 'nome da equipe'],
  ['scenes', 'control.scfg.popups.head', 'fastest lap', 'schnellste Runde', 'vuelta rápida', 'volta mais rápida'],
  ['scenes', 'control.scfg.popups.head', 'radio', 'Funk', 'radio', 'rádio'],
  ['scenes', 'control.ovf.pit.head', 'pit stop', 'Boxenstopp', 'parada en boxes', 'pit stop'],
  ['scenes', 'control.ovf.podium.head', 'podium', 'Podium', 'podio', 'pódio'],
  ['scenes', 'control.ovf.grid.head', 'grid', 'Startaufstellung', 'parrilla', 'grid'],
  ['scenes', 'control.ovf.tm.head', 'map', 'Karte', 'mapa', 'mapa'],
  ['scenes', 'control.ovf.tel.head', 'speed', 'Geschwindigkeit', 'velocidad', 'velocidade'],
  ['scenes', 'control.ovf.stings.head', 'wipe', 'Übergang', 'transición', 'transição'],
])('"%s" %s is found by %s, %s, %s and %s', (section, labelKey, ...words) => {
  // The words are matched to the languages by position, so the columns must keep the order of
  // languageOptions. A language without a column has no words to search for and counts as missed.
  const missed = languageOptions.filter(({ value }, index) => {
    const hits = search(words[index] ?? '', value)?.hits.get(section);
    // With an empty labelKey the section alone has to be found, and its list of hits may be empty.
    // Otherwise one hit must carry the row's label as it reads in the language searched in.
    return !hits || (labelKey && !hits.some(({ label }) => label === translateIn(value, labelKey)));
  });
  // Comparing with an empty list, not a count, makes a failure name the languages that missed.
  expect(missed).toEqual([]);
});

test('a section that its own name finds best opens without a row', () => {
  // A row is kept as a hit only when it scores higher than its section. Where the section itself
  // comes first, `hit` is null and no row is brought into view.
  expect(search('hotkeys')?.best).toEqual({ id: 'hotkeys', hit: null });
  // The other way round: the row scores above the name of its section, so it is handed over along
  // with the id.
  expect(search('sign out')?.best).toMatchObject({ id: 'account', hit: { label: 'Sign out' } });
  // Letters in the middle of a title must count less than a whole word.
  expect(search('light')?.best, 'not “Highlights”').toMatchObject({ id: 'appearance' });
  // Search terms weigh 1, but 0.9 for a row that is marked as coming later, which decides between
  // rows that share a term.
  expect(search('csv')?.best, 'not rounds: they are there with a championship only').toMatchObject({
    hit: { label: 'Driver list' },
  });
  const hotkeys = search('driver card')?.hits.get('hotkeys');
  // Only the label is compared, and the hit may stand anywhere in the list.
  expect(hotkeys).toContainEqual(expect.objectContaining({ label: 'Driver card: on or off' }));
  // A dash and spaces leave no word to search for, which gives null and not an empty result.
  expect(search(' – ')).toBeNull();
});

// A form row of the scenes leads to its group by sceneQuery and to the row by focus. Beside the
// sources, focus is the title of the form's card, even for a row. The card called "Title fight"
// weighs 1 and a row only 0.6, so the card comes first.
test.each([
  ['stopwatch', 'scenes', { sceneQuery: 'Leaderboard', focus: 'Stopwatch at the fastest lap' }],
  ['wave-around', 'obs-sources', { focus: 'Free pass and wave around' }],
  ['title fight', 'obs-sources', { label: 'Title fight', focus: 'Title fight' }],
])('"%s" finds the form that is called so or has such a row', async (words, section, hit) => {
  const entries = settingsEntries((key) => translateIn('en', key), true, await readFormLabels());
  // Hits are in order of score, so the first is the best of its section.
  expect(searchSettings(entries, words)?.hits.get(section)?.[0]).toMatchObject(hit);
});
