// The messages that race control sends to all drivers, with the car numbers, the penalty and the lap filled in.

export interface StewardFill {
  carNumbers: readonly string[];
  penalty?: string;
  lap?: string;
}

type Placeholder = 'cars' | 'penalty' | 'lap';

export const stewardPenalties: readonly string[] = [
  'drive-through',
  'stop-and-go',
  '5-second time',
  '10-second time',
  '30-second stop-and-hold',
  '1-lap',
  'post-race time',
  'grid',
];

/** What the simulator's chat takes in a line, less the "/all " before the message. */
export const MAX_MESSAGE_LENGTH = 120 - '/all '.length;

/** `missing`: the placeholders that nothing was chosen for. */
export function fillStewardTemplate(
  template: string,
  { carNumbers, penalty = '', lap = '' }: StewardFill,
): { text: string; missing: Placeholder[] } {
  const values = { cars: carsText(carNumbers), penalty: collapsed(penalty), lap: collapsed(lap) };
  const missing = new Set<Placeholder>();
  const text = template.replace(/\{([^{}]*)\}/g, (_, name: string) => {
    if (!Object.hasOwn(values, name)) return '';
    const value = values[name as Placeholder];
    if (!value) missing.add(name as Placeholder);
    return value;
  });
  return { text: collapsed(text), missing: [...missing] };
}

export function checkStewardMessage(message: string): { fits: boolean; length: number; over: number } {
  const { length } = collapsed(message);
  const over = Math.max(0, length - MAX_MESSAGE_LENGTH);
  return { fits: length > 0 && over === 0, length, over };
}

/** "Car #7", "Cars #7, #12 and #99". */
function carsText(carNumbers: readonly string[]): string {
  const numbers = carNumbers.map((carNumber) => carNumber.trim().replace(/^#/, '').trim()).filter(Boolean);
  const cars = [...new Set(numbers)].map((carNumber) => `#${carNumber}`);
  if (cars.length < 2) return cars.map((car) => `Car ${car}`).join('');
  return `Cars ${cars.slice(0, -1).join(', ')} and ${cars.at(-1)}`;
}

function collapsed(text: string): string {
  return text.replace(/\s+/g, ' ').trim();
}
