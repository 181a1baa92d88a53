namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Configures the stand-ins for outside services, and can make them fail. Stored in <c>outside/settings.json</c> in the
/// data folder.
/// </summary>
public sealed class StandInSettings
{
    const string FileName = "settings";

    public bool StoreIsDown { get; set; }

    /// <summary>
    /// The currency of the store's prices. For a currency that <c>plugin_settings.json</c> lists, players pay on the
    /// web page instead.
    /// </summary>
    public string StoreCurrency { get; set; } = "USD";
    public float DeferredPaymentSeconds { get; set; } = 10;
    public bool AdsFailToLoad { get; set; }
    public bool AdsFailToShow { get; set; }
    public bool ConsentIsDown { get; set; }
    public bool TrackersAreDown { get; set; }
    public bool HelpCentreIsDown { get; set; }

    /// <summary>Whether the store has a rating dialog. If not, it answers that the dialog is not available.</summary>
    public bool StoreReviewWorks { get; set; }

    /// <summary>The user that the platform and the social network sign in. If empty, they are not connected.</summary>
    public string PlatformUser { get; set; } = "";

    /// <summary>The advertising campaign through which the player came to the game; empty for none.</summary>
    public string InstallCampaign { get; set; } = "";

    /// <summary>
    /// The query of the link that opened the game, such as "deep_link_sub1=7&amp;deep_link_sub2=LOCAL"; empty for none.
    /// </summary>
    public string OpeningLink { get; set; } = "";

    public static StandInSettings Load() => StandInFile.Read<StandInSettings>(FileName) ?? new();

    public void Save() => StandInFile.Write(FileName, this);
}
