using Engine.Entities;
using Engine.Rendering;
using Pexa.Client.Quality;
using Pexa.Meta.Quality;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>How well the game is drawn. The program gives the session its <see cref="RenderSettings"/> and its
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

/// <summary>Matches get the quality that the player chose, and the menus theirs.</summary>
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
