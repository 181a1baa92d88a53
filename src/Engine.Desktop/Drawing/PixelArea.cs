namespace Engine.Desktop.Drawing;

/// <summary>A rectangle of pixels, counted from the lower left. Right and Top lie just outside.</summary>
readonly unsafe record struct PixelArea(int Left, int Bottom, int Right, int Top)
{
    public int Width => Right - Left;
    public int Height => Top - Bottom;

    public PixelArea Union(PixelArea other) =>
        Width <= 0 || Height <= 0 ? other
        : other.Width <= 0 || other.Height <= 0 ? this
        : new PixelArea(
            Math.Min(Left, other.Left),
            Math.Min(Bottom, other.Bottom),
            Math.Max(Right, other.Right),
            Math.Max(Top, other.Top)
        );

    /// <summary>Limits what is drawn and cleared to the rectangle, until the scissor test is switched off.</summary>
    public void Limit()
    {
        Gl.Scissor(Left, Bottom, Math.Max(0, Width), Math.Max(0, Height));
        Gl.Enable(Gl.ScissorTest);
    }
}
