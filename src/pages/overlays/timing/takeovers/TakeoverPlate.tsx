/*
 * Draws one play of a partner's takeover. The preset and the turn decide which sponsors appear,
 * and the partner record behind the leading one supplies the colours and a logo for light ground.
 * These go into the markup as CSS variables and data attributes, while `SponsorPlace` and `Mark`
 * draw the logos. Apart from the drawing, `useEcho` finds out whether the plate repeats the logo
 * at the tower's head, and `useEchoPlay` tells the owner so.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, useEffect, useEffectEvent, useState } from 'react';
import type { BoardTakeoverPreset } from '#common/domain/scene/partners/boardTakeover.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sponsorsOfPlay, type TakeoverSponsor } from '../../../logic/stings/takeoverSponsors.ts';
import type { BoardTakeoverProps } from './BoardTakeover.tsx';
import { coversBoard } from './coversBoard.ts';
import { EventTextParts } from './EventTextParts.tsx';
import { type EventSession, eventLine } from './eventLine.ts';
import { isEchoOfPylonSponsor, partnerForLogo } from './pylonSponsor.ts';
import { contrastInk, takeoverColourVars } from './takeoverColours.ts';
import type { TakeoverPlay } from './takeoverSchedule.ts';
import texts from './texts.en.json' with { type: 'json' };

// Done on import, so that the corner's kicker has its text at the first render.
addTexts(texts);

interface Props {
  preset: BoardTakeoverPreset;
  play: TakeoverPlay;
  /** Of the sponsors that take turns. */
  turn: number;
  session: EventSession;
  /**
   * Spread last into the element's style, so it wins over a colour or scale variable of the same
   * name.
   */
  style: CSSProperties | undefined;
  onEchoPlay: BoardTakeoverProps['onEchoPlay'];
}

/** A partner's words lead to his logo: "Presented by". */
export function TakeoverPlate({ preset, play, turn, session, style, onEchoPlay }: Props) {
  const t = useTranslate();
  const partners = useSceneValue((config) => config.partners);
  // A video preset gets here only while its video is not shown, and then looks like a wipe.
  const look = preset.style === 'video' ? 'wipe' : preset.style;
  const isSignature = look === 'signature';

  const sponsors = sponsorsOfPlay(preset, partners, turn);
  const plate = sponsors.find((sponsor) => sponsor.slot === 'plate');
  const corner = sponsors.find((sponsor) => sponsor.slot === 'corner');
  // Looked for only if the play has no sponsor at all; a corner logo alone is enough to leave the
  // name out.
  const unpictured = sponsors.length === 0 ? partnerWithoutLogo(preset, partners) : undefined;
  // With both places filled, the plate's partner sets the colours and the corner's has no say.
  const partner = partners.find((one) => one.id === (plate ?? corner)?.partnerId) ?? unpictured;
  const { vars, own } = takeoverColourVars(preset, partner?.colors);
  const ground = partner?.colors?.background;
  // Dark ink on the partner's ground means that the ground is light. Without a ground colour it
  // counts as not light, and the plate keeps its usual logo.
  const isLight = ground !== undefined && contrastInk(ground) === '#111111';

  // Other looks pass no plate and so never count as an echo.
  const echoes = useEcho(isSignature ? plate : undefined, session);
  useEchoPlay(play, echoes, onEchoPlay);

  // Only an explicit false turns the session's event off; a preset that leaves it out has it on.
  const event = eventLine(preset.label, preset.eventFromSession !== false, session);
  const className = ['board-takeover', play.active && 'is-active', play.paused && 'is-held'];
  // A ribbon covers just the foot of the board, the other looks its rows. The ref goes when the
  // play is no longer active, which ends the covering while the plate may still be mounted.
  return (
    <div
      className={className.filter(Boolean).join(' ')}
      data-style={look}
      ref={play.active ? coversBoard[look === 'ribbon' ? 'foot' : 'rows'] : undefined}
      data-echo={echoes ? '' : undefined}
      data-pc={own}
      data-ground={isLight ? 'light' : undefined}
      style={{
        ...vars,
        ...scaled('--bt-logo-scale', preset.logoScale, plate),
        ...scaled('--bt-corner-scale', preset.cornerLogoScale, corner),
        ...style,
      }}
    >
      <div className="bt-plane" data-both={plate && corner ? '' : undefined}>
        <div className="bt-body">
          {event && <div className="bt-event">{isSignature ? <EventTextParts text={event} /> : event}</div>}
          <i className="bt-rule" />
          {isSignature && plate && <i className="bt-fire" />}
          {plate && (
            <SponsorPlace className="bt-plate" sponsor={plate}>
              {plate.caption && <span className="bt-caption">{plate.caption}</span>}
              <Mark sponsor={plate} logo={(isLight && partner?.logoLight) || plate.logo} />
            </SponsorPlace>
          )}
          {unpictured && (
            <div className="bt-plate">
              {unpictured.caption && <span className="bt-caption">{unpictured.caption}</span>}
              <b className="bt-name">{unpictured.name}</b>
            </div>
          )}
        </div>
        {corner && (
          <SponsorPlace className="bt-corner" sponsor={corner}>
            {isSignature && <span className="bt-kicker">{t('overlay.bt.cornerKicker')}</span>}
            <Mark sponsor={corner} logo={corner.logo} small />
          </SponsorPlace>
        )}
      </div>
    </div>
  );
}

/** Nobody's plate would say nothing at all: then it says the name. */
function partnerWithoutLogo({ sponsors }: BoardTakeoverPreset, partners: readonly Partner[]) {
  // The order of the scene's partners decides, not that of the preset's sponsors: the first one
  // named by the preset that has a name but no logo.
  return partners.find(
    ({ id, logo, name }) => !logo && name && sponsors?.some((one) => one.partnerId === id),
  );
}

function scaled(name: string, scale = 1, sponsor: TakeoverSponsor | undefined): Record<string, number> {
  // The two scales multiply: 2 and 0.75 set the variable to 1.5. With 2 and 0.5 the factor is 1
  // and the variable is left out. A missing scale counts as 1.
  const factor = scale * (sponsor?.scale ?? 1);
  return factor === 1 ? {} : { [name]: factor };
}

interface PlaceProps {
  className: string;
  sponsor: TakeoverSponsor;
  children: React.ReactNode;
}

/** A logo in its own colours gets the ground on which it can be seen. */
function SponsorPlace({ className, sponsor, children }: PlaceProps) {
  // A knockout logo needs no ground, so the hook gets null for both; it is still called, as hooks
  // must run in each render.
  const logo = sponsor.knockout ? null : resolveMediaPath(sponsor.logo);
  const bay = useSponsorBay(logo, sponsor.knockout ? null : sponsor.bay);
  return (
    <div className={className} data-bay={bay === 'light' ? bay : undefined}>
      {children}
    </div>
  );
}

function Mark({ sponsor, logo, small = false }: { sponsor: TakeoverSponsor; logo: string; small?: boolean }) {
  // Known once the image has loaded: 400 by 100 pixels give 4. A height of 0 leaves it undefined,
  // which avoids a division by zero, and `--bt-ar` is then not set.
  const [ratio, setRatio] = useState<number>();
  const className = ['bt-mark', small && 'bt-mark--sm', sponsor.knockout && 'is-knockout'];
  return (
    <img
      className={className.filter(Boolean).join(' ')}
      src={resolveMediaPath(logo)}
      alt={sponsor.name}
      style={ratio ? ({ '--bt-ar': ratio } as CSSProperties) : undefined}
      onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
        setRatio(naturalHeight > 0 ? naturalWidth / naturalHeight : undefined)
      }
    />
  );
}

/** Whether the plate repeats the logo that stands at the tower's head. */
function useEcho(plate: TakeoverSponsor | undefined, session: EventSession): boolean {
  const logo = useSceneValue((config) => headLogo(config, session), equal);
  const partners = useSceneValue((config) => config.partners);
  // Stands below both scene hooks, since returning earlier would change the number of hooks
  // between renders.
  if (!plate || !logo) return false;
  return isEchoOfPylonSponsor(plate, logo, partnerForLogo(logo, partners));
}

/** Null while the head shows none. */
function headLogo({ ovalPylon }: SceneConfig, { seriesName }: EventSession) {
  const { towerStyle, topSlot, seriesText, sponsorLogo } = ovalPylon;
  // A series text of blanks falls back on the session's series name. If that is empty too, the
  // slot shows no series and the logo can stand there after all.
  const showsSeries = topSlot === 'series' && (seriesText.trim() || seriesName?.trim());
  return towerStyle === 'broadcast' && !showsSeries && sponsorLogo.heightPx > 0 ? sponsorLogo : null;
}

/** Calls back once for each play. */
function useEchoPlay(play: TakeoverPlay, echoes: boolean, onEchoPlay: Props['onEchoPlay']) {
  // An effect event, so a new `onEchoPlay` function from the parent does not report the same play
  // again.
  const tell = useEffectEvent((playId: number) => onEchoPlay?.(playId));
  // 0 means nothing to tell. When play 5 is active and echoes, the value turns from 0 to 5 and the
  // effect reports it.
  const playId = play.active && echoes ? play.playId : 0;
  useEffect(() => {
    if (playId > 0) tell(playId);
  }, [playId]);
}
