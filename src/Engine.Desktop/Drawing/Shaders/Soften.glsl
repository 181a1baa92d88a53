// Spreads the grain of the contact shadows until it is gone.
#include Screen
#ifndef VERTEX
uniform sampler2D _Covered;
uniform vec4 _Size; // 1 / width, 1 / height
out vec4 result;
void main()
{
    result = (textureLod(_Covered, at + vec2(-1.5, -0.5) * _Size.xy, 0.0) + textureLod(_Covered, at + vec2(0.5, -1.5) * _Size.xy, 0.0)
        + textureLod(_Covered, at + vec2(1.5, 0.5) * _Size.xy, 0.0) + textureLod(_Covered, at + vec2(-0.5, 1.5) * _Size.xy, 0.0)) * 0.25;
}
#endif
