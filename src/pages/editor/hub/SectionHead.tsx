import { use } from 'react';
import { goTo, type HubPageId } from '../state/intent.ts';
import { KnownPagesContext } from './KnownPagesContext.ts';

interface Props {
  title: string;
  /** Leads to the page that has all of it, once there is such a page. */
  link?: string;
  page?: HubPageId;
}

export function SectionHead({ title, link, page }: Props) {
  const known = use(KnownPagesContext);
  return (
    <header className="hub-section-head">
      <h2 tabIndex={-1}>{title}</h2>
      {link && page && known.includes(page) && (
        <button type="button" className="hub-link" onClick={() => void goTo({ page })}>
          {link}
        </button>
      )}
    </header>
  );
}
