#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif

uniform vec2 uSize;
uniform float uDpr;
uniform float uTime;
uniform float uShift;
uniform float uAgit;
uniform float uPattern;
uniform vec3 uA;
uniform vec3 uB;

const float TAU = 6.2831853;

/* Height of the cloth above the board: the folds grow from the hoist to the fly and travel along it. */
float wave(float s, float y) {
  float w = uSize.x;
  float k1 = TAU / (0.50 * w);
  float k2 = TAU / (0.27 * w);
  float k3 = TAU / (0.14 * w);
  float yn = y / max(uSize.y, 1.0);
  float bend = 1.7 * sin(2.2 * yn + 0.8 * uTime) + 0.6 * sin(4.9 * yn - 1.1 * uTime + 1.7);
  float amplitude = 0.040 * w * uAgit * (0.25 + 0.75 * smoothstep(0.0, 1.3 * w, s));
  return amplitude * (
    sin(k1 * s + 0.12 * k1 * y + bend - 6.2 * uTime)
    + 0.35 * sin(k2 * s - 0.6 * bend - 9.4 * uTime + 1.3)
    + 0.08 * sin(k3 * s + 0.2 * k3 * y + 0.4 * bend - 13.0 * uTime + 2.4)
  );
}

/* 1 on the cloth, which is larger than the board so that its edges stay hidden. */
float cover(vec2 p, float soft) {
  float length = 1.3 * uSize.x;
  float top = -0.05 * uSize.y;
  float bottom = 1.05 * uSize.y;
  return smoothstep(0.0, soft, p.x) * (1.0 - smoothstep(length - soft, length, p.x))
    * smoothstep(top, top + soft, p.y) * (1.0 - smoothstep(bottom - soft, bottom, p.y));
}

vec3 dye(vec2 p) {
  if (uPattern < 0.5) return uA;
  if (uPattern < 1.5) {
    float cell = clamp(uSize.x / 5.0, 40.0, 90.0);
    float edge = 1.1 * TAU / (2.0 * cell);
    return mix(uA, uB, smoothstep(-edge, edge, sin(TAU * p.x / (2.0 * cell)) * sin(TAU * p.y / (2.0 * cell))));
  }
  float d = p.x - 0.58 * uSize.x - (p.y - 0.5 * uSize.y) * (uSize.x / uSize.y) * 0.9;
  vec3 seam = vec3(0.95);
  return d < 0.0 ? mix(uA, seam, smoothstep(-4.0, -2.5, d)) : mix(seam, uB, smoothstep(2.5, 4.0, d));
}

float grain(vec2 p) {
  return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453);
}

void main() {
  vec2 pixel = vec2(gl_FragCoord.x, uSize.y * uDpr - gl_FragCoord.y) / uDpr;
  float w = uSize.x;
  float s = pixel.x - (-0.08 * w + uShift * 1.5 * w);
  float y = pixel.y;
  float z = wave(s, y);
  vec2 p = vec2(s + 0.55 * z, y + 0.25 * z);

  float coverage = cover(p, 1.2);
  float shadow = 0.5 * cover(p - vec2(10.0, 8.0), 16.0);
  if (coverage <= 0.0 && shadow <= 0.0) {
    gl_FragColor = vec4(0.0);
    return;
  }

  float dzds = (wave(s + 1.5, y) - wave(s - 1.5, y)) / 3.0;
  float dzdy = (wave(s, y + 1.5) - wave(s, y - 1.5)) / 3.0;
  vec3 normal = normalize(vec3(-1.6 * dzds, -1.6 * dzdy, 1.0));
  vec3 light = normalize(vec3(-0.55, -0.35, 0.65));
  float diffuse = max(dot(normal, light), 0.0);
  float sheen = pow(max(dot(normal, normalize(light + vec3(0.0, 0.0, 1.0))), 0.0), 20.0);
  float depth = 0.040 * w * uAgit * 1.43;
  float occlusion = 0.78 + 0.22 * smoothstep(-depth, 0.7 * depth, z);
  float edge = min(min(p.x, 1.3 * w - p.x), min(p.y + 0.05 * uSize.y, 1.05 * uSize.y - p.y));
  float hem = mix(0.84, 1.0, smoothstep(3.0, 6.5, edge));
  float weave = 1.0 + 0.028 * sin(1.9 * p.x) * sin(1.9 * p.y) + 0.03 * (grain(floor(0.6 * p)) - 0.5);

  vec3 colour = clamp(dye(p) * (0.32 + 0.80 * diffuse) * occlusion * hem * weave + 0.20 * sheen, 0.0, 1.0);
  gl_FragColor = vec4(colour * coverage, coverage + (1.0 - coverage) * shadow);
}
