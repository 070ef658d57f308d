/*
 * Supplies the default race control wording for each broadcast language: sentence templates with
 * placeholders, the penalties offered for them, and the words for naming one or several cars. The
 * languages share the same five template ids in the same order, while labels and texts are
 * translated. Within a language the parts depend on each other's grammar, so a template and the
 * words that fill it have to be changed together.
 */
import type { SceneConfig } from '../scene/sceneConfig.ts';

export interface StewardTemplate {
  id: string;
  /**
   * The built-in texts use {cars} throughout, {penalty} in the penalty template alone, and {lap}
   * nowhere.
   */
  label: string;
  /** Holds {cars}, {penalty} and {lap}. */
  text: string;
}

/**
 * Taken from the scene configuration without its empty case, so a language added there won't
 * compile until stewardWords has an entry for it.
 */
type Language = NonNullable<SceneConfig['language']>;

interface StewardWords {
  /**
   * Each penalty has to fit its own language's sentence. The English template adds the word
   * itself, so "5-second time" reads "will receive a 5-second time penalty"; the German one ends
   * after {penalty}, so its entries are complete nouns.
   */
  readonly templates: readonly StewardTemplate[];
  /** Offered for {penalty}. */
  readonly penalties: readonly string[];
  /**
   * The case and article follow from where {cars} stands. English may open a sentence with it,
   * hence "Car"; Spanish and Portuguese put it after a preposition, hence "el coche" and "o carro"
   * in lower case with the article.
   */
  readonly car: string;
  readonly cars: string;
  readonly and: string;
}

/**
 * Turns rows of id, label and text into records. The tuple type catches a missing part, but not a
 * swapped label and text, as both are strings.
 */
const templates = (all: readonly (readonly [id: string, label: string, text: string])[]) =>
  all.map(([id, label, text]): StewardTemplate => ({ id, label, text }));

/** What race control says while the league has no templates of its own. Viewers read it: by the broadcast's language. */
export const stewardWords: Readonly<Record<Language, StewardWords>> = {
  en: {
    templates: templates([
      ['noted', 'Noted', 'Incident involving {cars} has been noted.'],
      ['investigation', 'Under investigation', 'Incident involving {cars} is under investigation.'],
      ['nfa', 'No further action', 'Incident involving {cars}: no further action.'],
      ['after-race', 'Decided after the race', 'Incident involving {cars} will be decided after the race.'],
      ['penalty', 'Penalty', '{cars} will receive a {penalty} penalty.'],
    ]),
    penalties: [
      'drive-through',
      'stop-and-go',
      '5-second time',
      '10-second time',
      '30-second stop-and-hold',
      '1-lap',
      'post-race time',
      'grid',
    ],
    car: 'Car',
    cars: 'Cars',
    and: 'and',
  },
  de: {
    templates: templates([
      ['noted', 'Vermerkt', 'Vorfall mit {cars} wurde vermerkt.'],
      ['investigation', 'Wird untersucht', 'Vorfall mit {cars} wird untersucht.'],
      ['nfa', 'Keine weiteren Maßnahmen', 'Vorfall mit {cars}: keine weiteren Maßnahmen.'],
      ['after-race', 'Nach dem Rennen', 'Über den Vorfall mit {cars} wird nach dem Rennen entschieden.'],
      ['penalty', 'Strafe', 'Strafe für {cars}: {penalty}.'],
    ]),
    penalties: [
      'Durchfahrtsstrafe',
      'Stop-and-go-Strafe',
      '5 Sekunden Zeitstrafe',
      '10 Sekunden Zeitstrafe',
      'Stopp mit 30 Sekunden Standzeit',
      'eine Runde',
      'Zeitstrafe nach dem Rennen',
      'Startplatzstrafe',
    ],
    car: 'Auto',
    cars: 'Autos',
    and: 'und',
  },
  es: {
    templates: templates([
      ['noted', 'Registrado', 'Se ha registrado el incidente con {cars}.'],
      ['investigation', 'Bajo investigación', 'Incidente con {cars} bajo investigación.'],
      ['nfa', 'Sin más medidas', 'Incidente con {cars}: sin más medidas.'],
      ['after-race', 'Después de la carrera', 'El incidente con {cars} se decidirá después de la carrera.'],
      ['penalty', 'Sanción', 'Sanción para {cars}: {penalty}.'],
    ]),
    penalties: [
      'drive-through',
      'stop and go',
      '5 segundos',
      '10 segundos',
      'parada de 30 segundos',
      'una vuelta',
      'tiempo añadido tras la carrera',
      'pérdida de puestos en la parrilla',
    ],
    car: 'el coche',
    cars: 'los coches',
    and: 'y',
  },
  'pt-BR': {
    templates: templates([
      ['noted', 'Registrado', 'Incidente com {cars} registrado.'],
      ['investigation', 'Sob investigação', 'Incidente com {cars} sob investigação.'],
      ['nfa', 'Sem outras medidas', 'Incidente com {cars}: sem outras medidas.'],
      ['after-race', 'Depois da corrida', 'O incidente com {cars} será decidido depois da corrida.'],
      ['penalty', 'Punição', 'Punição para {cars}: {penalty}.'],
    ]),
    penalties: [
      'drive-through',
      'stop and go',
      '5 segundos',
      '10 segundos',
      'parada de 30 segundos',
      'uma volta',
      'tempo somado após a corrida',
      'perda de posições no grid',
    ],
    car: 'o carro',
    cars: 'os carros',
    and: 'e',
  },
};
