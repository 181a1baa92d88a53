// Draws a decal onto all solid objects in its box.
uniform mat4 _ViewProjection;
uniform mat4 _Box, _ToBox, _FromScreen;
#ifdef VERTEX
layout(location = 0) in vec3 position;
void main() { gl_Position = _ViewProjection * (_Box * vec4(position, 1.0)); }
#else
#include Shapes
uniform sampler2D _Depth;
uniform vec4 _Size, _Color;
uniform int _Shape;
out vec4 result;
void main()
{
    vec2 at = gl_FragCoord.xy * _Size.xy;
    vec4 place = _FromScreen * vec4(at * 2.0 - 1.0, texture(_Depth, at).r * 2.0 - 1.0, 1.0);
    vec3 inside = (_ToBox * vec4(place.xyz / place.w, 1.0)).xyz;
    if (any(greaterThan(abs(inside), vec3(0.5)))) discard;
#ifdef SOFT
    float alpha = softShape(inside.xz * 2.0);
#else
    float alpha = shape(_Shape, inside.xz * 2.0);
#endif
    result = vec4(_Color.rgb, alpha * _Color.a * clamp(1.7 - abs(inside.y) * 3.4, 0.0, 1.0));
}
#endif
