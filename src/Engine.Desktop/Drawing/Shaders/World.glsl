// Draws all solid objects.
// STATIC: merged geometry of the level, whose vertices carry their material. All other objects are instances.
// SKINNED: the mesh follows bones, which lie in _Instances too.
// HERO adds a rim of light. EFFECTS adds what few instances need at a time: a flash, chosen colours, dissolving.
// COVERING: the object may hide the subject of the camera.

// An instance has a record of 14 texels in _Instances, written by Renderer.Instances.cs:
//  0 to 2  transform                                    8  colour of the outline
//  3       colour                                       9  colour of the skin
//  4       gloss, glow, first bone, dissolved part     10  colour of the hair
//  5       colour of the flash, strength               11  shift in the shadow map, is hair, two strengths of a shine
//  6       colour of the rim                           12  colour of the outline behind walls
//  7       power and strength of the rim, width of the outline, length of the object
//  13      how much of it is drawn; see Visibility.cs
#define RECORD 14
uniform mat4 _ViewProjection;

#ifdef VERTEX
#if !defined(STATIC) || defined(COVERING)
uniform samplerBuffer _Instances;
#endif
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

PASS vec3 vPosition;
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
flat PASS vec4 vVisibility;
flat PASS float vLength;
#endif
#ifdef EFFECTS
flat PASS float vGone;
#endif
#ifdef OUTLINE
flat PASS vec4 vRim;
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
    vPosition = position;
    vNormal = normal;
    vColor = color;
    vSurface = vec3(uv, 1.0);
#ifdef COVERING
    vVisibility = texelFetch(_Instances, _Base + int(bones.x + bones.y * 256u));
#endif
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
    vPosition = moved(record, place);
#if defined(SKINNED) || defined(COVERING)
    vVisibility = texelFetch(_Instances, record + 13);
    vLength = texelFetch(_Instances, record + 7).w;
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
    vShadow = (_ShadowMatrix * vec4(vPosition + vNormal * 0.06, 1.0)).xyz;
#ifndef STATIC
    vShadow.z -= texelFetch(_Instances, record + 11).x;
#endif
    gl_Position = _ViewProjection * vec4(vPosition, 1.0);
#ifdef EFFECTS
    vGone = surface.w;
#endif
#ifdef OUTLINE
    // The outline is equally wide on the screen near and far, and thinner only at a great distance.
    vec3 out3 = (_ViewProjection * vec4(normalize(vNormal), 0.0)).xyz;
    float width = texelFetch(_Instances, record + 7).z * clamp(14.0 / gl_Position.w, 0.35, 1.0);
    gl_Position.xy += normalize(out3.xy + 1e-5) * width * _Screen.zw * gl_Position.w;
#ifdef THROUGH
    vRim = texelFetch(_Instances, record + 12);
    // Moved towards the eye, so that soles which sink into the ground don't count as hidden.
    vec4 nearer = _ViewProjection * vec4(vPosition + normalize(_Eye.xyz - vPosition) * 0.4, 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
#else
    vRim = texelFetch(_Instances, record + 8);
    // Moved a little behind the body, so that flat things on it have no outline of their own.
    vec4 behind = _ViewProjection * vec4(vPosition - normalize(_Eye.xyz - vPosition) * 0.05, 1.0);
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
#if defined(EFFECTS) && defined(HERO) && !defined(SHADOW) && !defined(OUTLINE)
// Pixels read this buffer only where a vertex can't pass on all they need, and it is declared last. A driver without a
// graphics card makes another version of a shader when the texture before it on the same slot was of another kind.
uniform samplerBuffer _Instances;
#endif
#if !defined(SHADOW) && (defined(SKINNED) || defined(COVERING))
#include Sight
#endif

void main()
{
#ifdef EFFECTS
    if (vGone > 0.0)
    {
        vec3 cell = floor(vPosition * 14.0);
        float noise = fract(sin(dot(cell, vec3(12.98, 78.23, 37.71))) * 43758.5);
        if (noise < vGone) discard;
    }
#endif
#ifndef SHADOW
#if defined(SKINNED) || defined(COVERING)
    if (isLeftOut()) discard;
#endif
#ifdef OUTLINE
#ifdef THROUGH
    // Draws every second pixel of the hidden shape, and all pixels along its edge.
    float rim = 1.0 - abs(dot(normalize(vNormal), normalize(_Eye.xyz - vPosition)));
    if (rim < 0.75 && ((int(gl_FragCoord.x) + int(gl_FragCoord.y)) & 1) == 0) discard;
#endif
    result = vRim;
#else
    vec3 toEye = _Eye.xyz - vPosition;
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
    // In the mesh, pure red is skin and pure green is hair. They are replaced by the chosen colours, in the same strength.
    vec4 skin = texelFetch(_Instances, vRecord + 9), hair = texelFetch(_Instances, vRecord + 10);
    if (skin.a > 0.0 && paint.g + paint.b < 0.02 * paint.r) paint = skin.rgb * paint.r;
    else if (hair.a > 0.0 && paint.r + paint.b < 0.02 * paint.g) paint = hair.rgb * paint.g;
#endif
    vec3 normal = normalize(vNormal);
#if PATTERN > 0
    paint = patterned(paint, vPosition, normal, far);
#endif
#ifdef LIQUID
    // Two waves bend each other, and a line of foam runs where they cancel out.
    vec2 bend = sin(vPosition.zx * vec2(0.23, 0.19) + vPosition.y * 0.6 + _Time * vec2(0.5, -0.4));
    vec2 swell = sin(vPosition.xz * vec2(0.42, 0.55) + bend * 1.9 + _Time * vec2(0.4, 0.6));
    float wave = swell.x + swell.y;
    float foam = clamp((0.11 - abs(wave - 0.5)) / (0.03 + far * 0.002), 0.0, 1.0) * clamp(bend.x * bend.y * 2.0 + 0.7, 0.0, 1.0);
    paint = mix(paint * (0.97 + 0.03 * clamp((wave - 0.5) * 9.0, -1.0, 1.0)), vec3(1.0), foam * 0.55);
#endif
    vec3 light = surface(linear(paint), vPosition, vShadow, normal, toEye, far, vColor.a, vSurface.x, vSurface.y);
#ifdef HERO
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    light += vec3(clamp(edge * 3.3 - 1.8, 0.0, 1.0) * 0.22) * (0.6 + 0.4 * normal.y);
#ifdef GLAZED
    vec3 mirrored = reflect(-toEye, normal);
    light = light * (0.8 + 0.3 * light) + mix(_Shade.rgb * 0.3, _Above.rgb, smoothstep(0.0, 0.12, mirrored.y)) * (0.12 + 0.6 * edge * edge);
    light += smoothstep(0.9, 0.93, dot(mirrored, normalize(vec3(0.0, 0.6, 0.0) - _SunDirection.xyz)));
#endif
#ifdef GLOWING
    float wave = sin(vPosition.y * 4.5 - _Time * 3.5) * 0.5 + 0.5;
    light = max(light, linear(paint) * (0.8 + 0.9 * wave * wave)) + linear(paint) * edge;
#endif
#endif
#if defined(EFFECTS) && defined(HERO)
    vec4 flash = texelFetch(_Instances, vRecord + 5), rim = texelFetch(_Instances, vRecord + 6), more = texelFetch(_Instances, vRecord + 7);
    light += linear(rim.rgb) * (pow(edge, max(more.x, 0.1)) * more.y);
    if (texelFetch(_Instances, vRecord + 11).y > 0.0)
    {
        // Strands of hair hang down, so their shine is a band around them.
        float along = dot(normalize(vec3(0.0, 1.0, 0.0) - normal * normal.y + 1e-4), normalize(toEye - _SunDirection.xyz));
        light += _SunColor.rgb * linear(paint) * (clamp(pow(1.0 - along * along, 12.0) * 2.2 - 1.0, 0.0, 1.0) * 0.8);
    }
    vec2 indicate = texelFetch(_Instances, vRecord + 11).zw;
    float band = smoothstep(0.55, 0.9, sin(vPosition.y * 7.0 - _Time * 9.0));
    // The shine is multiplied by the colour of the surface, so that eyes and mouth stay dark.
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
