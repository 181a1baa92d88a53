// Soft contact shadows: how much of the half sphere over each pixel is covered nearby, at a fraction of the size.
#include Screen
#ifndef VERTEX
uniform sampler2D _Depth;
uniform vec4 _Planes; // near, far, pixels a metre at distance 1, height / width
uniform vec4 _Size;   // 1 / width, 1 / height of the full picture
out vec4 result;

float distanceAt(vec2 place)
{
    float depth = texture(_Depth, place).r;
    return _Planes.x * _Planes.y / (_Planes.y - depth * (_Planes.y - _Planes.x));
}

void main()
{
    float here = distanceAt(at);
    if (here > 60.0) { result = vec4(1.0); return; }
    float reach = min(_Planes.z * 0.55 / here, 0.12);
    float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853;
    vec2 slope = vec2(dFdx(here), dFdy(here));
    slope = clamp(slope, vec2(-0.25), vec2(0.25)) / _Size.zw;
    float covered = 0.0;
    for (int i = 0; i < 6; i++)
    {
        float angle = turn + float(i) * 2.3999632, radius = (float(i) + 0.7) / 6.5 * reach;
        vec2 step2 = vec2(cos(angle) * _Planes.w, sin(angle)) * radius;
        float there = distanceAt(at + step2);
        float nearer = here + dot(slope, step2) - there;
        covered += clamp((nearer - 0.02 - here * 0.002) * 5.0, 0.0, 1.0) * clamp(1.6 - nearer * 1.2, 0.0, 1.0);
    }
    result = vec4(1.0 - covered / 6.0);
}
#endif
