namespace Kestro.UI.Base;

/// <summary>The fonts of the scripts that a Latin font lacks.</summary>
public static class FontsHelper
{
    extension(Fonts fonts)
    {
        public TextFont hindiFont => fonts["Hindi"];
        public TextFont ThaiFont => fonts["Thai"];
    }
}
