import type { ControlEntry } from '#common/domain/control/controlCatalogue.ts';
import { decodedUri } from '#common/lib/decodedUri.ts';

export interface CommandVisit {
  /** What a button box would ask for, on this server: "/api/director/cam-position?p=3". */
  readonly address: string;
  /** "cam-position p=3". */
  readonly words: string;
  /** Of a command that the catalogue lists. */
  readonly id: string | null;
  readonly action: string | null;
  readonly params: Readonly<Record<string, string>>;
}

/** From "#/command?ask=", which anybody may have written; null for what is no command. */
export function readVisit(hash: string): CommandVisit | null {
  const asked = new URLSearchParams(hash.slice(hash.indexOf('?') + 1)).get('ask') ?? '';
  const [, kind, encoded = '', query = ''] =
    /^\/api\/(director|control\/run)\/([^/?#]+)(?:\?([^#]*))?$/.exec(asked) ?? [];
  if (kind === undefined) return null;
  const name = decodedUri(encoded);
  const params = Object.fromEntries(new URLSearchParams(query));
  const isListed = kind !== 'director';
  return {
    address: asked,
    words: [name, ...Object.entries(params).map(([key, value]) => `${key}=${value}`)].join(' '),
    id: isListed ? name : null,
    action: isListed ? null : name,
    params,
  };
}

/** The command of the catalogue that does exactly this. */
export function commandOf(
  { id, action, params }: CommandVisit,
  commands: readonly ControlEntry[],
): ControlEntry | undefined {
  if (id !== null) return commands.find((command) => command.id === id);
  const asked = JSON.stringify(Object.entries(params).sort());
  return commands.find(
    ({ route }) =>
      route !== 'renderer' &&
      route.action === action &&
      JSON.stringify(Object.entries(route.params ?? {}).sort()) === asked,
  );
}
