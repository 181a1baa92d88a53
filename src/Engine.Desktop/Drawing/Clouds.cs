/*
 * Builds the cloud texture from two float layers, opacity and brightness. Paint scatters the
 * clouds, and Puff stamps one ball into both layers, so a later puff covers the light of an
 * earlier one. Red ends up with the brightness and alpha with the opacity, while green and blue
 * stay zero. It needs a current OpenGL context, and the texture's id goes to the caller.
 */
namespace Engine.Desktop.Drawing;

/// <summary>Paints the clouds of the sky: heaps of round puffs with a flat bottom, light above and shaded
/// below.</summary>
static unsafe class Clouds
{
    const int Width = 1024,
        Height = 256;

    public static uint Paint()
    {
        var cover = new float[Width * Height];
        var light = new float[Width * Height];
        // The fixed seed repeats the same sky on each run; one more random call changes all clouds
        // after it.
        var random = new Random(11);
        for (var cloud = 0; cloud < 15; cloud++)
        {
            var middle = random.NextSingle() * Width;
            var foot = Height * (0.55f + random.NextSingle() * 0.35f);
            var half = 34 + random.NextSingle() * 62;
            var puffs = (int)(half / 7) + 3;
            for (var i = 0; i < puffs; i++)
            {
                // Stays inside -1 to 1: 7 puffs run from -0.86 to 0.86. The radius below shrinks
                // towards both ends.
                var along = (i + 0.5f) / puffs * 2 - 1;
                var radius = half * (0.42f * (1 - along * along) + 0.13f) * (0.75f + random.NextSingle() * 0.4f);
                Puff(cover, light, middle + along * half, foot - radius * 0.75f, radius, foot);
            }
        }
        var pixels = new byte[Width * Height * 4];
        for (var i = 0; i < cover.Length; i++)
        {
            pixels[i * 4] = (byte)(Math.Clamp(light[i], 0, 1) * 255);
            pixels[i * 4 + 3] = (byte)(Math.Clamp(cover[i], 0, 1) * 255);
        }
        var texture = Surface.NewTexture(Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte, Width, Height, Gl.Linear);
        fixed (byte* start = pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, (int)Gl.Rgba8, Width, Height, 0, Gl.Rgba, Gl.UnsignedByte, start);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, Gl.Repeat);
        return texture;
    }

    static void Puff(float[] cover, float[] light, float x, float y, float radius, float foot)
    {
        for (var row = Math.Max(1, (int)(y - radius)); row < Math.Min(Height - 1, y + radius); row++)
        for (var column = (int)(x - radius) - 1; column <= x + radius + 1; column++)
        {
            var (dx, dy) = ((column - x) / radius, (row - y) / radius);
            var inside = 1 - MathF.Sqrt(dx * dx + dy * dy);
            if (inside <= 0)
                continue;
            // Columns wrap to match the repeat set in Paint: column -3 lands on 1021, so no seam
            // cuts a cloud.
            var at = row * Width + (column % Width + Width) % Width;
            // Fades out over the last 7 rows above the foot, which makes the flat bottom.
            var flat = Math.Clamp((foot - row) / 7, 0, 1);
            var alpha = Math.Clamp(inside * radius / 3.5f, 0, 1) * flat;
            // Each puff is lit like a ball, from the upper left, so that it looks round.
            var lit =
                Math.Clamp(0.62f - dy * 0.55f - dx * 0.18f, 0, 1)
                * Math.Clamp((foot - row) / (radius * 1.1f) + 0.25f, 0, 1);
            light[at] = light[at] * (1 - alpha) + lit * alpha;
            cover[at] = Math.Max(cover[at], alpha);
        }
    }
}
