using Engine.Content;
using Engine.Injection;
using Engine.UI;
using Google.Protobuf;
using Kestro.Localization;
using Kestro.UI.Base;
using Pexa.Meta.Configs;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;

namespace Pexa.Meta.Installers;

/// <summary>What the kit's views need where no game runs: in the gallery and in tests. Comes after <see
/// cref="MenuServicesInstaller"/>.</summary>
public sealed class GalleryInstaller(UserInterface ui) : Installer
{
    public override void InstallBindings()
    {
        Container.Single(_ => new AuthoredJson().Read<ScreenshotConfig>(ui.Content, "menus/ScreenshotConfig.json"));
        Container.Single<RenderTextureCache>().AndSelf();
        Container.Single<EnglishTexts>().With(ui.Content);
        Container.Single<RichTextFontsProvider>();
        Container.Single<FontsBaker>();
        Container.Single<LocalizationProvider>();

        Container.Single<TimeFormatters>().AsSelf();
        Container.Single<TimerLabelUtcTimeProvider>();
        Container.Single<CurrencyAnimationClaimModel>();
        Container.Single<ToastShadowPublisher>().AsSelf();
        Container.Single<ToastLoginPublisher>().AsSelf();
        Container.Single<ToastPublishersAggregate>();
        Container.Install<SceneKitModelsInstaller>();
        Container.Install(new ModelsInstaller(ui.Content));
        Container.Install(new CharacterRendererInstaller(Contexts.Meta));

        // The cells of most screens need a player, so none is made before it is asked for.
        var kit = Container.Make<ViewKitInstaller>(Contexts.Meta);
        kit.FillsAhead = false;
        ((IInstaller)kit).Install(Container);
    }

    sealed class EnglishTexts(ContentFolder content) : ILocalizationConfigProvider
    {
        public LocalizationConfig Localization => field ??= Read();

        LocalizationConfig Read()
        {
            var table = new LocalizationDTO();
            foreach (var file in content.Names("texts/en", "*.json"))
            foreach (
                var (key, text) in new AuthoredJson().Read<Dictionary<string, string>>(content, $"texts/en/{file}")
            )
                table.Localizations[key] = new LocaleString(text);
            const ExtSystemLanguage english = ExtSystemLanguage.English;
            return new LocalizationConfig(
                english,
                new Dictionary<ExtSystemLanguage, LocalizationSettings>(),
                new Fallback(),
                new Dictionary<ExtSystemLanguage, ArraySegment<byte>> { [english] = table.ToByteArray() }
            );
        }
    }
}
