namespace Pexa.Meta.Configs;

/// <summary>The path at which the archive is saved, and the paths of entries within it.</summary>
public sealed class ArchivePath
{
    public string LocalArchivePath { get; init; } = "Configs/archive.bytes";
    public string LocalizationPath { get; init; } = "localizationContent";
    public string LocalizationSettingsPath { get; init; } = "settings/localization/localization_settings.json";
    public string FallbackSettings { get; init; } = "settings/localization/localization_fallback.json";
    public string GameSettingsPath { get; init; } = "settings/game-settings/game_settings.json";
}
