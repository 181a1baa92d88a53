// A faint pattern, fixed to the world: PATTERN is a number of SurfacePattern. It fades with the distance.
#if PATTERN > 0
float soft(float x, float width) { return clamp(x / max(width, 1e-4) + 0.5, 0.0, 1.0); }

float pattern(vec3 place, vec3 normal, float far)
{
    vec3 side = abs(normal);
    vec2 p = side.y > 0.6 ? place.xz : side.x > side.z ? place.zy : place.xy;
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
#else
    // Grass grows only on top.
    vec2 blob = sin(p * 0.9 + sin(p.yx * 0.7) * 1.7);
    light = mix(0.5, soft(blob.x + blob.y - 0.35, 0.06 + width), clamp(normal.y * 8.0 - 6.0, 0.0, 1.0));
#endif
    return 1.0 + (light - 0.5) * 0.16 * fade;
}
#endif
