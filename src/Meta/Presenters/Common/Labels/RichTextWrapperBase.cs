namespace Pexa.Common.Localization;

public enum RichTextGradientType
{
    Horizontal,
    Vertical,
}

/// <summary>
/// Base of localised labels. Their letters can have a gradient, and they can show names and counters verbatim.
/// </summary>
public abstract class RichTextWrapperBase : TextWrapperBase
{
    bool _markupIsPaused;

    protected RichTextWrapperBase() =>
        Built += static (label, mesh) => ((RichTextWrapperBase)label).ApplyGradient(mesh);

    public Gradient? Gradient { get; set; }
    public RichTextGradientType GradientType { get; set; }

    public void SetFixedString(string? value) => SetFixedString(value.AsSpan());

    public void SetFixedString(FixedString32 value) => SetFixedString(value.Text.AsSpan());

    public void SetFixedString(FixedString64 value) => SetFixedString(value.Text.AsSpan());

    public void SetFixedString(FixedString128 value) => SetFixedString(value.Text.AsSpan());

    /// <summary>
    /// Shows a text verbatim and allocates nothing. Players' names must be shown this way, since markup in them is
    /// ignored.
    /// </summary>
    public void SetFixedString(ReadOnlySpan<char> value)
    {
        Alias = null;
        _markupIsPaused |= HasMarkup;
        HasMarkup = false;
        Set(value);
    }

    protected override void Show(string text)
    {
        HasMarkup |= _markupIsPaused;
        _markupIsPaused = false;
        base.Show(text);
    }

    void ApplyGradient(FlatMesh mesh)
    {
        if (Gradient == null)
            return;
        var glyphs = Glyphs;
        for (var i = 0; i < glyphs.Length; i++)
        {
            if (glyphs[i].FirstVertex < 0)
                continue;
            var quad = mesh.Vertices.Slice(glyphs[i].FirstVertex, 4);
            for (var corner = 0; corner < 4; corner++)
            {
                var across = (float)(i + corner / 2) / glyphs.Length;
                var up = corner is 1 or 2 ? 1 : 0;
                var color = Gradient.At(GradientType == RichTextGradientType.Horizontal ? across : up);
                quad[corner].Color = color.WithAlpha(color.A * Alpha).Packed;
            }
        }
    }
}
