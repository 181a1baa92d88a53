// Draws menus. Shapes with round corners, pictures and letters share one shader, so that a screen needs few draw calls.
#define MOST_CLIPS 48
uniform vec4 _Clips[MOST_CLIPS * 2];  // of each: its rectangle; then radius, softness and the clip that cuts it
#ifdef VERTEX
layout(location = 0) in vec4 corner;  // position on the canvas, position in the texture
layout(location = 1) in vec4 shape;   // offset from the middle of the shape, half its size
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 border;
layout(location = 4) in vec4 form;    // radius, border, softness, kind
layout(location = 5) in vec2 more;    // clip, saturation
uniform mat4 _Matrix;
out vec2 vAt, vUv;
out vec4 vShape, vColor;
flat out vec4 vBorder, vForm, vClip;
flat out vec4 vMore;                  // saturation; radius, softness and outer clip of the clip
void main()
{
    vAt = corner.xy;
    vUv = corner.zw;
    vShape = shape;
    vColor = color;
    vBorder = border;
    vForm = form;
    int clip = int(more.x + 0.5);
    vClip = _Clips[clip * 2];
    vMore = vec4(more.y, _Clips[clip * 2 + 1].xyz);
    if (clip == 0) vMore.y = -1.0;
    gl_Position = _Matrix * vec4(corner.xy, 0.0, 1.0);
}
#else
#include Shapes
#include CanvasEffects
uniform sampler2D _MainTex, _Letters;
uniform float _Share;                 // how much of the canvas is seen
#ifdef BEHIND
uniform sampler2D _Depth;
uniform vec4 _Window;                 // size of the window, and how many of its pixels one pixel of the world's picture covers
#endif
in vec2 vAt, vUv;
in vec4 vShape, vColor;
flat in vec4 vBorder, vForm, vClip;
flat in vec4 vMore;
out vec4 result;

// Returns the distance to the edge of a rectangle with round corners; it is negative inside.
float rim(vec2 at, vec2 size, float radius)
{
    vec2 q = abs(at) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

#ifdef CLIPS
// Returns how much of a pixel lies within a clip.
float share(vec4 area, float radius, float softness, float pixel)
{
    vec2 half_ = (area.zw - area.xy) * 0.5;
    float away = rim(vAt - area.xy - half_, half_, radius);
    return clamp(softness > 0.0 ? -away / softness : 0.5 - away / pixel, 0.0, 1.0);
}
#endif

void main()
{
#ifdef BEHIND
    // The world's depth has coarser pixels. Without some slack, a text would vanish in a slanted board that it lies on.
    float slack = (abs(dFdx(gl_FragCoord.z)) + abs(dFdy(gl_FragCoord.z))) * _Window.z;
    if (texture(_Depth, gl_FragCoord.xy / _Window.xy).r < gl_FragCoord.z - slack) discard;
#endif
    vec4 color = vColor;
#ifdef MORE
    if (vForm.w > 2.5) color.a *= shape(int(vForm.w - 2.5), vShape.xy);
#endif
#ifdef LETTERS
    if (vForm.w > 1.5 && vForm.w < 2.5)
    {
        float inside = texture(_Letters, vUv).r;
        float soft = clamp(fwidth(inside) * 0.7, 0.004, 0.4);
        float edge = 0.5 - vForm.z;
        color.a *= smoothstep(edge - soft, edge + soft, inside) * (1.0 - vForm.y * smoothstep(0.5 + soft, 0.5 + soft * 3.0, inside));
    }
#endif
#ifdef PICTURES
    if (vForm.w > 0.5 && vForm.w < 1.5) color *= texture(_MainTex, vUv);
#endif
#ifdef SHAPES
    if (vForm.w < 1.5 && vShape.z < 1e5)
    {
        float away = rim(vShape.xy, vShape.zw, vForm.x);
        // Measured across the edge, so that squashed shapes have smooth edges too.
        float pixel = max(length(vec2(dFdx(away), dFdy(away))), 1e-5);
        if (vForm.y > 0.0)
        {
            // The border is drawn over the inner colour.
            float below = color.a * (1.0 - vBorder.a), all = max(vBorder.a + below, 1e-4);
            vec4 over = vec4((vBorder.rgb * vBorder.a + color.rgb * below) / all, all);
            color = mix(color.a > 0.0 ? color : vec4(over.rgb, 0.0), over, clamp((away + vForm.y) / pixel + 0.5, 0.0, 1.0));
        }
        float fall = clamp(0.5 - away / (vForm.z > 0.0 ? vForm.z * 2.0 : pixel), 0.0, 1.0);
        color.a *= vForm.z > 0.0 ? fall * fall : fall;
    }
#endif
#ifdef EFFECT
    // Effects get positions from -1 to 1 over the whole rectangle.
    color = effect(color, vShape.z < 1e5 ? vShape.xy / vShape.zw : vShape.xy);
#endif
#ifdef CLIPS
    if (vMore.y >= 0.0)
    {
        float pixel = max(length(vec2(dFdx(vAt.x), dFdy(vAt.x))), 1e-5);
        color.a *= share(vClip, vMore.y, vMore.z, pixel);
        for (int outer = int(vMore.w + 0.5); outer > 0; outer = int(_Clips[outer * 2 + 1].z + 0.5))
            color.a *= share(_Clips[outer * 2], _Clips[outer * 2 + 1].x, _Clips[outer * 2 + 1].y, pixel);
    }
#endif
#ifdef MORE
    if (vMore.x < 1.0) color.rgb = mix(dot(color.rgb, vec3(0.3, 0.59, 0.11)) * vec3(0.74, 0.76, 0.9), color.rgb, vMore.x);
#endif
    result = vec4(color.rgb, color.a * _Share);
}
#endif
