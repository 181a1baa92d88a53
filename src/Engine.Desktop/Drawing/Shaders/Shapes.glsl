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
    if (kind == 1) return smoothstep(1.0, 0.9, r);
    if (kind == 2) return smoothstep(1.0, 0.92, r) * smoothstep(0.62, 0.72, r);
    if (kind == 3)
    {
        float a = atan(p.x, p.y);
        float edge = mix(0.45, 1.0, abs(fract(a / 6.2831853 * 5.0 + 0.5) - 0.5) * -2.0 + 1.0);
        return smoothstep(edge, edge - 0.1, r);
    }
    if (kind == 4)
    {
        float a = atan(p.x, p.y);
        return smoothstep(0.95, 0.8, r + 0.07 * sin(a * 5.0) + 0.04 * sin(a * 3.0 + 1.0));
    }
    if (kind == 5) return smoothstep(1.0, 0.0, abs(p.x) * 2.0 + abs(p.y) * abs(p.y));
    return step(max(abs(p.x), abs(p.y)), 0.95);
}
