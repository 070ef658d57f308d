/*
 * Draws the cards for kept things that aren't designs, choosing by the project's `kind`.
 * `KeptCard` hands templates and packs to their own components and draws uploads itself, as those
 * can't be opened. All of them share `Face` for picture, name, badge and age, and wrap it in a
 * button only where a click leads somewhere. For a pack, what a click does depends on how many
 * things it can lead to.
 */
import { type ReactNode, useId, useState } from 'react';
import { pluralText } from '../../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { Menu } from '../../../../core/ui/Menu.tsx';
import { hasControlPage, openControlPage } from '../../../../core/windows/controlNavigation.ts';
import { openLook } from '../../../look/openLook.ts';
import { GraphicThumbnail } from '../../../preview/GraphicThumbnail.tsx';
import { goTo } from '../../../state/intent.ts';
import { useStore } from '../../../state/store.ts';
import { graphicIntentFor } from '../../../templates/startFromChoice.ts';
import { useAgo } from '../../cards/DesignCard.tsx';
import type { PackProject, TemplateProject, UploadProject } from './projectList.ts';
import '../pagesTexts.ts';
import './projects.css';

type Kept = TemplateProject | PackProject | UploadProject;

const looksKeys = {
  one: 'control.studio.card.pack.looks.one',
  other: 'control.studio.card.pack.looks.other',
};
const graphicsKeys = {
  one: 'control.studio.card.pack.graphics.one',
  other: 'control.studio.card.pack.graphics.other',
};

/** What was kept and is no design: a template begins one, a pack leads to what it brought, uploads are only shown. */
export function KeptCard({ project }: { project: Kept }) {
  const t = useTranslate();
  if (project.kind === 'template') return <TemplateCard project={project} />;
  // Once both kinds have returned, TypeScript knows the project as an upload, which is what allows
  // `project.upload` and `project.thumb` below.
  if (project.kind === 'pack') return <PackCard project={project} />;
  return (
    <li className="hub-card">
      <div className="hub-card-open">
        <Face
          project={project}
          badge={t(`control.studio.card.upload.${project.upload}`)}
          ago="control.studio.card.addedAgo"
        >
          {project.thumb ? (
            <img src={project.thumb} alt="" loading="lazy" />
          ) : (
            <Icon name={pictureOf[project.upload]} size={26} />
          )}
        </Face>
      </div>
    </li>
  );
}

/**
 * Stands below its use, which works because `KeptCard` reads it only when it renders, after the
 * module has been evaluated.
 */
const pictureOf = { image: 'photo', clip: 'movie' } as const;

/** Its looks open in their studio; its graphics are ready to go on air, among the overlays. */
function PackCard({ project }: { project: PackProject }) {
  const t = useTranslate();
  const language = useLanguage();
  const id = useId();
  // Holds the clicked card and also says whether the menu is open: null means closed.
  const [anchor, setAnchor] = useState<Element | null>(null);
  // What the store lists for this pack at the moment. It may differ from `project.themes`, the
  // number that the line under the card gives.
  const looks = useStore(openLook(), ({ lists }) =>
    lists.bundled.filter(({ bundleId }) => bundleId === project.id),
  );
  // False for a pack without overlays, otherwise a text that serves both as a menu entry and in
  // the line under the card.
  const graphics = project.overlays > 0 && pluralText(language, project.overlays, graphicsKeys);
  // Looks come first, then one entry for all graphics together, and that only where the overlays
  // page exists.
  const choices = [
    ...looks.map((look) => ({
      label: look.theme.name,
      onSelect: async () => {
        // Leaves for the editor only if the look was really opened; otherwise the operator stays
        // here.
        if (await openLook().open({ pack: look })) await goTo({ editor: { kind: 'broadcast' } });
      },
    })),
    ...(graphics && hasControlPage('overlays')
      ? [{ label: graphics, onSelect: () => void openControlPage('overlays') }]
      : []),
  ];
  // No choice gives a plain card, one is carried out on click, more open a menu. Two looks and
  // three overlays make three choices, so the card gets a menu, which lists the first one as well.
  const [first, ...others] = choices;
  const face = (
    <Face
      nameId={id}
      project={project}
      badge={t('control.studio.card.pack')}
      ago="control.studio.card.addedAgo"
    >
      <Icon name="template" size={26} />
    </Face>
  );
  // The menu attributes are set only when there is a menu, so that a card with a single action
  // isn't announced as opening one. A second click on the open card closes it again.
  return (
    <li className="hub-card">
      {first ? (
        <button
          type="button"
          className="hub-card-open"
          aria-labelledby={id}
          aria-haspopup={others.length > 0 ? 'menu' : undefined}
          aria-expanded={others.length > 0 ? anchor !== null : undefined}
          onClick={({ currentTarget }) =>
            others.length > 0 ? setAnchor(anchor ? null : currentTarget) : first.onSelect()
          }
        >
          {face}
        </button>
      ) : (
        <div className="hub-card-open">{face}</div>
      )}
      <span className="hub-meta">
        {[project.themes > 0 && pluralText(language, project.themes, looksKeys), graphics]
          .filter(Boolean)
          .join(', ')}
      </span>
      {anchor && (
        <Menu label={project.name} items={choices} anchor={anchor} onClose={() => setAnchor(null)} />
      )}
    </li>
  );
}

function TemplateCard({ project }: { project: TemplateProject }) {
  const t = useTranslate();
  const id = useId();
  // Passes on just the saved template's id; `graphicIntentFor` turns it into what the editor is to
  // open.
  const begin = () => void goTo({ editor: graphicIntentFor({ kind: 'saved', id: project.id }) });
  return (
    <li className="hub-card">
      <button type="button" className="hub-card-open" aria-labelledby={id} onClick={begin}>
        <Face
          nameId={id}
          project={project}
          badge={t('control.studio.card.template')}
          ago="control.studio.card.savedAgo"
        >
          <GraphicThumbnail
            graphic={project.def}
            label={t('control.studio.design.thumbAria', { name: project.name })}
          />
        </Face>
      </button>
    </li>
  );
}

interface FaceProps {
  project: Kept;
  badge: string;
  /** The key of the text that says since when. */
  ago: string;
  /**
   * Given where the card is a button: `aria-labelledby` points to it, so the button is called by
   * the project's name alone, without badge and age. Uploads have no button and leave it out.
   */
  nameId?: string;
  children: ReactNode;
}

function Face({ project: { name, updatedAt }, badge, ago, nameId, children }: FaceProps) {
  const t = useTranslate();
  // May be empty, in which case the age is left out and only the badge shows.
  const when = useAgo(updatedAt);
  return (
    <>
      <span className="hub-picture pj-picture" aria-hidden="true">
        {children}
      </span>
      <b id={nameId} className="ui-cut" title={name}>
        {name}
      </b>
      <span className="hub-meta">
        <span className="ui-badge">{badge}</span>
        <span className="ui-cut">{when && t(ago, { when })}</span>
      </span>
    </>
  );
}
