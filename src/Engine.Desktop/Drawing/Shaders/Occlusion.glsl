// Soft contact shadows: measures how much of the half sphere over each pixel is covered by what is near. The result is
// smaller than the picture.
#include Screen
#ifndef VERTEX
uniform sampler2D _Depth;
uniform vec4 _Planes; // near, far, pixels a metre at distance 1, height / width
uniform vec4 _Size;   // 1 / width, 1 / height of the full picture
uniform int _Once;    // always 1: a processor that draws skips a loop that no pixel needs, but not an if
out vec4 result;

// Returns 1 / distance, which changes evenly over the picture of a flat surface.
float nearnessAt(vec2 uv)
{
    float depth = textureLod(_Depth, uv, 0.0).r;
    return (_Planes.y - depth * (_Planes.y - _Planes.x)) / (_Planes.x * _Planes.y);
}

void main()
{
    vec2 middle = (floor(gl_FragCoord.xy) * 2.0 + 0.5) * _Size.xy;
    float nearness = nearnessAt(middle);
    float here = 1.0 / nearness;
    result = vec4(1.0);
    for (int once = 0; once < _Once && here < 60.0; once++)
    {
        float reach = min(_Planes.z * 0.6 / here, 0.12);
        // Pixels in tiles of four by four begin with sixteen directions, and Soften.glsl takes the mean of as many pixels.
        ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
        float turn = fract(float(cell.x * 4 + cell.y) * 0.4375) * 6.2831853;
        vec2 direction = vec2(cos(turn), sin(turn));
        vec2 x = vec2(2.0 * _Size.x, 0.0), y = vec2(0.0, 2.0 * _Size.y);
        float left = nearness - nearnessAt(middle - x), right = nearnessAt(middle + x) - nearness;
        float below = nearness - nearnessAt(middle - y), above = nearnessAt(middle + y) - nearness;
        vec2 slope = vec2(abs(left) < abs(right) ? left : right, abs(below) < abs(above) ? below : above) / vec2(x.x, y.y);
        float covered = 0.0;
        for (int i = 0; i < 6; i++)
        {
            vec2 away = vec2(direction.x * _Planes.w, direction.y) * ((float(i) + 0.7) / 6.5 * reach);
            float nearer = 1.0 / max(nearness + dot(slope, away), 1e-4) - 1.0 / nearnessAt(middle + away);
            covered += clamp((nearer - 0.03 - here * 0.003) * 4.0, 0.0, 1.0) * clamp(1.7 - nearer * 1.3, 0.0, 1.0);
            direction = mat2(-0.737369, 0.675490, -0.675490, -0.737369) * direction; // turned by the golden angle
        }
        result = vec4(1.0 - covered / 6.0);
    }
}
#endif
