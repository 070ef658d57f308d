/*
 * Adds the help's texts, and fails type checking when an overlay key lacks its text.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts satisfies Record<`control.help.ovr.shows.${OverlayKey}`, string>);
