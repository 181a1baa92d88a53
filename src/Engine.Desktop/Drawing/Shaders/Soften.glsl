// Blurs the contact shadows until their grain is gone.
#include Screen
#ifndef VERTEX
uniform sampler2D _Covered;
uniform vec4 _Size; // 1 / width, 1 / height
out vec4 result;
void main()
{
    vec2 low = at - 0.5 * _Size.xy, high = at + 1.5 * _Size.xy;
    result = (textureLod(_Covered, low, 0.0) + textureLod(_Covered, vec2(high.x, low.y), 0.0)
        + textureLod(_Covered, vec2(low.x, high.y), 0.0) + textureLod(_Covered, high, 0.0)) * 0.25;
}
#endif
