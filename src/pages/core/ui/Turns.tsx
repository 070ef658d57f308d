/** Words that take turns in one place, which is as wide as the longest of them. */
export function Turns({ words, now }: { words: readonly string[]; now: number }) {
  return (
    <span className="ui-turns">
      {words.map((word, index) => (
        <span key={index} className={index === now ? 'now' : ''}>
          {word}
        </span>
      ))}
    </span>
  );
}
