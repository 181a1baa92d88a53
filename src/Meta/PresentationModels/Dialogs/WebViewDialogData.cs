namespace Pexa.Meta.PresentationModels;

/// <summary>A page of the web within the game.</summary>
/// <param name="openUrlSchemes">Links with these schemes are handed to the system.</param>
public sealed class WebViewDialogData(string url, IReadOnlyList<string>? openUrlSchemes = null)
    : DialogData(backgroundClose: true)
{
    public override DialogType DialogType => DialogType.WebViewPopup;
    public string Url => url;
    public IReadOnlyList<string>? OpenUrlSchemes => openUrlSchemes;
}
