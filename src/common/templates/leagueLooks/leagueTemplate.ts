// The graphics that every league look has: what they are called and good for is the same in all of them.
import type { GraphicElement } from '../../document/format/elements.ts';
import { asOne } from '../kit/elements.ts';
import { template } from '../kit/template.ts';
import type { InFour, LibraryTemplate, TemplatePurpose } from '../types.ts';

/**
 * What one sort of graphic brings along for every league. Apart from the name, it goes into the
 * template unchanged.
 */
interface Kind {
  /** The league's name stands in the place of "%". */
  readonly name: InFour;
  /**
   * Taken as it stands: "%" is replaced in names only, so one written here would show up.
   */
  readonly about: InFour;
  readonly purpose: TemplatePurpose;
  /**
   * Left out, the document gets no stagger and its elements enter without a step between them, as
   * with the status strip and the corner bug.
   */
  readonly staggerMs?: number;
}

// biome-ignore format: one text a line
const kinds = {
  Leaderboard: {
    name: ['% leaderboard', '%-Rangliste', 'Torre de tiempos %', 'Torre de tempos %'],
    about: ['The first 18 cars with their gaps to the leader', 'Die ersten 18 Autos mit ihrem Rückstand zur Spitze', 'Los primeros 18 coches con su diferencia con el líder', 'Os primeiros 18 carros com a diferença para o líder'],
    purpose: 'timing',
    staggerMs: 30,
  },
  LowerThird: {
    name: ['% lower third', '%-Bauchbinde', 'Rótulo %', 'Tarja %'],
    about: ['Names the driver on screen, with number, team and place', 'Nennt den Fahrer im Bild, mit Nummer, Team und Platz', 'Presenta al piloto en pantalla, con número, equipo y puesto', 'Apresenta o piloto na tela, com número, equipe e posição'],
    purpose: 'driver',
    staggerMs: 50,
  },
  StatusStrip: {
    name: ['% status strip', '%-Statusleiste', 'Barra de estado %', 'Barra de status %'],
    about: ['Flag, time left and temperatures, for the whole session', 'Flagge, verbleibende Zeit und Temperaturen, die ganze Session lang', 'Bandera, tiempo restante y temperaturas, durante toda la sesión', 'Bandeira, tempo restante e temperaturas, durante toda a sessão'],
    purpose: 'session',
  },
  FlagBanner: {
    name: ['% flag banner', '%-Flaggenbanner', 'Aviso de bandera %', 'Faixa de bandeira %'],
    about: ['Tells the flag of the session for as long as it is on air', 'Meldet die Flagge der Session, solange es auf Sendung ist', 'Anuncia la bandera de la sesión mientras está al aire', 'Anuncia a bandeira da sessão enquanto está no ar'],
    purpose: 'events',
    staggerMs: 50,
  },
  Battle: {
    name: ['% battle', '%-Duell', 'Duelo %', 'Disputa %'],
    about: ['Comes up by itself when the driver on screen catches the next car of the class', 'Erscheint von selbst, wenn der Fahrer im Bild das nächste Auto seiner Klasse einholt', 'Aparece solo cuando el piloto en pantalla alcanza al siguiente coche de su clase', 'Aparece sozinho quando o piloto na tela alcança o próximo carro da classe'],
    purpose: 'events',
    staggerMs: 30,
  },
  CornerBug: {
    name: ['% corner bug', '%-Eckenlogo', 'Logo en la esquina %', 'Logo no canto %'],
    about: ['The league’s name and the place of the driver on screen, all the time', 'Der Name der Liga und der Platz des Fahrers im Bild, die ganze Zeit', 'El nombre de la liga y el puesto del piloto en pantalla, todo el tiempo', 'O nome da liga e a posição do piloto na tela, o tempo todo'],
    purpose: 'session',
  },
} as const satisfies Record<string, Kind>;

/**
 * Joins a league and a kind into a template: "Plov" and "Battle" give the id "plovBattle", the
 * category "plovLook" and a label key that ends in "plovBattle". Renaming a league or a kind
 * therefore changes ids and text keys too. Callers bring finished elements, usually from derive,
 * with ids that are already their own.
 */
export function leagueTemplate(
  league: 'Tamsar' | 'Plov' | 'Rastil' | 'Drovan',
  kind: keyof typeof kinds,
  elements: readonly GraphicElement[],
): LibraryTemplate {
  // toLowerCase returns a plain string; the cast keeps the exact words, so that the category is
  // checked against the known ones.
  const look = league.toLowerCase() as Lowercase<typeof league>;
  // The annotation widens the entry: without it, staggerMs couldn't be read from kinds that have
  // none.
  const { name, ...spec }: Kind = kinds[kind];
  // The order of the four languages is fixed by position alone, here and in the texts above.
  const [en, de, es, pt] = name;
  // Replaces the first "%" only, which is enough for names that have one each.
  const called = (text: string) => text.replace('%', league);
  // The same step goes to the document and to asOne. They have to agree, since delays that hold
  // surfaces together are reckoned from it.
  return template(`${look}${kind}`, {
    ...spec,
    name: [called(en), called(de), called(es), called(pt)],
    category: `${look}Look`,
    elements: asOne(elements, spec.staggerMs),
  });
}
