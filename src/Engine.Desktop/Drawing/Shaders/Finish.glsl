// The last pass: contact shadows, smooth edges, a touch of colour.
#include Screen
#ifndef VERTEX
uniform sampler2D _Picture, _Covered;
uniform vec4 _Size; // 1 / width, 1 / height; the same of the contact shadows
uniform float _Contact;
out vec4 result;

float bright(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

void main()
{
    vec3 color = texture(_Picture, at).rgb;
    vec3 nw = texture(_Picture, at + vec2(-0.5, 0.5) * _Size.xy).rgb, se = texture(_Picture, at + vec2(0.5, -0.5) * _Size.xy).rgb;
    vec3 ne = texture(_Picture, at + vec2(0.5, 0.5) * _Size.xy).rgb, sw = texture(_Picture, at + vec2(-0.5, -0.5) * _Size.xy).rgb;
    float a = bright(nw), b = bright(ne), c = bright(sw), d = bright(se), m = bright(color);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    if (high - low > max(0.04, high * 0.1))
    {
        vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
        float shrink = 1.0 / (min(abs(along.x), abs(along.y)) + max((a + b + c + d) * 0.03, 0.008));
        along = clamp(along * shrink, -6.0, 6.0) * _Size.xy;
        vec3 near = (texture(_Picture, at - along / 6.0).rgb + texture(_Picture, at + along / 6.0).rgb) * 0.5;
        vec3 wide = near * 0.5 + (texture(_Picture, at - along * 0.5).rgb + texture(_Picture, at + along * 0.5).rgb) * 0.25;
        float level = bright(wide);
        color = level < low || level > high ? near : wide;
    }
    if (_Contact > 0.0)
    {
        vec2 step2 = _Size.zw;
        float open = (texture(_Covered, at + step2 * vec2(-1.0, -0.5)).r + texture(_Covered, at + step2 * vec2(0.5, -1.0)).r
            + texture(_Covered, at + step2 * vec2(1.0, 0.5)).r + texture(_Covered, at + step2 * vec2(-0.5, 1.0)).r) * 0.25;
        float dark = (1.0 - open) * _Contact;
        color *= mix(vec3(1.0), vec3(0.36, 0.30, 0.52), dark);
    }
    vec2 corner = at - 0.5;
    color *= 1.0 - dot(corner, corner) * 0.22;
    result = vec4(color, 1.0);
}
#endif
