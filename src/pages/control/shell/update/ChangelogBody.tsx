/*
 * Draws release notes as React elements. parseChangelog finds the blocks and the bold spans, and
 * each kind of block gets its tags here, with lists nested one level deep. The text goes in as
 * React children, so tags written in the notes appear as plain characters.
 */
import { parseChangelog, type Span } from './parseChangelog.ts';
import './update.css';

/** Release notes with their headings, lists and bold words. */
export function ChangelogBody({ text }: { text: string }) {
  return (
    <div className="upd-notes">
      {parseChangelog(text).map((block, index) => {
        // biome-ignore-start lint/suspicious/noArrayIndexKey: the notes of a version never change.
        if (block.kind === 'heading') {
          // Headings move down one level, so "#" becomes h2 and "###" becomes h4. The cast holds
          // because a block's level is 1, 2 or 3.
          const Heading = `h${block.level + 1}` as 'h2' | 'h3' | 'h4';
          return (
            <Heading key={index}>
              <Spans spans={block.spans} />
            </Heading>
          );
        }
        if (block.kind === 'paragraph') {
          return (
            <p key={index}>
              <Spans spans={block.spans} />
            </p>
          );
        }
        // Headings and paragraphs have returned above, which leaves TypeScript with the list.
        return (
          <ul key={index}>
            {block.items.map((item, place) => (
              <li key={place}>
                <Spans spans={item.spans} />
                {item.children.length > 0 && (
                  <ul>
                    {item.children.map((spans, child) => (
                      <li key={child}>
                        <Spans spans={spans} />
                      </li>
                    ))}
                  </ul>
                )}
              </li>
            ))}
          </ul>
        );
        // biome-ignore-end lint/suspicious/noArrayIndexKey: see above.
      })}
    </div>
  );
}

function Spans({ spans }: { spans: readonly Span[] }) {
  // React wants keys for the elements in an array but not for strings, so plain text goes without
  // one.
  return spans.map(({ text, bold }, index) => (bold ? <strong key={index}>{text}</strong> : text));
}
