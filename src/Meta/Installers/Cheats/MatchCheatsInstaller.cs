using Engine.Entities;
using Pexa.Meta.Cheats;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Core)]
sealed class MatchCheatsInstaller : BaseConsoleDataInstaller
{
    public override void InstallBindings()
    {
        Container.Single<CheatedMatch>().AsSelf();
        Container.Single<Watcher>();
        BindConsoleCommand<WinRoundCheat>();
        BindConsoleCommand<SetPlayerStateCheat>();
        BindConsoleCommand<AddMatchScoreCheat>();
        BindConsoleCommand<CompleteCheckpointCheat>();
        BindConsoleCommand<ChangeMatchNameCheat>();
        BindConsoleCommand<KillPlayerCheat>();
        BindConsoleCommand<ResetCharacterCheat>();
        BindConsoleCommand<RespawnPlayerCheat>();
        BindConsoleCommand<GiveItemCheat>();
        BindConsoleCommand<InfiniteItemCheat>();
        BindConsoleCommand<SetMatchSkinCheat>();
        BindConsoleCommand<AttackForAllCheat>();
        BindConsoleCommand<JumpAndAttackForAllCheat>();
        BindConsoleCommand<PlayTauntCheat>();
        BindConsoleCommand<SelectWheelSlotCheat>();
        BindConsoleCommand<SetWheelSlotCheat>();
        BindConsoleCommand<ResetLevelCheat>();
        BindConsoleCommand<ResetCollectablesCheat>();
        BindConsoleCommand<ResetItemDispensersCheat>();
        BindConsoleCommand<ResetDispenserManagerCheat>();
        BindConsoleCommand<DisableBotsCheat>();
        BindConsoleCommand<SpawnBotsCheat>();
        BindConsoleCommand<SetBotRatingCheat>();
        BindConsoleCommand<DrawWaysCheat>();
        BindConsoleCommand<MakeAllReadyCheat>();
        BindConsoleCommand<DisconnectAllCheat>();
        BindConsoleCommand<ExitMatchServerCheat>();
    }

    sealed class Watcher(CheatedMatch match) : IMatchSetup
    {
        public void Prepare(World world) => match.Watch(world);
    }
}
