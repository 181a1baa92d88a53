#include Screen
#ifndef VERTEX
#include Light
uniform mat4 _FromScreen;
uniform vec4 _Top, _Ground, _CloudColor;
uniform sampler2D _Clouds;
uniform float _Time;
out vec4 result;

void main()
{
    vec4 far = _FromScreen * vec4(at * 2.0 - 1.0, 1.0, 1.0);
    vec3 way = normalize(far.xyz / far.w - _Eye.xyz);
    float up = way.y;
    vec3 color = up > 0.0 ? mix(_Horizon.rgb, _Top.rgb, 1.0 - pow(1.0 - up, 2.6)) : mix(_Horizon.rgb, _Ground.rgb, min(1.0, -up * 3.0));
    float sun = max(dot(way, -_SunDirection.xyz), 0.0);
    color += _SunColor.rgb * (pow(sun, 24.0) * 0.10 + smoothstep(0.9986, 0.9991, sun) * 1.5);
    if (up > -0.05 && up < 0.75)
    {
        // Two rings of painted clouds, the near one slower and higher.
        float around = atan(way.x, way.z) / 6.2831853;
        vec4 low = texture(_Clouds, vec2(around * 2.0 + _Time * 0.0006, 1.0 - (up + 0.03) * 2.6));
        vec4 high = texture(_Clouds, vec2(around + 0.37 + _Time * 0.0012, 1.0 - (up - 0.16) * 1.7));
        vec3 shade = mix(_Horizon.rgb, _CloudColor.rgb, 0.55);
        color = mix(color, mix(mix(shade, _CloudColor.rgb, low.r), _Horizon.rgb, 0.35), low.a * _CloudColor.a * 0.85);
        color = mix(color, mix(shade, _CloudColor.rgb * 1.05, high.r), high.a * _CloudColor.a);
    }
    result = vec4(toPicture(color), 1.0);
}
#endif
