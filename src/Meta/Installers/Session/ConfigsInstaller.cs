/*
 * Sets up access to the configuration archive and binds a typed settings object for each JSON file
 * that the session uses. InstallBindings first creates the path, the keys and the included data by
 * hand, because the ConfigsProvider needs them at once. Plain settings are then bound directly by
 * file name, while files with web addresses go through BindLinks, which resolves each address
 * against the chosen server.
 */
using Kestro.ConfigVersioning;
using Kestro.Libs.Platform;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Support;
using Texts = System.Collections.Generic.Dictionary<string, string>;

namespace Pexa.Meta.Installers;

/// <summary>Binds the configuration archive and its settings.</summary>
[InstallIn(Contexts.Session, InstallStep.Configs)]
sealed class ConfigsInstaller(IAbTagStorage abTagStorage, SessionOptions options, ContentFolder content) : Installer
{
    public override void InstallBindings()
    {
        var paths = new ArchivePath();
        var keys = ArchiveKeys.Load();
        // True only in development and when an override of the balancer is found. Outside
        // development the lookup isn't even made, because the first operand is already false.
        var keepsSaved = options.IsDevelopment && OverrideBalancerHelper.TryGetOverrideBalancer(out _);
        var included = new IncludedInBuildConfigDataProvider(content, keys);
        Container.Given(paths);
        Container.Given(keys);
        // The tag is read from its storage at this point, so the provider works with the value
        // that is stored when the session is installed.
        Container
            .Given(new ConfigsProvider(included, keys, paths.LocalArchivePath, abTagStorage.AbTag, keepsSaved))
            .AsInterfaces();

        Container.BindJsonAppSetting<ConfigVersion>("version.json", ConfigSubDirType.Default);
        Container.BindJsonAppSetting<NetworkSettings.Server>("server.json", ConfigSubDirType.Default);
        Container.BindJsonAppSetting<NetworkSettings.Config>("network-settings/network-settings.json");
        Container.BindJsonAppSetting<LogSettings>("client/logSettings.json");
        Container.BindJsonAppSetting<JsEngineSettings>("client/jsEngine_settings.json");
        Container.BindJsonAppSetting<OfflineStateSettings>("client/offline_state_settings.json");
        // The path depends on the running platform, unlike the fixed names around it.
        BindLinks<BundleUrl>(BundleUrl.GetBundleConfigPath(PlatformExt.Running));
        Container.BindJsonAppSetting<FeatureIncludeConfig>("client/feature_include.json");
        Container.BindJsonAppSetting<GameSettings>("client/gameSettings.json");
        Container.BindJsonAppSetting<AdvertisingSettings>("client/advertisingSettings.json");
        Container.BindJsonAppSetting<AdsConsentSettings>("client/adsConsentSettings.json");
        Container.BindJsonAppSetting<PvpResultSettings>("client/pvpResultSettings.json");
        // The file is a flat map of texts that goes to the constructor unchanged. BindLinks would
        // be wrong here, as it passes each value through the server's Resolve.
        Container.BindJsonAppSetting<Texts, AppsflyerRevenueMultiplier>(
            "client/appsflyerRevenueMultiplier.json",
            texts => new(texts)
        );
        Container.BindJsonAppSetting<PushNotificationConfig>("client/push_notifications.json");
        Container.BindJsonAppSetting<LoggerConfig>("client/loggerConfig.json");
        Container.BindJsonAppSetting<BundlesConfig>("client/bundlesConfig.json");
        Container.BindJsonAppSetting<PluginSettings>("client/plugin_settings.json");
        Container.BindJsonAppSetting<SpTagParams>("client/sp_tags.json");
        Container.BindJsonAppSetting<MatchmakingSettings>("client/matchmakingSettings.json");
        Container.BindJsonAppSetting<SensitivitySettings>("client/sensitivity_settings.json");
        Container.BindJsonAppSetting<EnvironmentSettings>($"client/{EnvironmentSettings.FileName}");
        // This file comes from the content folder and not from the archive, and it is read when
        // the binding is first resolved.
        Container.Single(_ => new AuthoredJson().Read<ScreenshotConfig>(content, "menus/ScreenshotConfig.json"));
        BindLinks<TermsOfUseSettings>("client/terms_of_use.json");
        BindLinks<QuorlIdSettings>("client/quorl_id.json");
        BindLinks<LogsUploadConfig>("client/logsUpload.json");
        BindLinks<UserSupportSettings>("client/user_support.json");
        BindLinks<UrlSettings>("client/urls.json");
        BindLinks<RateUsLinks>("client/rateUsLinks.json", links => new(links));
        BindLinks<StoreURLs>("client/storeURLs.json", links => new(links));
        BindLinks<LeaveFeedbackLinks>("client/leaveFeedbackLinks.json", links => new(links));
    }

    /// <summary>Binds settings that only consist of web addresses. Some of them may be pages of the chosen
    /// server.</summary>
    void BindLinks<T>(string path, Func<Texts, T>? create = null)
        where T : class =>
        Container.BindJsonAppSetting<Texts, T>(
            path,
            written =>
            {
                // The lookup is inside the callback, so it happens when the settings are converted
                // and not while this installer runs. The server providers are bound by
                // NetworkInstaller, in another step.
                var server = Container.Get<IServerSettingsProvider>().Settings;
                // A null map counts as empty. Keys stay as they are, and only the values are
                // resolved.
                var links = (written ?? []).ToDictionary(link => link.Key, link => server.Resolve(link.Value));
                // Without a create function, the map becomes a JSON object that is read as T, so
                // the keys have to match the property names of T. For example, a key "help" fills
                // a property Help, as Json.NET ignores case when no exact match exists.
                return create?.Invoke(links) ?? JObject.FromObject(links).ToObject<T>()!;
            }
        );
}
