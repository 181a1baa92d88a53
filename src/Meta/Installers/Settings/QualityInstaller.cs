using Engine.Entities;
using Engine.Rendering;
using Pexa.Client.Quality;
using Pexa.Meta.Quality;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>Binds the quality settings. The program gives the session its <see cref="RenderSettings"/> and its
/// window.</summary>
[InstallIn(Contexts.Session)]
public sealed class QualityInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.BindJsonAppSetting<QualitySettings>("client/quality.json");
        Container.BindJsonAppSetting<QualityConstantSettings>("client/quality_constants.json");
        Container.BindJsonAppSetting<PlatformGraphicSettings>("client/quality_platform.json");

        Container.Single<PresetPersistantStorage>();
        Container.Single<ConditionalsPresetProvider>().AsSelf();
        Container.Single<AutoPresetDetector>().AsSelf();
        Container.Single<PresetCorrector>().AsSelf();
        Container.Single<QualitySetter>().AsSelf();
        Container.Single<QualityManager>();
        Container.Single<QualityPresetNames>();
        Container.Single<QualityModeSwitch>();
        Container.Single<VideoGameSettings>().Eager();
    }
}

/// <summary>Switches to the quality that the player has chosen when a match is loaded, and to that of the menus when
/// they are loaded.</summary>
sealed class QualityModeSwitch(IQualityManager quality, PlayerPrefsBase prefs)
    : ISceneLoadListener<CoreSceneLoader.Data>,
        ISceneLoadListener<MetaSceneLoader.Data>,
        IMatchSetup
{
    public void OnSceneLoading(CoreSceneLoader.Data data) => quality.SetCoreMode();

    public void OnSceneLoading(MetaSceneLoader.Data data) => quality.SetMetaMode();

    public void Prepare(World world)
    {
        world.Create(new QualityPreferences(prefs.GetInt));
        world.Create(new UpdatePresetRequest());
    }
}
