// One pass of a soft blur along a line.
#include Screen
#ifndef VERTEX
uniform sampler2D _Picture;
uniform vec4 _Step;
out vec4 result;
void main()
{
    result = texture(_Picture, at) * 0.227;
    for (int i = 1; i < 5; i++)
    {
        float weight = i == 1 ? 0.194 : i == 2 ? 0.121 : i == 3 ? 0.054 : 0.0175;
        result += (texture(_Picture, at + _Step.xy * float(i)) + texture(_Picture, at - _Step.xy * float(i))) * weight;
    }
}
#endif
