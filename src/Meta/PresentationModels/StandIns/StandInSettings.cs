namespace Pexa.Meta.PresentationModels;

/// <summary>How the stand-ins behave, and how to make them fail: <c>outside/settings.json</c> in the data folder.</summary>
public sealed class StandInSettings
{
    const string FileName = "settings";

    public bool StoreIsDown { get; set; }

    /// <summary>One that <c>plugin_settings.json</c> lists sends the player to the web page.</summary>
    public string StoreCurrency { get; set; } = "USD";
    public float DeferredPaymentSeconds { get; set; } = 10;
    public bool AdsFailToLoad { get; set; }
    public bool AdsFailToShow { get; set; }
    public bool ConsentIsDown { get; set; }
    public bool TrackersAreDown { get; set; }
    public bool HelpCentreIsDown { get; set; }

    /// <summary>Without it the store answers that its own question about the game is not available.</summary>
    public bool StoreReviewWorks { get; set; }

    /// <summary>Whom the platform and the social network sign in. Without a name they are not connected.</summary>
    public string PlatformUser { get; set; } = "";

    /// <summary>The campaign that has brought the player; empty if none has.</summary>
    public string InstallCampaign { get; set; } = "";

    /// <summary>The query of a link that has opened the game, such as "deep_link_sub1=7&amp;deep_link_sub2=LOCAL".</summary>
    public string OpeningLink { get; set; } = "";

    public static StandInSettings Load() => StandInFile.Read<StandInSettings>(FileName) ?? new();

    public void Save() => StandInFile.Write(FileName, this);
}
