import { useTopic } from '../../core/live/topicHooks.ts';
import { skyIconKey, weatherIconKeys } from '../../overlays/kit/skyIconKey.ts';
import { Tachometer } from '../../overlays/kit/Tachometer.tsx';
import { WeatherGlyph } from '../../overlays/kit/WeatherGlyph.tsx';

const dials = [0, 5200, 7912, 8100.6, 9000];

/** The sky of the session, every picture of it in both styles, and dials up to the red. */
export function Readings() {
  const now = useTopic('session', skyIconKey);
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
    </div>
  );
}
