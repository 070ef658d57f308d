/*
 * Draws one list item per group of change lines and counts those groups by the same function, so a
 * number shown elsewhere agrees with the list.
 */
import { Count } from '../../core/ui/Badge.tsx';
import type { ChangeLine } from './model.ts';

/** One entry for each thing that changes, with all that changes about it. */
export function ChangeList({ changes }: { changes: readonly ChangeLine[] }) {
  return (
    <ul className="pub-changes">
      {entriesOf(changes).map(([id, lines]) => (
        <li key={id}>
          <div>
            {lines.map((line) => (
              <p key={line.id}>{line.text}</p>
            ))}
          </div>
          {lines.length > 1 && <Count value={lines.length} />}
        </li>
      ))}
    </ul>
  );
}

export function countChanges(changes: readonly ChangeLine[]): number {
  return entriesOf(changes).length;
}

function entriesOf(changes: readonly ChangeLine[]): readonly (readonly [string, readonly ChangeLine[]])[] {
  // Lines a (group g), b (no group) and c (group g) give two entries: g with a and c, then b.
  return [...Map.groupBy(changes, ({ id, group }) => group ?? id)];
}
