/*
 * Renders a fixed list of addresses as a three-column help table, with one row for each entry
 * whose group matches the prop. Descriptions are held as text keys and looked up at render, while
 * path and method are printed as they stand in the list. The path is also the React key of its
 * row, so two entries shown together must not share a path, even if their methods differ.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../helpTexts.ts';
import { HelpTable } from './HelpTable.tsx';

interface Endpoint {
  readonly path: string;
  readonly method: 'GET' | 'POST';
  /** Key of the text. */
  readonly does: string;
  /**
   * The one group there is, and also the default of the prop, so a table without the prop shows
   * the whole list.
   */
  readonly group: 'controller';
}

// biome-ignore format: one address a line
const endpoints: readonly Endpoint[] = [
  { path: '/api/control/commands', method: 'GET', does: 'control.help.endpoints.commands', group: 'controller' },
  { path: '/api/control/run/<id>', method: 'GET', does: 'control.help.endpoints.run', group: 'controller' },
  { path: '/api/director/live', method: 'GET', does: 'control.help.endpoints.live', group: 'controller' },
  { path: '/api/director/cam-next-on-track', method: 'GET', does: 'control.help.endpoints.next', group: 'controller' },
  { path: '/api/director/cameras', method: 'GET', does: 'control.help.endpoints.cameras', group: 'controller' },
  { path: '/api/health', method: 'GET', does: 'control.help.endpoints.health', group: 'controller' },
];

/** What other programs can ask for. */
export function HelpEndpointsTable({ group = 'controller' }: { group?: Endpoint['group'] }) {
  const t = useTranslate();
  return (
    <HelpTable
      heads={[
        'control.help.endpoints.col.endpoint',
        'control.help.endpoints.col.method',
        'control.help.endpoints.col.does',
      ]}
    >
      {endpoints
        .filter((endpoint) => endpoint.group === group)
        .map(({ path, method, does }) => (
          <tr key={path}>
            <td>
              <code>{path}</code>
            </td>
            <td>
              <code>{method}</code>
            </td>
            <td>{t(does)}</td>
          </tr>
        ))}
    </HelpTable>
  );
}
