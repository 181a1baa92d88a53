// Particles, trails and lines: corners in world space, made anew each frame.
#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec3 at;
uniform mat4 _ViewProjection;
out vec4 vColor;
out vec3 vAt;
void main()
{
    vColor = color;
    vAt = at;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
#include Shapes
uniform sampler2D _MainTex;
in vec4 vColor;
in vec3 vAt;
out vec4 result;
void main()
{
    int kind = int(vAt.z + 0.5);
    if (kind == 100) { result = vColor * texture(_MainTex, vAt.xy * 0.5 + 0.5); return; }
    float inside = kind == 101 ? 1.0 - abs(vAt.y) * abs(vAt.y) : kind == 102 ? 1.0 : shape(kind, vAt.xy);
    float shade = kind == 4 ? 0.86 + 0.14 * smoothstep(-0.7, 0.5, vAt.y - vAt.x * 0.3) : 1.0;
    result = vec4(vColor.rgb * shade, vColor.a * inside);
}
#endif
