namespace Kestro.UI.Base;

/// <summary>Fonts for scripts whose letters a Latin font lacks.</summary>
public static class FontsHelper
{
    extension(Fonts fonts)
    {
        public TextFont hindiFont => fonts["Hindi"];
        public TextFont ThaiFont => fonts["Thai"];
    }
}
