/*
 * Draws the outlined icons and then the filled ones, each with its name as a tooltip, and narrows
 * both sets by one search text.
 */
import { useState } from 'react';
import { FilledIcon, Icon } from '../../core/ui/Icon.tsx';
import { iconFills, iconOutlines } from '../../core/ui/iconShapes.ts';
import type { FilledIconName, IconName } from '../../core/ui/icons.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';

/**
 * Object.keys gives plain strings, so the cast is what lets Icon take them. It holds as long as
 * the shape table has no key outside the type. Read once at load, as the tables don't depend on
 * the search.
 */
const outlines = Object.keys(iconOutlines) as IconName[];
const fills = Object.keys(iconFills) as FilledIconName[];

export function Icons() {
  // Every name includes the empty string, so all icons show at the start. The match is
  // case-sensitive and works anywhere in a name; spaces typed around the word count too.
  const [wanted, setWanted] = useState('');
  return (
    <div className="kit-stack">
      <SearchField label="Search icons" value={wanted} onChange={setWanted} />
      <div className="kit-icons">
        {outlines
          .filter((name) => name.includes(wanted))
          .map((name) => (
            <span key={name} title={name}>
              <Icon name={name} size={20} />
            </span>
          ))}
        {fills
          .filter((name) => name.includes(wanted))
          .map((name) => (
            <span key={name} title={`${name}, filled`}>
              <FilledIcon name={name} size={20} />
            </span>
          ))}
      </div>
    </div>
  );
}
