/*
 * Picks the settings form that belongs to a card and shows it under a heading, or shows nothing
 * where there is none. `bodyOf` answers with a loader instead of a component, and `lazyPage` turns
 * that into something to render, with `Loading` as its stand-by. The form gets the card's overlay
 * key, not the card's id.
 */
import type { ComponentType } from 'react';
import type { NorvaneCard } from '#common/domain/scene/norvane/cards.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Loading } from '../../../core/ui/Empty.tsx';
import type { OverlayFormProps } from '../../../forms/kit/rows.ts';
import { settingsForm } from '../../../forms/kit/settingsForm.tsx';
import { overlayFormOf } from '../../../forms/quick/overlayForms.ts';
import { quickSettingsOf } from '../../../forms/quick/quickSettingsTable.ts';
import { studioCard } from './cards.ts';

interface Props {
  card: NorvaneCard;
  title: string;
}

/** What can be set about the card beside its parts; nothing for most. */
export function CardSettings({ card, title }: Props) {
  const t = useTranslate();
  const load = bodyOf(card);
  // Leaving here keeps an empty, headed section off the page.
  if (!load) return null;
  const Body = lazyPage(load, Loading);
  return (
    <section className="nvst-set" aria-label={t('control.nv.settingsAria', { label: title })}>
      <h3>{t(card === 'driverCard' ? 'control.nv.league.head' : 'control.nv.settings')}</h3>
      <Body overlayKey={studioCard(card).overlay} />
    </section>
  );
}

type LoadBody = () => Promise<ComponentType<OverlayFormProps>>;

/**
 * The import runs when the loader is called, so the league form is not fetched along with this
 * module.
 */
const leagueData: LoadBody = () => import('./LeagueDataMapping.tsx').then((m) => m.LeagueDataMapping);

/** Of the results only what this look shows. */
const teamRow: LoadBody = async () =>
  settingsForm(
    quickSettingsOf('results').filter(({ labelKey }) => labelKey === 'control.ovf.results.showTeamName'),
  );

/**
 * The two named cards are answered before the prefix test, so they get their own forms whatever
 * their overlay is called. An overlay without the `norvane-` prefix gives null.
 */
function bodyOf(card: NorvaneCard): LoadBody | null {
  const { overlay } = studioCard(card);
  if (card === 'driverCard') return leagueData;
  if (card === 'results') return teamRow;
  // The others are those of every look.
  return overlay.startsWith('norvane-') ? overlayFormOf(overlay) : null;
}
