// What all surfaces share: the sun with its shadow, soft light around, fog, and the way light becomes a picture.
uniform vec4 _SunDirection, _SunColor, _Shade, _Above, _Below, _FogColor, _Fog, _Eye, _Horizon;
uniform sampler2DShadow _ShadowMap;
uniform mat4 _ShadowMatrix;
uniform vec4 _ShadowSettings; // texel, distance, strength
uniform vec4 _LampPlace[4], _LampColor[4];
uniform int _Lamps;

vec3 linear(vec3 color) { return color * color; }

vec3 toPicture(vec3 light)
{
    // Bright parts roll off softly and keep their colour; dark ones stay clear.
    vec3 x = max(light, 0.0);
    float peak = max(x.r, max(x.g, x.b));
    float soft = peak < 0.7 ? peak : 0.7 + 0.3 * (1.0 - exp(-(peak - 0.7) / 0.3));
    x *= soft / max(peak, 1e-4);
    x = mix(x, vec3(soft), clamp((peak - 1.0) * 0.35, 0.0, 0.6));
    return sqrt(x);
}

float sunlight(vec3 place, vec3 normal, float far)
{
    if (far > _ShadowSettings.y) return 1.0;
    vec3 at = (_ShadowMatrix * vec4(place + normal * 0.06, 1.0)).xyz;
    if (any(greaterThan(abs(at - 0.5), vec3(0.5)))) return 1.0;
    float texel = _ShadowSettings.x;
    float lit = texture(_ShadowMap, at + vec3(-0.7, -0.3, 0.0) * texel) + texture(_ShadowMap, at + vec3(0.3, -0.7, 0.0) * texel)
        + texture(_ShadowMap, at + vec3(0.7, 0.3, 0.0) * texel) + texture(_ShadowMap, at + vec3(-0.3, 0.7, 0.0) * texel);
    return mix(lit * 0.25, 1.0, smoothstep(0.8, 1.0, far / _ShadowSettings.y));
}

// Two soft steps from shade to light; the shade keeps a colour of its own.
vec3 surface(vec3 albedo, vec3 place, vec3 normal, vec3 toEye, float far, float open, float gloss, float glow)
{
    vec3 toSun = -_SunDirection.xyz;
    float facing = dot(normal, toSun);
    float steps = smoothstep(-0.02, 0.22, facing) * 0.74 + smoothstep(0.42, 0.66, facing) * 0.26;
    float lit = steps > 0.001 ? steps * sunlight(place, normal, far) : 0.0;

    vec3 around = mix(_Below.rgb, _Above.rgb, normal.y * 0.5 + 0.5) * mix(_Shade.rgb, vec3(1.0), 0.35 + 0.65 * lit) * open;
    vec3 light = around + _SunColor.rgb * lit * mix(0.75, 1.0, open);
    for (int i = 0; i < _Lamps; i++)
    {
        vec3 to = _LampPlace[i].xyz - place;
        float fall = clamp(1.0 - dot(to, to) / (_LampPlace[i].w * _LampPlace[i].w), 0.0, 1.0);
        light += _LampColor[i].rgb * fall * fall * smoothstep(-0.2, 0.6, dot(normal, normalize(to)));
    }
    vec3 color = albedo * mix(light, vec3(1.6), glow);

    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    edge *= edge;
    color += _Above.rgb * (edge * edge * (0.25 + 0.75 * gloss) * (0.45 + 0.55 * normal.y) * open * 0.5);
    if (gloss > 0.02)
    {
        float shine = dot(normal, normalize(toSun + toEye));
        float size = mix(0.93, 0.985, gloss);
        color += _SunColor.rgb * (smoothstep(size, size + 0.012, shine) * gloss * 0.55 * lit);
    }
    return color;
}

vec3 fogged(vec3 color, vec3 toEye, float far)
{
    float amount = clamp((far - _Fog.x) * _Fog.y, 0.0, 1.0);
    amount = amount * amount * (3.0 - 2.0 * amount) * _Fog.z;
    float toSun = max(dot(toEye, _SunDirection.xyz), 0.0);
    return mix(color, _FogColor.rgb + _SunColor.rgb * (toSun * toSun * toSun * 0.12), amount);
}
