// Adds a pattern that is fixed to the world. PATTERN is a number of SurfacePattern. Faint patterns fade with the distance.
#if PATTERN > 0
float soft(float x, float width) { return clamp(x / max(width, 1e-4) + 0.5, 0.0, 1.0); }

vec3 patterned(vec3 paint, vec3 position, vec3 normal, float far)
{
    vec3 side = abs(normal);
    vec2 p = side.y > 0.6 ? position.xz : side.x > side.z ? position.zy : position.xy;
    float width = far * 0.0025 + 0.01;
    float fade = clamp(1.2 - far * 0.012, 0.0, 1.0);
    float light = 0.0;
#if PATTERN == 1
    vec2 cell = abs(fract(p * 0.25) - 0.5) * 4.0 - 1.0;
    light = mix(soft(cell.x, width), 1.0 - soft(cell.x, width), soft(cell.y, width));
#elif PATTERN == 2
    light = soft(abs(fract((p.x + p.y) * 0.35) - 0.5) * 2.8 - 0.7, width);
#elif PATTERN == 3
    light = 1.0 - soft(length(fract(p * 0.7 + vec2(0.0, 0.5 * step(1.0, mod(p.x * 0.7, 2.0)))) - 0.5) - 0.22, width);
#elif PATTERN == 4
    float row = floor(p.y * 1.6);
    float gap = min(abs(fract(p.y * 1.6) - 0.5) * -2.0 + 1.0, abs(fract(p.x * 0.3 + fract(row * 0.37)) - 0.5) * -10.0 + 5.0);
    light = fract(sin(row * 12.9 + floor(p.x * 0.3 + fract(row * 0.37)) * 7.1) * 43.7) * 0.7 * step(0.06, gap);
#elif PATTERN == 5
    // Grass grows only on top.
    vec2 blob = sin(p * 0.9 + sin(p.yx * 0.7) * 1.7);
    light = mix(0.5, soft(blob.x + blob.y - 0.35, 0.06 + width), clamp(normal.y * 8.0 - 6.0, 0.0, 1.0));
#elif PATTERN == 6
    // Each cell has one crumb, with an offset and a size of its own.
    vec2 cell = floor(p * 1.3);
    vec2 luck = fract(vec2(cell.x * 0.37 + cell.y * cell.y * 0.213, cell.y * 0.61 + cell.x * cell.x * 0.171) + cell.x * cell.y * 0.413);
    float crumb = 1.0 - soft(length(fract(p * 1.3) - 0.2 - luck * 0.6) - 0.03 - 0.12 * luck.x * luck.y, width);
    light = 0.5 + crumb * (luck.y < 0.4 ? 0.9 : -0.9);
#elif PATTERN == 7
    vec2 joint = abs(fract(p * 0.5) - 0.5);
    light = 0.6 - 0.9 * soft(max(joint.x, joint.y) - 0.475, width * 0.5);
#elif PATTERN == 8
    float layer = abs(fract(position.y * 0.22 + sin((position.x + position.z) * 0.5) * 0.05) - 0.5);
    return paint * (0.92 + 0.24 * soft(layer - 0.32, width * 0.22));
#elif PATTERN == 9
    light = 0.2 + 0.5 * soft(abs(fract(p.y * 0.6 + sin(p.x * 0.9) * 0.22) - 0.5) - 0.16, width);
#elif PATTERN == 10
    vec2 seam = abs(fract(vec2(p.x + p.y, p.x - p.y) * 0.2) - 0.5) * 2.0;
    seam *= seam;
    light = 1.1 - 1.1 * dot(seam, seam);
#elif PATTERN == 11
    return mix(paint, vec3(1.0), soft(abs(fract((position.x + position.y + position.z) * 0.7) - 0.5) - 0.25, width * 0.7));
#elif PATTERN == 12
    vec2 cell = abs(fract(p * 0.625 + 0.25) - 0.5) * 1.6 - 0.4;
    return mix(paint, vec3(0.13, 0.12, 0.3), mix(soft(cell.x, width), 1.0 - soft(cell.x, width), soft(cell.y, width)));
#endif
    return paint * (1.0 + (light - 0.5) * 0.16 * fade);
}
#endif
