namespace Pexa.Meta.PresentationModels;

/// <summary>A web page that is shown within the game.</summary>
/// <param name="openUrlSchemes">Links with these schemes are opened by the operating system.</param>
public sealed class WebViewDialogData(string url, IReadOnlyList<string>? openUrlSchemes = null)
    : DialogData(backgroundClose: true)
{
    public override DialogType DialogType => DialogType.WebViewPopup;
    public string Url => url;
    public IReadOnlyList<string>? OpenUrlSchemes => openUrlSchemes;
}
