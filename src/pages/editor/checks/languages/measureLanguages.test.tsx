/*
 * Lays out small graphics in several languages and checks which texts measureLanguages reports as
 * too long. The first language in the list is the one the graphic was written in, so it sets the
 * baseline for panels and neighbours. The first test covers texts with written translations, the
 * second a bound value whose words come from the language itself.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { pageRuler } from '../../graphic/textRuler.ts';
import { inventedRace } from '../../preview/race/stillRace.ts';
import { measureLanguages } from './measureLanguages.ts';

const panel = (id: string, x: number, y: number, w: number) =>
  ({ id, type: 'panel', frame: { x, y, w, h: 60 }, style: { backgroundRaw: '#102030' } }) as GraphicElement;
/**
 * The frame is 420 px wide whatever panel lies below, so a text can leave its panel without
 * leaving its frame.
 */
const words = (id: string, x: number, y: number, es: string) =>
  ({
    id,
    type: 'text',
    text: 'Host',
    versions: { es },
    frame: { x, y, w: 420, h: 40 },
    style: { fontSize: 30 },
  }) as GraphicElement;

test('a text that leaves its panel or reaches the next text in another language is too long there', async () => {
  // Has to be wider than the 240 px between x 20 and the text at 260, but narrower than the 500 px
  // from x 700 to the end of the wide panel.
  const long = 'Presentadora de la carrera';
  const graphic: GraphicDoc = {
    id: 'g',
    slug: 'g',
    name: 'G',
    box: { w: 1200, h: 600 },
    elements: [
      panel('small', 0, 0, 120),
      words('leaves', 20, 10, long),
      panel('wide', 0, 200, 1200),
      words('reaches', 20, 210, long),
      words('next', 260, 210, 'Rol'),
      words('fits', 700, 210, long),
      words('free', 20, 400, long),
    ],
  };
  const look = { look: null, texts: pageRuler() };
  const found = await measureLanguages(graphic, inventedRace(), defaultSceneConfig, ['en', 'es'], look);
  // An overlap names both of its texts, so 'next' is listed although its own word is short. 'free'
  // has neither panel nor neighbour to lose. The race is drawn twice, but results are kept by
  // language and element, so each text comes up once.
  expect(found.map(({ elementId, language }) => `${elementId} ${language}`)).toEqual([
    'leaves es',
    'reaches es',
    'next es',
  ]);
});

test('the name of the flag is tried in the words of each language, at the finish too', async () => {
  const style = { fontSize: 30 };
  // Taken from the Spanish words with 4 px to spare, so that Spanish just fits and the longer
  // Portuguese name is cut off.
  const room = pageRuler().measure('Bandera a cuadros', style) + 4;
  const flag = {
    id: 'flag',
    type: 'dataText',
    binding: { scope: 'session', field: 'statusFlagLabel' },
    frame: { x: 0, y: 0, w: room, h: 40 },
    fit: 'ellipsis',
    style,
  } as GraphicElement;
  const graphic: GraphicDoc = { id: 'f', slug: 'f', name: 'F', box: { w: 800, h: 100 }, elements: [flag] };
  const look = { look: null, texts: pageRuler() };
  const languages = ['en', 'es', 'pt-BR'] as const;
  const found = await measureLanguages(graphic, inventedRace(), defaultSceneConfig, languages, look);
  expect(found).toEqual([{ language: 'pt-BR', elementId: 'flag', text: 'Bandeira quadriculada' }]);
});
