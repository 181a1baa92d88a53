/*
 * Loads language settings, fallbacks and text tables through the configs provider for
 * LocalizationConfigFactory, which replaces missing settings or fallbacks by empty ones and leaves
 * out languages whose table has no bytes.
 */
using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

public sealed class ArchiveLocalizationResourcesProvider(IConfigsProvider configs, ArchivePath paths)
    : ILocalizationResourcesProvider
{
    public Dictionary<ExtSystemLanguage, LocalizationSettings>? GetLocalizationSettings() =>
        configs.LoadJson<Dictionary<ExtSystemLanguage, LocalizationSettings>>(
            paths.LocalizationSettingsPath,
            ConfigSubDirType.Default
        );

    public Fallback? GetLocalizationFallback() =>
        configs.LoadJson<Fallback>(paths.FallbackSettings, ConfigSubDirType.Default);

    public ArraySegment<byte> GetLocalizationBytes(string fileName) => configs.LoadBytes(fileName);
}
