// Words on air that stand beside a value or for a missing one. Graphics keep them as they are written, in one language:
// they get theirs when the graphic is made.
import { docLanguages, type GraphicDesign } from '../document/format/document.ts';
import type { GraphicElement } from '../document/format/elements.ts';
import { forEachElement } from '../document/format/forEachElement.ts';
import { layerNames } from './layerNames.ts';

export type DocLanguage = (typeof docLanguages)[number];

/** "{}" stands for the value. */
// biome-ignore format: one text a line
const texts: Readonly<Record<string, readonly [de: string, es: string, pt: string]>> = {
  '{} LAPS': ['{} RUNDEN', '{} VUELTAS', '{} VOLTAS'],
  'OF {}': ['VON {}', 'DE {}', 'DE {}'],
  'FOR {}': ['UM {}', 'POR {}', 'POR {}'],
  'FOR {} LAPS': ['FÜR {} RUNDEN', 'POR {} VUELTAS', 'POR {} VOLTAS'],
  'BEST {}': ['BESTE {}', 'MEJOR {}', 'MELHOR {}'],
  'BEST  {}': ['BESTE  {}', 'MEJOR  {}', 'MELHOR  {}'],
  '{} PTS': ['{} PKT.', '{} PTS', '{} PTS'],
  '-{} to the leader': ['-{} zur Spitze', '-{} del líder', '-{} do líder'],
  Championship: ['Meisterschaft', 'Campeonato', 'Campeonato'],
  'No standings yet': ['Noch keine Wertung', 'Aún no hay clasificación', 'Nenhuma classificação ainda'],
  'NO CARS ON PIT ROAD': ['KEINE AUTOS AN DER BOX', 'NINGÚN COCHE EN BOXES', 'NENHUM CARRO NOS BOXES'],
  'Waiting for drivers': ['Warten auf Fahrer', 'Esperando a los pilotos', 'Aguardando os pilotos'],
  'Waiting for classification': ['Warten auf das Ergebnis', 'Esperando el resultado', 'Aguardando o resultado'],
  'waiting for results…': ['warten auf Ergebnisse …', 'esperando los resultados…', 'aguardando os resultados…'],
  'waiting for telemetry…': ['warten auf Telemetrie …', 'esperando la telemetría…', 'aguardando a telemetria…'],
};

/** A copy whose fixed words, and the names of its layers, are in the language of the broadcast. */
export function wordedIn(language: DocLanguage, design: GraphicDesign): GraphicDesign {
  const copy = structuredClone(design);
  const place = docLanguages.indexOf(language) - 1;
  if (place >= 0)
    forEachElement(copy.elements, (element) => {
      reword(element, (words) => texts[words]?.[place] ?? words);
      const name = layerNames[element.name ?? '']?.[place];
      if (name) Object.assign(element, { name });
    });
  return copy;
}

function reword(element: GraphicElement, say: (words: string) => string): void {
  if (element.type === 'dataText') {
    const { prefix = '', suffix = '', fallback } = element;
    const [before, after] = say(`${prefix}{}${suffix}`).split('{}');
    Object.assign(element, before && { prefix: before }, after && { suffix: after });
    if (typeof fallback === 'object' && fallback.mode === 'text')
      Object.assign(element, { fallback: { mode: 'text', text: say(fallback.text) } });
  } else if ('emptyText' in element && element.emptyText) {
    Object.assign(element, { emptyText: say(element.emptyText) });
  }
}
