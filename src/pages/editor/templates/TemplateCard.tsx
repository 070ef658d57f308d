import { type ReactNode, useId, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { packKey } from './browse.ts';
import type { GalleryTemplate } from './library.ts';
import type { TemplateNeeds } from './templateNeeds.ts';
import './templateTexts.ts';
import './templates.css';

interface Props {
  name: string;
  /** `plays`: its entrance, for whoever points at it. */
  picture: (label: string, plays: boolean) => ReactNode;
  badge?: ReactNode;
  about?: string;
  needs: TemplateNeeds;
  moment: GalleryTemplate['moment'];
  onPick: () => void;
  /** Keys beside it. */
  children?: ReactNode;
}

/** A graphic to begin from: one key with its picture and all that one should know before. */
export function StartCard({ name, picture, badge, about, needs, moment, onPick, children }: Props) {
  const t = useTranslate();
  const id = useId();
  const [plays, setPlays] = useState(false);
  return (
    <li className="tp-card">
      <button
        type="button"
        data-choice=""
        aria-labelledby={`${id}-name`}
        aria-describedby={`${id}-more`}
        onClick={onPick}
        onPointerEnter={() => setPlays(!matchMedia('(prefers-reduced-motion: reduce)').matches)}
        onPointerLeave={() => setPlays(false)}
      >
        <span className="tp-picture">{picture(t('control.builder.gallery.thumbAria', { name }), plays)}</span>
        <span className="tp-name">
          <b id={`${id}-name`} className="ui-cut" title={name}>
            {name}
          </b>
          {badge}
        </span>
        <span id={`${id}-more`}>
          {about && <small className="tp-about">{about}</small>}
          {moment && (
            <small className="tp-moment">
              <Icon name="bolt" size={12} />
              {t(`control.builder.gallery.moment.${moment}`)}
            </small>
          )}
          <NeedsChips needs={needs} />
        </span>
      </button>
      {children}
    </li>
  );
}

function NeedsChips({ needs: { inputs, builtInGraphics } }: { needs: TemplateNeeds }) {
  const t = useTranslate();
  const chips = [...inputs, ...(builtInGraphics ? ['parts'] : [])];
  if (chips.length === 0) return null;
  return (
    <span className="tp-needs">
      {inputs.length > 0 && t('control.builder.gallery.needs.label')}
      {chips.map((need) => (
        <span key={need} title={t(`control.builder.gallery.need.${need}.hint`)}>
          <Badge>{t(`control.builder.gallery.need.${need}`)}</Badge>
        </span>
      ))}
    </span>
  );
}

interface TemplateProps {
  template: GalleryTemplate;
  onPick: (template: GalleryTemplate) => void;
}

/** A template that comes with the program. */
export function TemplateCard({ template, onPick }: TemplateProps) {
  const t = useTranslate();
  const { id, name, about, graphic, needs, moment, pack, type } = template;
  return (
    <StartCard
      {...{ name, about, needs, moment }}
      picture={(label, plays) => (
        <GraphicThumbnail graphic={graphic} template={id} label={label} plays={plays} />
      )}
      badge={
        <>
          {pack && <Badge>{t(packKey(pack))}</Badge>}
          {type === 'sting' && <Badge>{t('control.studio.designType.sting')}</Badge>}
        </>
      }
      onPick={() => onPick(template)}
    />
  );
}
