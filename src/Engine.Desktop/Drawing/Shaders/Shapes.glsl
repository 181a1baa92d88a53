// Shapes without textures; p runs from -1 to 1. The numbers are those of ParticleShape.
float softShape(vec2 p)
{
    float f = clamp(1.0 - length(p), 0.0, 1.0);
    return f * f * (3.0 - 2.0 * f);
}

float shape(int kind, vec2 p)
{
    float r = length(p);
    if (kind == 0) return softShape(p);
    if (kind == 1) return 1.0 - smoothstep(0.9, 1.0, r);
    if (kind == 2) return (1.0 - smoothstep(0.92, 1.0, r)) * smoothstep(0.62, 0.72, r);
    if (kind == 3)
    {
        float a = atan(p.x, p.y);
        float edge = mix(0.45, 1.0, abs(fract(a / 6.2831853 * 5.0 + 0.5) - 0.5) * -2.0 + 1.0);
        return 1.0 - smoothstep(edge - 0.1, edge, r);
    }
    if (kind == 4)
    {
        float a = atan(p.x, p.y);
        return 1.0 - smoothstep(0.8, 0.95, r + 0.07 * sin(a * 5.0) + 0.04 * sin(a * 3.0 + 1.0));
    }
    if (kind == 5) return 1.0 - smoothstep(0.0, 1.0, abs(p.x) * 2.0 + abs(p.y) * abs(p.y));
    return step(max(abs(p.x), abs(p.y)), 0.95);
}
