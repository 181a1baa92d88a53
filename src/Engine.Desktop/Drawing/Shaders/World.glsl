// Everything solid. STATIC: merged level geometry, whose vertices carry their material. Otherwise each instance has a
// record of texels in _Instances; SKINNED ones have their bones there too. HERO adds a rim of light, EFFECTS the flash,
// colours and crumbling that few need at a time. COVERING is for what may stand between the eye and whom the camera films.
#define RECORD 13
uniform mat4 _ViewProjection;

#ifndef STATIC
uniform samplerBuffer _Instances;
#endif

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
uniform int _Base;
uniform vec4 _Screen, _Eye;
uniform mat4 _ShadowMatrix;
#define PASS out
#else
#define PASS in
#endif

PASS vec3 vPlace;
PASS vec3 vNormal;
PASS vec3 vShadow;
PASS vec4 vColor;
PASS vec3 vSurface;
#ifdef TEXTURED
PASS vec2 vUv;
#endif
#ifndef STATIC
flat PASS int vRecord;
#endif
#if defined(SKINNED) || defined(COVERING)
uniform vec4 _Subject; // the way from the eye to the camera's subject, and the distance
#endif
#ifdef SKINNED
flat PASS float vCovers;
#endif

#ifdef VERTEX
#ifndef STATIC
vec3 moved(int at, vec4 point)
{
    return vec3(dot(texelFetch(_Instances, at), point), dot(texelFetch(_Instances, at + 1), point), dot(texelFetch(_Instances, at + 2), point));
}
#endif

void main()
{
#ifdef STATIC
    vPlace = position;
    vNormal = normal;
    vColor = color;
    vSurface = vec3(uv, 1.0);
#else
    int record = (_Base + gl_InstanceID) * RECORD;
    vRecord = record;
    vec4 place = vec4(position, 1.0);
    vec3 way = normal;
    vec4 surface = texelFetch(_Instances, record + 4);
#ifdef SKINNED
    if (surface.z > 0.0)
    {
        int first = int(surface.z);
        vec4 x = vec4(0.0), y = vec4(0.0), z = vec4(0.0);
        for (int i = 0; i < 4; i++)
        {
            int bone = first + int(bones[i]) * 3;
            x += texelFetch(_Instances, bone) * weights[i];
            y += texelFetch(_Instances, bone + 1) * weights[i];
            z += texelFetch(_Instances, bone + 2) * weights[i];
        }
        place = vec4(dot(x, place), dot(y, place), dot(z, place), 1.0);
        way = vec3(dot(x.xyz, way), dot(y.xyz, way), dot(z.xyz, way));
    }
#endif
    vPlace = moved(record, place);
#ifdef SKINNED
    vec3 feet = moved(record, vec4(0.0, 0.0, 0.0, 1.0));
    // Measured over the ground: what the subject wears or holds hangs above the feet, not before them.
    vec3 subject = _Eye.xyz + _Subject.xyz * _Subject.w;
    float before = dot(subject.xz - feet.xz, _Subject.xz) / max(length(_Subject.xz), 0.01);
    bool isHeld = texelFetch(_Instances, record + 7).w > 0.0;
    vCovers = !isHeld && distance(feet, vPlace) < 4.0 ? clamp(before * 4.0 - 0.8, 0.0, 1.0) : 0.0;
#endif
    vNormal = normalize(moved(record, vec4(way, 0.0)));
    vec4 tint = texelFetch(_Instances, record + 3);
    vColor = color * vec4(tint.rgb, 1.0);
#ifdef TEXTURED
    vSurface = vec3(surface.xy, tint.a);
    vUv = uv;
#else
    vSurface = vec3(surface.xy + uv, tint.a);
#endif
#endif
    vShadow = (_ShadowMatrix * vec4(vPlace + vNormal * 0.06, 1.0)).xyz;
#ifndef STATIC
    vShadow.z -= texelFetch(_Instances, record + 11).x;
#endif
    gl_Position = _ViewProjection * vec4(vPlace, 1.0);
#ifdef OUTLINE
    // Pushed out by the same number of pixels near and far, thinner only in the distance.
    vec3 out3 = (_ViewProjection * vec4(normalize(vNormal), 0.0)).xyz;
    float width = texelFetch(_Instances, record + 7).z * clamp(14.0 / gl_Position.w, 0.35, 1.0);
    gl_Position.xy += normalize(out3.xy + 1e-5) * width * _Screen.zw * gl_Position.w;
#ifdef THROUGH
    // Soles that sink into the ground are not hidden.
    vec4 nearer = _ViewProjection * vec4(vPlace + normalize(_Eye.xyz - vPlace) * 0.4, 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
#else
    // A little behind the body: what lies flat on it has no line of its own.
    vec4 behind = _ViewProjection * vec4(vPlace - normalize(_Eye.xyz - vPlace) * 0.05, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
#endif
}

#else

#ifndef SHADOW
#include Light
#include Pattern
uniform sampler2D _MainTex;
uniform float _Time;
out vec4 result;
#endif

void main()
{
#ifdef EFFECTS
    float gone = texelFetch(_Instances, vRecord + 4).w;
    if (gone > 0.0)
    {
        vec3 cell = floor(vPlace * 14.0);
        float noise = fract(sin(dot(cell, vec3(12.98, 78.23, 37.71))) * 43758.5);
        if (noise < gone) discard;
    }
#endif
#ifndef SHADOW
#if defined(SKINNED) || defined(COVERING)
    // What hides the camera's subject is seen through, by leaving out pixels in a pattern of four by four.
    int column = int(gl_FragCoord.x) & 3, row = int(gl_FragCoord.y) & 3;
    int order = ((column ^ row) & 1) * 8 + (row & 1) * 4 + ((column ^ row) >> 1) * 2 + (row >> 1);
    vec3 seen = vPlace - _Eye.xyz;
    float away = length(seen);
    float aside = length(cross(seen, _Subject.xyz));
#ifdef SKINNED
    const float trace = 0.2;
    // So is who stands right before the camera, unless the subject is as near.
    float nearest = _Subject.w > 0.0 ? min(1.4, _Subject.w - 2.0) : 0.6;
    float there = min(away - nearest, max(1.0 - vCovers, (aside / away * _Subject.w - 1.0) * 2.5));
#else
    const float trace = 0.13;
    // Walls and washing give a wide view, as does a roof just below the camera. A floor only opens before the subject,
    // and never at their feet.
    float before = _Subject.w - dot(seen, _Subject.xyz);
    float feet = min(_Eye.y + _Subject.y * _Subject.w - 0.8, _Eye.y);
    float floorness = clamp(vNormal.y * 3.0 - 0.6, 0.0, 1.0) * clamp(_Eye.y - vPlace.y - 1.0, 0.0, 1.0);
    aside *= mix(1.0, _Subject.w / away, floorness);
    float there = max(max(1.6 - before * 1.6, (aside - 1.0) * 4.0), (feet - vPlace.y) * 6.0 + 1.0);
#endif
    if ((float(order) + 0.5) / 16.0 > max(there, trace)) discard;
#endif
#ifdef OUTLINE
#ifdef THROUGH
    // A shape that is seen through: every other pixel, and all along its rim.
    float rim = 1.0 - abs(dot(normalize(vNormal), normalize(_Eye.xyz - vPlace)));
    if (rim < 0.75 && ((int(gl_FragCoord.x) + int(gl_FragCoord.y)) & 1) == 0) discard;
    result = texelFetch(_Instances, vRecord + 12);
#else
    result = texelFetch(_Instances, vRecord + 8);
#endif
#else
    vec3 toEye = _Eye.xyz - vPlace;
    float far = 1.0 / gl_FragCoord.w;
    toEye *= inversesqrt(dot(toEye, toEye));
    vec3 paint = vColor.rgb;
    float alpha = vSurface.z;
#ifdef TEXTURED
    vec4 texel = texture(_MainTex, vUv);
    paint *= texel.rgb;
    alpha *= texel.a;
#endif
#ifdef UNLIT
    vec3 light = linear(paint) * (1.0 + vSurface.y);
#else
#if defined(EFFECTS) && defined(HERO)
    // Where the material has colours for them, pure red is skin and pure green is hair; how strong the paint is stays.
    vec4 skin = texelFetch(_Instances, vRecord + 9), hair = texelFetch(_Instances, vRecord + 10);
    if (skin.a > 0.0 && paint.g + paint.b < 0.02 * paint.r) paint = skin.rgb * paint.r;
    else if (hair.a > 0.0 && paint.r + paint.b < 0.02 * paint.g) paint = hair.rgb * paint.g;
#endif
    vec3 normal = normalize(vNormal);
#if PATTERN > 0
    paint = patterned(paint, vPlace, normal, far);
#endif
#ifdef LIQUID
    // Two swells that bend each other; a line of foam winds along where they cancel out.
    vec2 bend = sin(vPlace.zx * vec2(0.23, 0.19) + vPlace.y * 0.6 + _Time * vec2(0.5, -0.4));
    vec2 swell = sin(vPlace.xz * vec2(0.42, 0.55) + bend * 1.9 + _Time * vec2(0.4, 0.6));
    float wave = swell.x + swell.y;
    float foam = clamp((0.11 - abs(wave - 0.5)) / (0.03 + far * 0.002), 0.0, 1.0) * clamp(bend.x * bend.y * 2.0 + 0.7, 0.0, 1.0);
    paint = mix(paint * (0.97 + 0.03 * clamp((wave - 0.5) * 9.0, -1.0, 1.0)), vec3(1.0), foam * 0.55);
#endif
    vec3 light = surface(linear(paint), vPlace, vShadow, normal, toEye, far, vColor.a, vSurface.x, vSurface.y);
#ifdef HERO
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    light += vec3(clamp(edge * 3.3 - 1.8, 0.0, 1.0) * 0.22) * (0.6 + 0.4 * normal.y);
#ifdef GLAZED
    vec3 mirrored = reflect(-toEye, normal);
    light = light * (0.8 + 0.3 * light) + mix(_Shade.rgb * 0.3, _Above.rgb, smoothstep(0.0, 0.12, mirrored.y)) * (0.12 + 0.6 * edge * edge);
    light += smoothstep(0.9, 0.93, dot(mirrored, normalize(vec3(0.0, 0.6, 0.0) - _SunDirection.xyz)));
#endif
#ifdef GLOWING
    float wave = sin(vPlace.y * 4.5 - _Time * 3.5) * 0.5 + 0.5;
    light = max(light, linear(paint) * (0.8 + 0.9 * wave * wave)) + linear(paint) * edge;
#endif
#endif
#if defined(EFFECTS) && defined(HERO)
    vec4 flash = texelFetch(_Instances, vRecord + 5), rim = texelFetch(_Instances, vRecord + 6), more = texelFetch(_Instances, vRecord + 7);
    light += linear(rim.rgb) * (pow(edge, max(more.x, 0.1)) * more.y);
    if (texelFetch(_Instances, vRecord + 11).y > 0.0)
    {
        // Strands run down: their shine is a band around them.
        float along = dot(normalize(vec3(0.0, 1.0, 0.0) - normal * normal.y + 1e-4), normalize(toEye - _SunDirection.xyz));
        light += _SunColor.rgb * linear(paint) * (clamp(pow(1.0 - along * along, 12.0) * 2.2 - 1.0, 0.0, 1.0) * 0.8);
    }
    vec2 indicate = texelFetch(_Instances, vRecord + 11).zw;
    float band = smoothstep(0.55, 0.9, sin(vPlace.y * 7.0 - _Time * 9.0));
    // The shine takes on the paint's own colour, so that eyes and mouth stay dark in it.
    vec3 shine = vec3(1.0, 0.62, 0.12) * indicate.x + vec3(0.7) * indicate.y;
    light += shine * (linear(paint) * (0.1 + 0.4 * band) + 0.7 * edge * edge);
    light = mix(light, linear(flash.rgb) * 1.3, flash.a);
#endif
#endif
    result = finished(light, far, alpha);
#endif
#endif
}
#endif
