/*
 * Puts the template browser on a page of its own, starting with the query it was given; a pick is
 * turned into an intent by graphicIntentFor and goTo opens the editor with it.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { goTo } from '../../state/intent.ts';
import { graphicIntentFor } from '../../templates/startFromChoice.ts';
import { TemplateBrowser } from '../../templates/TemplateBrowser.tsx';
import { PageHeading } from '../PageHeading.tsx';

/** Everything that a graphic can begin from. */
export function Templates({ query }: { query: string }) {
  const t = useTranslate();
  return (
    <>
      <PageHeading title={t('control.studio.nav.templates')} hint={t('control.studio.templates.sub')} />
      <div className="hub-body">
        <TemplateBrowser
          view="page"
          initialQuery={query}
          onPick={(choice) => void goTo({ editor: graphicIntentFor(choice) })}
        />
      </div>
    </>
  );
}
