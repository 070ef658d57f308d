// The messages that race control sends to viewers and drivers, with the car numbers, the penalty and the lap filled in.
import { MAX_BROADCAST_LENGTH } from '#common/domain/chat.ts';
import { stewardWords } from '#common/domain/league/stewardTemplates.ts';

export interface StewardFill {
  carNumbers: readonly string[];
  penalty?: string;
  lap?: string;
}

type Placeholder = 'cars' | 'penalty' | 'lap';

/** `missing`: the placeholders that nothing was chosen for. */
export function fillStewardTemplate(
  template: string,
  { carNumbers, penalty = '', lap = '' }: StewardFill,
  language: keyof typeof stewardWords = 'en',
): { text: string; missing: Placeholder[] } {
  const values = { cars: carsText(carNumbers, language), penalty: collapsed(penalty), lap: collapsed(lap) };
  const missing = new Set<Placeholder>();
  // A name in braces that isn't one of the three vanishes without being reported. `Object.hasOwn`
  // keeps inherited names such as `toString` from passing as one.
  const text = template.replace(/\{([^{}]*)\}/g, (_, name: string) => {
    if (!Object.hasOwn(values, name)) return '';
    const value = values[name as Placeholder];
    if (!value) missing.add(name as Placeholder);
    return value;
  });
  // Closes the gaps that empty placeholders leave. An empty text stays empty, as `charAt(0)` is
  // then '' too.
  const sentence = collapsed(text);
  return { text: sentence.charAt(0).toUpperCase() + sentence.slice(1), missing: [...missing] };
}

/**
 * Measures the message with its white space collapsed; an empty one doesn't fit, although `over`
 * is 0.
 */
export function checkStewardMessage(message: string): { fits: boolean; length: number; over: number } {
  const { length } = collapsed(message);
  const over = Math.max(0, length - MAX_BROADCAST_LENGTH);
  return { fits: length > 0 && over === 0, length, over };
}

/** "Car #7", "Cars #7, #12 and #99". */
function carsText(carNumbers: readonly string[], language: keyof typeof stewardWords): string {
  const { car, cars, and } = stewardWords[language];
  const numbers = carNumbers.map((carNumber) => carNumber.trim().replace(/^#/, '').trim()).filter(Boolean);
  // Doubles are dropped only after the trimming and the loss of the #, so "7" and " #7" count as
  // one car.
  const named = [...new Set(numbers)].map((carNumber) => `#${carNumber}`);
  // No car gives '', which makes `fillStewardTemplate` report `cars` as missing.
  if (named.length < 2) return named.map((one) => `${car} ${one}`).join('');
  return `${cars} ${named.slice(0, -1).join(', ')} ${and} ${named.at(-1)}`;
}

function collapsed(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}
