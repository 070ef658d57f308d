/** Where each state has its lamp: so it is told by its place as well as by its colour. */
const places = {
  green: 0,
  yellow: 1,
  sc: 2,
  penalty: 2,
  white: 3,
  purple: 3,
  chq: 4,
  chequer: 4,
  red: 5,
} as const;

const lamps = [0, 1, 2, 3, 4, 5];

/** A row of dark signal lamps, one of them lit in the colour of the tone. */
export function FerroLamps({ tone }: { tone: keyof typeof places | null }) {
  const lit = tone === null ? -1 : places[tone];
  return (
    <span className="ferro-lamps" data-slot="lamp" aria-hidden="true">
      {lamps.map((lamp) => (
        <i key={lamp} className={lamp === lit ? 'is-lit' : undefined} />
      ))}
    </span>
  );
}
