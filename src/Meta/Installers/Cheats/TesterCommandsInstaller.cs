using Pexa.Meta.Cheats;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Scenes)]
sealed class TesterCommandsInstaller : BaseConsoleDataInstaller
{
    public override void InstallBindings()
    {
        BindConsoleCommand<SendLogsCheat>();
        BindConsoleCommand<LoadMatchmakingSceneCheat>();
    }
}
