/*
 * Draws the templates page of the hub in one of two forms. Without a community the template
 * browser stands alone below the heading; with one, two tabs switch between that browser and what
 * the community shares. Picking a template goes to the graphic editor with an intent made from the
 * choice, while a shared look goes through the callback of `useTakePackage`.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Tabs, tabPanel } from '../../../core/ui/Tabs.tsx';
import { goTo } from '../../state/intent.ts';
import { graphicIntentFor } from '../../templates/startFromChoice.ts';
import { TemplateBrowser } from '../../templates/TemplateBrowser.tsx';
import { PageHeading } from '../PageHeading.tsx';
import { CommunityBrowse } from './CommunityBrowse.tsx';
import { hasCommunity } from './hasCommunity.ts';
import { useTakePackage } from './useTakePackage.ts';

/** Everything that a graphic can begin from, and the looks that others share. */
export function Templates({ query }: { query: string }) {
  const t = useTranslate();
  const [tab, setTab] = useState<'templates' | 'community'>('templates');
  // Called before the early return below, as hooks have to run in the same order at every render.
  const takePackage = useTakePackage();
  const title = t('control.studio.nav.templates');
  // One element for both forms of the page, so that picking works alike in them.
  const templates = (
    <TemplateBrowser
      view="page"
      initialQuery={query}
      onPick={(choice) => void goTo({ editor: graphicIntentFor(choice) })}
    />
  );
  if (!hasCommunity()) {
    return (
      <>
        <PageHeading title={title} hint={t('control.studio.templates.sub')} />
        <div className="hub-body">{templates}</div>
      </>
    );
  }
  // The id given to `Tabs` and to `tabPanel` has to stay the same, as it is what ties the two
  // together.
  return (
    <>
      <PageHeading title={title} />
      <div className="hub-body cm-page">
        <Tabs
          id="hub-templates"
          label={title}
          value={tab}
          tabs={[
            { value: 'templates', label: t('control.studio.community.tab.templates') },
            { value: 'community', label: t('control.studio.community.tab.community') },
          ]}
          onChange={setTab}
        />
        <div {...tabPanel('hub-templates')}>
          {tab === 'templates' ? (
            <>
              <p className="cm-hint">{t('control.studio.templates.sub')}</p>
              {templates}
            </>
          ) : (
            <CommunityBrowse onUse={takePackage} onOpenProjects={() => void goTo({ page: 'projects' })} />
          )}
        </div>
      </div>
    </>
  );
}
