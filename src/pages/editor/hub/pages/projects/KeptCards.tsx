import { type ReactNode, useId } from 'react';
import { pluralText } from '../../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { GraphicThumbnail } from '../../../preview/GraphicThumbnail.tsx';
import { goTo } from '../../../state/intent.ts';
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

/** What was kept and is no design: a template begins one, all others are only shown. */
export function KeptCard({ project }: { project: Kept }) {
  const t = useTranslate();
  const language = useLanguage();
  if (project.kind === 'template') return <TemplateCard project={project} />;
  const kind = project.kind === 'pack' ? 'pack' : (`upload.${project.upload}` as const);
  return (
    <li className="hub-card">
      <div className="hub-card-open">
        <Face project={project} badge={t(`control.studio.card.${kind}`)} ago="control.studio.card.addedAgo">
          {project.kind === 'upload' && project.thumb ? (
            <img src={project.thumb} alt="" loading="lazy" />
          ) : (
            <Icon name={project.kind === 'pack' ? 'template' : pictureOf[project.upload]} size={26} />
          )}
        </Face>
      </div>
      {project.kind === 'pack' && (
        <span className="hub-meta">
          {[
            project.themes > 0 && pluralText(language, project.themes, looksKeys),
            project.overlays > 0 && pluralText(language, project.overlays, graphicsKeys),
          ]
            .filter(Boolean)
            .join(', ')}
        </span>
      )}
    </li>
  );
}

const pictureOf = { image: 'photo', clip: 'movie' } as const;

function TemplateCard({ project }: { project: TemplateProject }) {
  const t = useTranslate();
  const id = useId();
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
  nameId?: string;
  children: ReactNode;
}

function Face({ project: { name, updatedAt }, badge, ago, nameId, children }: FaceProps) {
  const t = useTranslate();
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
