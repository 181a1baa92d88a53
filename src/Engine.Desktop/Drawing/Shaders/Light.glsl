// Shared by all surfaces: the sun with its shadow, soft light from all around, fog, and how light becomes a colour.
uniform vec4 _SunDirection, _SunColor, _Shade, _Above, _Below, _FogColor, _Fog, _Eye;
uniform sampler2DShadow _ShadowMap;
uniform vec4 _ShadowSettings; // texel, distance, 5 / distance
uniform vec4 _LampPosition[4], _LampColor[4];
uniform int _Lamps;
#ifdef GRADIENT
uniform sampler2D _Gradient;
#endif

vec3 linear(vec3 color) { return color * color; }

vec3 toPicture(vec3 light)
{
    // Very bright light is limited softly and turns a little whiter; other colours are kept.
    float peak = max(light.r, max(light.g, light.b));
    float over = max(peak - 0.8, 0.0);
    return sqrt(max(mix(light, vec3(peak), min(over * 0.12, 0.5)) / (1.0 + over * 0.7), 0.0));
}

float sunlight(vec3 inShadowMap, float far)
{
    if (far > _ShadowSettings.y) return 1.0;
#if defined(_SHADER_QUALITY_LOW) || defined(_SHADER_QUALITY_MEDIUM)
    float lit = textureLod(_ShadowMap, inShadowMap, 0.0);
#else
    vec2 aside = vec2(0.9, 0.4) * _ShadowSettings.x;
    float lit = (textureLod(_ShadowMap, vec3(inShadowMap.xy + aside, inShadowMap.z), 0.0) + textureLod(_ShadowMap, vec3(inShadowMap.xy - aside, inShadowMap.z), 0.0)) * 0.5;
#endif
    return mix(lit, 1.0, clamp(far * _ShadowSettings.z - 4.0, 0.0, 1.0));
}

// Lights a surface in two soft steps from shade to light; the shade has a colour of its own.
vec3 surface(vec3 albedo, vec3 position, vec3 inShadowMap, vec3 normal, vec3 toEye, float far, float open, float gloss, float glow)
{
    vec3 toSun = -_SunDirection.xyz;
    float facing = dot(normal, toSun);
    float lit = (clamp(facing * 4.2, 0.0, 1.0) * 0.74 + clamp(facing * 4.2 - 1.8, 0.0, 1.0) * 0.26) * sunlight(inShadowMap, far);

    float up = normal.y * 0.5 + 0.5;
#ifdef GRADIENT
    vec3 shade = linear(textureLod(_Gradient, vec2(lit, 0.5), 0.0).rgb);
#else
    vec3 shade = mix(_Shade.rgb, vec3(1.0), lit);
#endif
    vec3 light = mix(_Below.rgb, _Above.rgb, up) * (shade * open) + _SunColor.rgb * (lit * (0.75 + 0.25 * open));
#ifdef LAMPS
    for (int i = 0; i < _Lamps; i++)
    {
        vec3 to = _LampPosition[i].xyz - position;
        float fall = clamp(1.0 - dot(to, to) / (_LampPosition[i].w * _LampPosition[i].w), 0.0, 1.0);
        light += _LampColor[i].rgb * (fall * fall * clamp(dot(normal, normalize(to)) * 1.2 + 0.2, 0.0, 1.0));
    }
#endif
    vec3 color = albedo * mix(light, vec3(1.6), glow);

#ifdef _SHADER_QUALITY_LOW
    return color;
#else
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    edge *= edge;
    color += _Above.rgb * (edge * edge * (0.12 + 0.38 * gloss) * up * open);
    float shine = dot(normal, normalize(toSun + toEye));
    float size = 0.93 + 0.055 * gloss;
    return color + _SunColor.rgb * (clamp((shine - size) * 83.0, 0.0, 1.0) * gloss * 0.55 * lit);
#endif
}

// Returns the final colour, with the fog of its distance.
vec4 finished(vec3 light, float far, float alpha)
{
    float amount = clamp((far - _Fog.x) * _Fog.y, 0.0, 1.0);
    return vec4(mix(toPicture(light), _FogColor.rgb, amount * (2.0 - amount) * _Fog.z), alpha);
}
