// The last pass over the picture of the world: contact shadows, smooth edges, bloom and colours.
#include Screen
#ifndef VERTEX
uniform sampler2D _Picture, _Covered, _Glare;
uniform vec4 _Size; // 1 / width, 1 / height of the picture, which may be smaller than the window
uniform float _Bloom;
uniform vec4 _Balance, _Shadows, _Midtones, _Highlights, _Lift, _Power, _Gain;
uniform int _Once; // always 1: a processor that draws skips a loop that no pixel needs, but not an if
out vec4 result;

float bright(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

void main()
{
    vec3 color = textureLod(_Picture, at, 0.0).rgb;
    float m = bright(color);
#ifdef EDGES
    ivec2 here = ivec2(at / _Size.xy);
    float n = bright(texelFetch(_Picture, here + ivec2(0, 1), 0).rgb), s = bright(texelFetch(_Picture, here - ivec2(0, 1), 0).rgb);
    float e = bright(texelFetch(_Picture, here + ivec2(1, 0), 0).rgb), w = bright(texelFetch(_Picture, here - ivec2(1, 0), 0).rgb);
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    bool edge = high - low > max(0.06, high * 0.16);
    for (int i = 0; i < _Once && edge; i++)
    {
        // Along the edge, further where it is flat.
        vec2 along = vec2(n - s, w - e);
        float shrink = 1.0 / (min(abs(along.x), abs(along.y)) + max((n + s + e + w) * 0.03, 0.008));
        along = clamp(along * shrink, -2.0, 2.0) * _Size.xy;
        color = (textureLod(_Picture, at - along * 0.35, 0.0).rgb + textureLod(_Picture, at + along * 0.35, 0.0).rgb) * 0.5;
    }
#endif
#ifdef CONTACT
    color *= mix(vec3(0.44, 0.40, 0.58), vec3(1.0), textureLod(_Covered, at, 0.0).r);
#endif
    color = color * 1.12 - m * 0.12;
#ifdef BLOOM
    color += textureLod(_Glare, at, 0.0).rgb * _Bloom;
#endif
#ifdef BALANCE
    color *= _Balance.rgb;
#endif
#ifdef RANGES
    color *= mix(mix(_Shadows.rgb, _Midtones.rgb, smoothstep(0.0, 0.5, m)), _Highlights.rgb, smoothstep(0.55, 1.0, m));
#endif
#ifdef CURVE
    color = pow(max(mix(_Lift.rgb, _Gain.rgb, color), 0.0), _Power.rgb);
#endif
    vec2 corner = at - 0.5;
    result = vec4(color * (1.03 - dot(corner, corner) * 0.2), 1.0);
}
#endif
