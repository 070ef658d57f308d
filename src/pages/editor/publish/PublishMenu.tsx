/*
 * Lays out the publish dialog from a model: what blocks it, what changes, then the keys. Blockers
 * or a hold disable the publish key, and busy work shows on it; the tiles are further actions, one
 * of which may take the lead as the main key. Changes are listed openly when the graphic or look
 * is on air, and folded away otherwise. The open state and the publishing itself belong to the
 * caller, reached through `onClose` and `onPublish`.
 */
import { useId, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { useModal } from '../../core/ui/useModal.ts';
import { ChangeList, countChanges } from './ChangeList.tsx';
import type { PublishModel, PublishTile } from './model.ts';
import './publish.css';

interface Props {
  anchor: Element;
  model: PublishModel;
  isBusy: boolean;
  onPublish: () => void;
  onClose: () => void;
}

/** Says what will change, whether viewers see it at once, and what is in the way. */
export function PublishMenu({ anchor, model, isBusy, onPublish, onClose }: Props) {
  const t = useTranslate();
  const id = useId();
  const menu = useModal<HTMLDivElement>(true, onClose);
  const [isShown, showChanges] = useState(false);
  // Towards the middle of the window: at its left it would cover the navigation.
  const [isAtLeft] = useState(() => anchor.getBoundingClientRect().x < innerWidth / 2);
  const { blockers, onCheck, changes, isOnAir, isHeld, extra, tiles, status } = model;
  // Points the disabled publish key at its reason. Blockers come before a hold, so with both, the
  // blockers are what is read out; with neither, there is no description.
  const describedBy = blockers.length > 0 ? `${id}-blockers` : isHeld ? `${id}-extra` : undefined;
  // The first tile marked as main gets the large primary key above the publish key, which then
  // steps back to the plain kind.
  const main = tiles.find(({ isMain }) => isMain);
  // A first publish counts as news even with an empty list of changes. Without news the publish
  // key is not primary but can still be pressed.
  const hasNews = model.isFirst || changes.length > 0;
  // Compared by identity: a second tile marked as main would not be lost but appear among the
  // small ones.
  const others = tiles.filter((tile) => tile !== main);
  // Shared by the main key and the small tiles, so both are off during a publish and close the
  // menu by the same rule.
  const keyOf = ({ icon, title, disabled, leads, onSelect }: PublishTile) => ({
    icon,
    title,
    disabled: disabled || isBusy,
    onClick: () => {
      // A tile that leads elsewhere closes the menu before it acts, so the dialog is gone when its
      // target comes up; other tiles leave it open.
      if (leads) onClose();
      onSelect();
    },
  });
  return (
    <Float
      anchor={anchor}
      placement={isAtLeft ? 'bottom-start' : 'bottom-end'}
      gap={6}
      className="pub-menu"
      onClose={onClose}
    >
      <div ref={menu} role="dialog" aria-modal="true" aria-labelledby={id} tabIndex={-1}>
        <header>
          <h2 id={id}>{t('control.publish.title')}</h2>
          <span>{model.summary ?? subLine(model, t)}</span>
        </header>
        <div className="pub-body">
          {blockers.length > 0 && (
            <div id={`${id}-blockers`} className="pub-blocked">
              <b>{t('control.publish.blocked')}</b>
              <ul>
                {blockers.map((text) => (
                  <li key={text}>{text}</li>
                ))}
              </ul>
              {onCheck && (
                <Button
                  size="s"
                  onClick={() => {
                    // Closed first, so that this modal dialog doesn't stand over the check it
                    // leads to.
                    onClose();
                    onCheck();
                  }}
                >
                  {t('control.publish.graphic.openCheck')}
                </Button>
              )}
            </div>
          )}
          {isOnAir ? (
            <section aria-label={t('control.publish.air.title')}>
              {model.airText ? (
                <p className="ui-section-hint">{model.airText}</p>
              ) : (
                <p className="pub-air">
                  <b>{t('control.publish.air.title')}</b>
                  {t(`control.publish.air.${model.subject}`)}
                </p>
              )}
              <ChangeList changes={changes} />
            </section>
          ) : (
            !model.isFirst &&
            changes.length > 0 && (
              <Disclosure title={t('control.publish.showChanges')} open={isShown} onToggle={showChanges}>
                <ChangeList changes={changes} />
              </Disclosure>
            )
          )}
          {extra && (
            <div id={`${id}-extra`} className="pub-extra">
              {extra(onClose)}
            </div>
          )}
        </div>
        {main && (
          <Button kind="primary" size="l" className="pub-go" {...keyOf(main)}>
            {main.label}
          </Button>
        )}
        <Button
          kind={main || !hasNews ? 'key' : 'primary'}
          size="l"
          className="pub-go"
          busy={isBusy}
          disabled={blockers.length > 0 || isHeld}
          aria-describedby={describedBy}
          {...(!main && hasNews && { 'data-first': '' })}
          onClick={onPublish}
        >
          {t(isBusy ? 'control.publish.working' : isOnAir ? 'control.publish.goAir' : 'control.publish.go')}
        </Button>
        {others.length > 0 && (
          <div className="pub-tiles">
            {others.map((tile) => (
              <Button key={tile.id} {...keyOf(tile)}>
                {tile.label}
              </Button>
            ))}
          </div>
        )}
        <p className="pub-status" role="status">
          {status}
        </p>
      </div>
    </Float>
  );
}

/**
 * Used when the model brings no summary of its own. A first publish is named as such before
 * changes are counted, whatever the list holds.
 */
function subLine({ isFirst, changes }: PublishModel, t: ReturnType<typeof useTranslate>): string {
  if (isFirst) return t('control.publish.sub.first');
  // Counts entries, not lines: three lines, two of them in the same group, give 2, which matches
  // the items that the list shows.
  const count = countChanges(changes);
  if (count === 0) return t('control.publish.sub.none');
  return count === 1 ? t('control.publish.sub.one') : t('control.publish.sub.many', { count });
}
