import { useTopic } from '../../core/live/topicHooks.ts';
import { skyIconKey, weatherIconKeys } from '../../overlays/kit/skyIconKey.ts';
import { Tachometer } from '../../overlays/kit/Tachometer.tsx';
import { TrackOutline } from '../../overlays/kit/TrackOutline.tsx';
import { WeatherGlyph } from '../../overlays/kit/WeatherGlyph.tsx';

/** Stands in where the data name no track: the road of the made-up race. */
const SAMPLE_TRACK = 990002;
const dials = [0, 5200, 7912, 8100.6, 9000];

/** The sky of the session, every picture of it in both styles, and dials up to the red, and its track with cars. */
export function Readings() {
  const now = useTopic('session', skyIconKey);
  const trackId = useTopic('session', (session) => session.trackId);
  const cars = useTopic('standings', (payload) => payload.cars.slice(0, 6)) ?? [];
  return (
    <div className="air-card air-solid kit-readings">
      {(['full', 'line'] as const).map((iconStyle) => (
        <div key={iconStyle}>
          {now && <WeatherGlyph icon={now} iconStyle={iconStyle} />}
          {weatherIconKeys.map((icon) => (
            <WeatherGlyph key={icon} icon={icon} iconStyle={iconStyle} />
          ))}
        </div>
      ))}
      <div>
        {dials.map((rpm) => (
          <Tachometer key={rpm} rpm={rpm} peak={9000} />
        ))}
      </div>
      <div>
        <TrackOutline trackId={trackId || SAMPLE_TRACK} className="kit-track">
          {({ pointAtLapPct }) =>
            cars.map(({ carIdx, lapDistPct }) => {
              const { x, y } = pointAtLapPct(lapDistPct) ?? {};
              return <circle key={carIdx} cx={x} cy={y} r="24" fill="currentcolor" />;
            })
          }
        </TrackOutline>
      </div>
    </div>
  );
}
