using Engine.Rendering;
using Engine.UI;
using Kestro.Localization;
using Kestro.Mediator;
using Kestro.UI.Base;
using Pexa.Meta.Models.Currency;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.Installers;

/// <summary>Binds what views need when no game is running, as in the gallery and in tests. It must run after
/// <see cref="MenuServicesInstaller"/>.</summary>
public sealed class GalleryInstaller(UserInterface ui) : Installer
{
    public override void InstallBindings()
    {
        Container.Single(_ => new AuthoredJson().Read<ScreenshotConfig>(ui.Content, "menus/ScreenshotConfig.json"));
        Container.Single<RenderTextureCache>().AndSelf();
        Container.Single<SourceTexts>().With(ui.Content);
        Container.Single<LocalizationConfigFactory>();
        Container.Single<LocalizationConfigProvider>();
        Container.Single<RichTextFontsProvider>();
        Container.Single<FontsBaker>();
        Container.Single<LocalizationProvider>();

        Container.Single<TimeFormatters>().AsSelf();
        Container.Single<TimerLabelUtcTimeProvider>();
        Container.Single<CurrencyAnimationClaimModel>();
        Container.Single<CurrencyIcons>();
        Container.Single<InjectionMediatorResolver>();
        Container.Single<Mediator>();
        Container.Single<ToastShadowPublisher>().AsSelf();
        Container.Single<ToastLoginPublisher>().AsSelf();
        Container.Single<ToastPublishersAggregate>();
        Container.Install<SceneKitModelsInstaller>();
        Container.Install<TooltipInstaller>();
        Container.Install<ToastInstaller>();
        Container.Install(new ModelsInstaller(ui));
        Container.Install(new CharacterRendererInstaller(Contexts.Meta));

        // The pools are not filled in advance, because the cells of most screens need a player.
        var kit = Container.Make<ViewKitInstaller>(Contexts.Meta);
        kit.FillsAhead = false;
        ((IInstaller)kit).Install(Container);
    }

    /// <summary>Returns settings that only contain the icon of a currency, because there are no rules here.</summary>
    sealed class CurrencyIcons(RewardSpriteSymbolsConfig symbols)
        : QueryHandler<CurrencyQuery.GetCurrencySettingsByType, CurrencySettings?>
    {
        public override CurrencySettings Handle(CurrencyQuery.GetCurrencySettingsByType request)
        {
            var icon = symbols.Currencies[request.CurrencyType];
            return new CurrencySettings(0, "", icon, icon, [], Color.White, null);
        }
    }

    /// <summary>Reads the texts from their source files, because there is no archive here.</summary>
    sealed class SourceTexts(ContentFolder content) : ILocalizationResourcesProvider
    {
        readonly Dictionary<string, byte[]> _tables = LanguageTables.Pack(content.PathOf("texts")).ToDictionary();

        public Dictionary<ExtSystemLanguage, LocalizationSettings> GetLocalizationSettings() =>
            new AuthoredJson().Read<Dictionary<ExtSystemLanguage, LocalizationSettings>>(
                content,
                $"config/{new ArchivePath().LocalizationSettingsPath}"
            );

        public Fallback? GetLocalizationFallback() => null;

        public ArraySegment<byte> GetLocalizationBytes(string fileName) => _tables.GetValueOrDefault(fileName, []);
    }
}
