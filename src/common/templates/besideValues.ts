// Words of ready graphics that stand beside a value or for a missing one. A graphic holds them in the language that it is
// written in; on air they follow that of the broadcast, as long as nobody has changed them.
import { type DocLanguage, docLanguages } from '../document/format/document.ts';
import type { GraphicElement } from '../document/format/elements.ts';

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

/** The element with the ready words of the other language; what somebody has written himself stays. */
export function besideValues<E extends GraphicElement>(element: E, from: DocLanguage, to: DocLanguage): E {
  const say = (words: string) => sayIn(words, from, to);
  if (element.type === 'dataText') {
    const { prefix = '', suffix = '', fallback } = element;
    const written = `${prefix}{}${suffix}`;
    const said = say(written);
    const [before, after] = said.split('{}');
    const missing = typeof fallback === 'object' && fallback.mode === 'text' ? fallback.text : '';
    const saidMissing = say(missing);
    if (said === written && saidMissing === missing) return element;
    return {
      ...element,
      ...(before && { prefix: before }),
      ...(after && { suffix: after }),
      ...(saidMissing !== missing && { fallback: { mode: 'text', text: saidMissing } }),
    };
  }
  if (!('emptyText' in element && element.emptyText)) return element;
  const emptyText = say(element.emptyText);
  return emptyText === element.emptyText ? element : { ...element, emptyText };
}

function sayIn(words: string, from: DocLanguage, to: DocLanguage): string {
  const [written, wanted] = [docLanguages.indexOf(from), docLanguages.indexOf(to)];
  const known = all.find((versions) => versions[written] === words);
  return known?.[wanted] || words;
}

const all = Object.entries(texts).map(([english, others]) => [english, ...others]);
