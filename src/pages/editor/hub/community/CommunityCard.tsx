/*
 * Draws a shared look as a card that opens it as a whole, and provides the texts for use counts
 * and tags.
 */
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CommunityPreview } from './CommunityPreview.tsx';

interface Props {
  shared: CommunityPackageSummary;
  inMyColours: boolean;
  onOpen: (shared: CommunityPackageSummary) => void;
}

export function CommunityCard({ shared, inMyColours, onOpen }: Props) {
  const t = useTranslate();
  const { id, name, preview, creator, installCount, tags } = shared;
  // At most three tags, in the order they come; the details show them all.
  const labels = tags.slice(0, 3).map((tag) => tagLabel(t, tag));
  // CommunityBrowse finds the card by data-package when it gives the focus back, so the attribute
  // must hold the package's id.
  return (
    <li className="hub-card">
      <button
        type="button"
        className="hub-card-open cm-card"
        data-package={id}
        aria-label={t('control.studio.community.card.open', { name })}
        onClick={() => onOpen(shared)}
      >
        <span className="hub-picture" aria-hidden="true">
          <CommunityPreview name={name} preview={preview} inMyColours={inMyColours} />
        </span>
        <b className="ui-cut" title={name}>
          {name}
        </b>
        <span className="ui-cut">{t('control.studio.community.card.by', { name: creator.displayName })}</span>
        <small className="ui-cut">
          {[usedText(t, installCount), labels.join(', ')].filter(Boolean).join(' · ')}
        </small>
      </button>
    </li>
  );
}

/**
 * Only 1 has words of its own; 0 takes the plural like the rest.
 */
export function usedText(t: Translate, count: number): string {
  return count === 1
    ? t('control.studio.community.card.usedOne')
    : t('control.studio.community.card.usedMany', { count });
}

/** A newer library may have tags that this program doesn't know. */
export function tagLabel(t: Translate, tag: string): string {
  const key = `control.studio.community.tag.${tag}`;
  // A text that is missing is recognised by getting the key itself back. A tag "neon" without a
  // text is then shown as "neon", not as the long key.
  const label = t(key);
  return label === key ? tag : label;
}
