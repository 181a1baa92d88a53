// Effects of materials on the graphics of menus. Positions run from -1 to 1 over the rectangle. A single number is in x.
#ifdef EFFECT
uniform vec4 _Time;

float noise(vec2 p)
{
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec4 h = fract(sin(vec4(dot(i, vec2(127.1, 311.7)), dot(i + vec2(1, 0), vec2(127.1, 311.7)), dot(i + vec2(0, 1), vec2(127.1, 311.7)), dot(i + 1.0, vec2(127.1, 311.7)))) * 43758.5);
    return mix(mix(h.x, h.y, f.x), mix(h.z, h.w, f.x), f.y);
}
#endif

#ifdef GLEAM
uniform vec4 _Gleam_Position, _Gleam_Width, _Gleam_Strength;
vec4 effect(vec4 color, vec2 at)
{
    float along = (at.x + at.y * 0.35) * 0.37 + 0.5;
    float light = 1.0 - smoothstep(0.0, max(_Gleam_Width.x, 0.02), abs(along - _Gleam_Position.x));
    return vec4(color.rgb + light * _Gleam_Strength.x, color.a);
}
#endif

#ifdef PATTERN
uniform sampler2D _PatternTex;
uniform vec4 _PatternTex_Offset, _Tiling, _Pattern_Strength;
vec4 effect(vec4 color, vec2 at)
{
    vec2 place = (vec2(at.x, -at.y) * 0.5 + 0.5) * _Tiling.xy + _PatternTex_Offset.xy;
    vec4 drawn = textureGrad(_PatternTex, fract(place), dFdx(place), dFdy(place));
    return vec4(mix(color.rgb, drawn.rgb, drawn.a * _Pattern_Strength.x), color.a);
}
#endif

#ifdef FRAME
uniform vec4 _Frame_Width, _Frame_Power, _Frame_Speed, _Frame_Color;
vec4 effect(vec4 color, vec2 at)
{
    float away = 1.0 - max(abs(at.x), abs(at.y));
    float flicker = noise(at * 5.0 + vec2(0.0, _Time.x * _Frame_Speed.x)) * 0.6 + noise(at * 11.0 - vec2(_Time.x * _Frame_Speed.x, 0.0)) * 0.4;
    float glow = 1.0 - smoothstep(0.0, _Frame_Width.x * (0.5 + flicker), away);
    return vec4(mix(color.rgb, _Frame_Color.rgb, glow), color.a * glow * _Frame_Power.x);
}
#endif

#ifdef METABALLS
uniform vec4 _MetaballsPositionX[4], _MetaballsPositionY[4], _MetaballsRadius[4], _MetaballsSmoothness[4];
uniform vec4 _BallsCount, _Threshold, _Smoothness, _WarpScale, _WarpShapePower, _WarpMetaballsPower, _WarpSpeedX, _WarpSpeedY,
    _NoiseMetaballsSpeedX, _NoiseMetaballsSpeedY, _NoiseMetaballsScale, _NoiseMetaballsStep, _AspectRatio;
vec4 effect(vec4 color, vec2 at)
{
    vec2 p = at * 0.5 + 0.5;
    vec2 drift = _Time.x * vec2(_WarpSpeedX.x, _WarpSpeedY.x);
    vec2 warp = vec2(noise(p * _WarpScale.x + drift), noise(p * _WarpScale.x + 17.0 - drift)) - 0.5;
    vec2 ratio = vec2(1.0, 1.0 / max(_AspectRatio.x, 0.01));
    float field = 0.0;
    for (int i = 0; i < int(_BallsCount.x + 0.5); i++)
    {
        vec2 ball = vec2(_MetaballsPositionX[i / 4][i % 4], _MetaballsPositionY[i / 4][i % 4]);
        float away = length((p + warp * _WarpMetaballsPower.x - ball) * ratio);
        float radius = _MetaballsRadius[i / 4][i % 4];
        field += 1.0 - smoothstep(radius * 0.5, radius + _MetaballsSmoothness[i / 4][i % 4], away);
    }
    field += (noise(p * _NoiseMetaballsScale.x * 8.0 + _Time.x * vec2(_NoiseMetaballsSpeedX.x, _NoiseMetaballsSpeedY.x)) > _NoiseMetaballsStep.x ? 0.2 : 0.0) + (warp.x + warp.y) * _WarpShapePower.x;
    return vec4(color.rgb, color.a * smoothstep(_Threshold.x - _Smoothness.x - 0.01, _Threshold.x + _Smoothness.x + 0.01, field));
}
#endif
