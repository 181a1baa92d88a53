/*
 * Registers the sources, configuration and fonts of localization once for the session, with the
 * provider on top.
 */
using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.Installers;

/// <summary>Binds texts and fonts. They are loaded before anything is shown.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class LocalizationInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<ArchiveLocalizationResourcesProvider>();
        Container.Single<LocalizationConfigFactory>();
        Container.Single<LocalizationConfigProvider>();
        Container.Single<RichTextFallbackFontsLoader>();
        Container.Single<RichTextFontsProvider>();
        Container.Single<FontsBaker>();
        // Only this binding is eager: it is created without a request, and the others when
        // something needs them.
        Container.Single<LocalizationProvider>().Eager();
    }
}
