// The pages of the help. Their texts are written as plain lines: "# " begins a heading, "- " and "1. " an item of a
// list, "@" names a table that follows the running program; **bold** and `keys` stand inside a line.
import { Fragment, type ReactElement, type ReactNode } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { HelpEndpointsTable } from '../widgets/HelpEndpointsTable.tsx';
import { HelpLiveTimingTable } from '../widgets/HelpLiveTimingTable.tsx';
import { HelpNoticesButton } from '../widgets/HelpNoticesButton.tsx';
import { HelpObsScenesTable, HelpOverlaysTable } from '../widgets/HelpOverlaysTable.tsx';
import { HelpShortcutsTable } from '../widgets/HelpShortcutsTable.tsx';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export interface HelpSection {
  /** Also of its element on the page. Links from elsewhere name it. */
  readonly id: string;
  readonly title: string;
  /** Further words that find it. */
  readonly keywords: string;
  readonly body: ReactNode;
}

const ids = [
  'first-show',
  'obs',
  'app-navigation',
  'overlays',
  'pylon-extras',
  'live-timing',
  'shortcuts',
  'auto-director',
  'themes-language',
  'series-profiles',
  'league',
  'sponsors',
  'heavy-videos',
  'controller',
  'trouble',
  'notices',
];

const widgets: Readonly<Record<string, ReactElement>> = {
  '@obsScenes': <HelpObsScenesTable />,
  '@overlays': <HelpOverlaysTable />,
  '@liveTiming': <HelpLiveTimingTable />,
  '@shortcuts': <HelpShortcutsTable />,
  '@endpoints': <HelpEndpointsTable />,
  '@notices': <HelpNoticesButton />,
};

/** In the language of `t`; what it lacks is English. */
export function helpSections(t: Translate): readonly HelpSection[] {
  return ids.map((id) => ({
    id,
    title: t(`control.help.section.${id}.title`),
    keywords: t(`control.help.section.${id}.keywords`),
    body: bodyOf(t(`control.help.section.${id}.body`)),
  }));
}

function bodyOf(text: string): ReactNode {
  const blocks: { kind: 'ul' | 'ol' | 'one'; lines: string[] }[] = [];
  for (const line of text.split('\n')) {
    const kind = line.startsWith('- ') ? 'ul' : /^\d+\. /.test(line) ? 'ol' : 'one';
    const last = blocks.at(-1);
    if (last?.kind === kind && kind !== 'one') last.lines.push(line);
    else blocks.push({ kind, lines: [line] });
  }
  return blocks.map(({ kind: List, lines }, index) => {
    const [first = ''] = lines;
    if (List !== 'one') {
      return (
        <List key={index}>
          {lines.map((line) => (
            <li key={line}>{withMarks(line.replace(/^(?:-|\d+\.) /, ''))}</li>
          ))}
        </List>
      );
    }
    const widget = widgets[first];
    if (widget) return <Fragment key={index}>{widget}</Fragment>;
    if (!first.startsWith('# ')) return <p key={index}>{withMarks(first)}</p>;
    return (
      <h3 key={index} className="help-h3">
        {first.slice(2)}
      </h3>
    );
  });
}

function withMarks(text: string): ReactNode {
  return text.split(/(\*\*.+?\*\*|`.+?`)/).map((part, index) => {
    if (part.startsWith('**')) return <b key={index}>{part.slice(2, -2)}</b>;
    return part.startsWith('`') ? <code key={index}>{part.slice(1, -1)}</code> : part;
  });
}
