// Reads the simulator's session text. It looks like YAML, but drivers' names stand in it as they are, with colons,
// quotes and signs that break YAML readers.

export interface SessionSection {
  [key: string]: string | SessionSection | SessionSection[];
}

export function parseSessionText(source: string): SessionSection {
  const top: SessionSection = {};
  /** From the outermost to the one being read, with the indentation of their keys. */
  const open = [{ indent: 0, section: top, key: '' }];

  for (const line of source.split(/\r?\n/)) {
    const [, blanks, dash, key, value = ''] = /^( *)(- +)?([^:\s][^:]*):(?: (.*))?$/.exec(line) ?? [];
    if (blanks === undefined || key === undefined) continue;
    let indent = blanks.length;
    while (open.length > 1 && (open.at(-1)?.indent ?? 0) > indent) open.pop();
    let parent = open.at(-1) ?? { indent: 0, section: top, key: '' };
    if (dash || indent > parent.indent) {
      // An item of the list, or the first key of the section, that the last key names.
      const section: SessionSection = {};
      const before = parent.section[parent.key];
      if (!dash) parent.section[parent.key] = section;
      else if (Array.isArray(before)) before.push(section);
      else parent.section[parent.key] = [section];
      indent += dash?.length ?? 0;
      parent = { indent, section, key };
      open.push(parent);
    }
    parent.section[key] = unquoted(value.trim());
    parent.key = key;
  }
  return top;
}

/** One part of the text as it is, to see whether it changed. */
export function sourceOf(source: string, part: string): string {
  const start = `\n${source}`.indexOf(`\n${part}:`);
  const end = source.slice(start).search(/\n(?=\S)/);
  return start < 0 ? '' : source.slice(start, end < 0 ? undefined : start + end);
}

export function textOf(section: SessionSection | undefined, key: string): string {
  const value = section?.[key];
  return typeof value === 'string' ? value : '';
}

/** Units behind the number are left out; null when there is none. */
export function numberOf(section: SessionSection | undefined, key: string): number | null {
  const value = Number.parseFloat(textOf(section, key));
  return Number.isFinite(value) ? value : null;
}

export function sectionOf(section: SessionSection | undefined, key: string): SessionSection | undefined {
  const value = section?.[key];
  return typeof value === 'object' && !Array.isArray(value) ? value : undefined;
}

export function listOf(section: SessionSection | undefined, key: string): SessionSection[] {
  const value = section?.[key];
  return Array.isArray(value) ? value : [];
}

function unquoted(text: string): string {
  return /^"([^"]*)"$/.exec(text)?.[1] ?? text;
}
