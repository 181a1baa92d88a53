// Draws boxes with round corners, pictures and plain text over the scene.
#ifdef VERTEX
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 border;  // colour of the border
layout(location = 4) in vec4 form;    // offset from the middle of the box in points, half its size
layout(location = 5) in vec4 kind;    // 0 box, 1 picture, 2 text; corner radius, border width, softness
uniform vec4 _Screen;
out vec2 vUv;
out vec4 vColor, vBorder, vForm, vKind;
void main()
{
    vUv = uv;
    vColor = color;
    vBorder = border;
    vForm = form;
    vKind = kind;
    gl_Position = vec4(position.x * _Screen.x - 1.0, 1.0 - position.y * _Screen.y, 0.0, 1.0);
}
#else
uniform sampler2D _MainTex;
in vec2 vUv;
in vec4 vColor, vBorder, vForm, vKind;
out vec4 result;
void main()
{
    if (vKind.x > 1.5)
    {
        // The atlas holds distances to the outline: 0.5 on it, more inside.
        float inside = texture(_MainTex, vUv).r;
        float soft = max(fwidth(inside) * 0.75, 0.001);
        float fill = smoothstep(0.5 - soft, 0.5 + soft, inside);
        float edge = vKind.z > 0.0 ? smoothstep(0.5 - vKind.z - soft, 0.5 - vKind.z + soft, inside) : fill;
        vec4 color = vec4(mix(vBorder.rgb, vColor.rgb, vKind.z > 0.0 ? fill : 1.0), mix(vBorder.a, vColor.a, fill));
        result = vec4(color.rgb, color.a * edge);
        return;
    }
    vec4 color = vKind.x > 0.5 ? vColor * texture(_MainTex, vUv) : vColor;
    vec2 q = abs(vForm.xy) - vForm.zw + vKind.y;
    float away = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - vKind.y;
    if (vKind.z > 0.0) color = mix(color, vBorder, clamp(away + vKind.z + 0.5, 0.0, 1.0));
    result = vec4(color.rgb, color.a * clamp(0.5 - away, 0.0, 1.0));
}
#endif
