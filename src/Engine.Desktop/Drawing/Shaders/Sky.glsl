// Draws the sky on a dome around the camera: a gradient, the sun, and two rings of clouds that drift at different speeds.
#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 3) in vec2 uv;
uniform mat4 _ViewProjection;
uniform vec4 _Eye;
uniform float _Time;
out vec3 vDirection;
out vec4 vClouds;
void main()
{
    vDirection = position;
    vClouds = vec4(uv.x * 2.0 + _Time * 0.0006, 1.02 - position.y * 2.3, uv.x + 0.37 + _Time * 0.0012, 1.3 - position.y * 1.7);
    gl_Position = (_ViewProjection * vec4(_Eye.xyz + position * 50.0, 1.0)).xyww;
}
#else
in vec3 vDirection;
in vec4 vClouds;
uniform vec4 _Top, _Horizon, _Ground, _CloudColor, _Sun, _SunColor;
uniform sampler2D _Clouds;
out vec4 result;
void main()
{
    float up = vDirection.y, down = 1.0 - max(up, 0.0);
    vec3 color = mix(_Top.rgb, _Horizon.rgb, down * down * down);
    color = mix(color, _Ground.rgb, clamp(up * -6.0, 0.0, 1.0));
    vec4 low = textureLod(_Clouds, vClouds.xy, 0.0), high = textureLod(_Clouds, vClouds.zw, 0.0);
    vec3 shade = mix(_Top.rgb, _CloudColor.rgb, 0.62);
    color = mix(color, mix(shade, _CloudColor.rgb, 0.4 + 0.6 * low.r), low.a * _CloudColor.a * 0.8);
    float toSun = dot(vDirection, _Sun.xyz);
    color += _SunColor.rgb * (clamp((toSun - 0.9975) * 1200.0, 0.0, 1.0) + clamp((toSun - 0.9) * 2.5, 0.0, 1.0) * 0.12);
    color = mix(color, mix(shade, _CloudColor.rgb, high.r), high.a * _CloudColor.a);
    result = vec4(color, 1.0);
}
#endif
