// Keeps what is so bright that it shines over its edges. The result has a quarter of the size.
#include Screen
#ifndef VERTEX
uniform sampler2D _Picture;
uniform vec4 _Size; // 1 / width, 1 / height of the full picture
uniform float _Threshold;
out vec4 result;
void main()
{
    vec2 other = vec2(_Size.x, -_Size.y);
    vec3 color = (textureLod(_Picture, at + _Size.xy, 0.0).rgb + textureLod(_Picture, at - _Size.xy, 0.0).rgb
        + textureLod(_Picture, at + other, 0.0).rgb + textureLod(_Picture, at - other, 0.0).rgb) * 0.25;
    result = vec4(color * smoothstep(min(_Threshold, 0.999), 1.0, dot(color, vec3(0.3, 0.59, 0.11))), 1.0);
}
#endif
