/*
 * Holds render texture settings for each kind of screenshot and looks them up by kind.
 */
namespace Pexa.Meta.Configs;

public enum ScreenshotType
{
    PopupBlurBackground,
    FullScreenPopupBlurBackground,
    Sharing,
}

public sealed class ScreenshotConfig
{
    /// <summary>Bit mask of the layers that are left out of all screenshots.</summary>
    public int IgnoredLayer { get; set; }
    public Settings[] Kinds { get; set; } = [];

    public sealed class Settings
    {
        public ScreenshotType Type { get; set; }
        public float RenderTextureDownsampleFactor { get; set; } = 0.5f;
        public int RenderTextureDepth { get; set; } = 24;
    }

    public Settings GetConfig(ScreenshotType type)
    {
        if (Array.Find(Kinds, kind => kind.Type == type) is { } found)
            return found;
        Log.Error($"Config {type} not found.");
        // An unlisted type borrows the first entry, whatever its type; an empty list gives the
        // defaults, 0.5 and 24, so the result is never null.
        return Kinds.FirstOrDefault() ?? new Settings();
    }
}
