using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>How the player came to install the game. If a value is malformed, its property throws an
/// exception.</summary>
public interface IAfConversionMessage
{
    bool IsOrganic { get; }
    string? Status { get; }
    string? MediaSource { get; }
    DateTime InstallTime { get; }
    DateTime? ClickTime { get; }
    string? Campaign { get; }
    bool IsFirstLaunch { get; }
}

public sealed class AfConversionMessage(JObject data) : IAfConversionMessage
{
    public const string Organic = "Organic";

    // The attribution service really has a space at the end of this key.
    public const string MediaSourceKey = "af_media_source ";

    readonly DateTime _received = DateTime.Now;

    public bool IsOrganic => Status == Organic;
    public bool IsFirstLaunch => (bool?)data["is_first_launch"] ?? false;
    public string? Status => (string?)data["af_status"];
    public string? MediaSource => (string?)data[MediaSourceKey];
    public string? Campaign => (string?)data["campaign"];
    public DateTime InstallTime => TimeOf("install_time") ?? _received;
    public DateTime? ClickTime => TimeOf("click_time");

    DateTime? TimeOf(string key) =>
        (string?)data[key] is { } text ? DateTime.Parse(text, CultureInfo.InvariantCulture) : null;
}
