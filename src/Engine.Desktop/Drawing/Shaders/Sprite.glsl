// Draws particles, trails and lines. Their corners are in world space, and are sent anew in each frame.
#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec3 at;
uniform mat4 _ViewProjection;
uniform float _ClearDepth; // particles nearer to the eye than this are not drawn
out vec4 vColor;
out vec3 vAt;
void main()
{
    vColor = color;
    vAt = at;
    gl_Position = _ViewProjection * vec4(position, 1.0);
    if (_ClearDepth > 0.0) vColor.a *= clamp(gl_Position.w / _ClearDepth - 1.0, 0.0, 1.0);
}
#else
#include Shapes
uniform sampler2D _MainTex;
in vec4 vColor;
in vec3 vAt;
out vec4 result;

// Draws a ghost: a dome with a wavy hem, two raised arms, a dark edge, and a face that says "oh".
vec4 ghost(vec2 p)
{
    p.x = abs(p.x);
    float body = max(length(vec2(p.x, max(p.y - 0.3, 0.0))) - 0.6, -p.y - 0.76 - 0.1 * cos(p.x * 14.0));
    float away = min(body, length(vec2(p.x - 0.68 - 0.5 * p.y, p.y * 0.7)) - 0.15);
    float face = min(length((p - vec2(0.23, 0.34)) * vec2(1.0, 0.65)), length((p + vec2(0.0, 0.04)) * vec2(0.85, 0.6))) - 0.1;
    float pale = (1.0 - smoothstep(-0.07, -0.05, away)) * smoothstep(0.0, 0.02, face);
    return vec4(mix(vec3(0.11, 0.1, 0.29), vColor.rgb, pale), vColor.a * (1.0 - smoothstep(0.0, 0.02, away)));
}

void main()
{
    int kind = int(vAt.z + 0.5);
    if (kind == 7) { result = ghost(vAt.xy); return; }
    if (kind == 100) { result = vColor * texture(_MainTex, vAt.xy * 0.5 + 0.5); return; }
    float inside = kind == 101 ? 1.0 - abs(vAt.y) * abs(vAt.y) : kind == 102 ? 1.0 : shape(kind, vAt.xy);
    float shade = kind == 4 ? 0.86 + 0.14 * smoothstep(-0.7, 0.5, vAt.y - vAt.x * 0.3) : 1.0;
    result = vec4(vColor.rgb * shade, vColor.a * inside);
}
#endif
