using Kestro.DevConsole;
using Pexa.Cheats.Commands;
using Pexa.Meta.Cheats;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session, InstallStep.Last)]
sealed class ConsoleInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<ConsoleFactory>();
        Container.Single<ConsoleSettings>();
        Container.Single<ConsoleManager>().OnView("console/Manager").AsSelf();
        Container.Single<PexaConsoleBootstrap>().Eager();
    }
}

/// <summary>Binds the commands that are available in every scene.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Last)]
sealed class ConsoleDataInstaller(SessionOptions options) : BaseConsoleDataInstaller
{
    public override void InstallBindings()
    {
        Container.Single<ConsoleInitializer>().Eager();
        BindConsoleCommand<CleanUserCommand>();
        BindConsoleCommand<RestartGameCheat>();
        BindConsoleCommand<RestartConnectionCheat>();
        BindConsoleCommand<DarkPocketCheat>();
        BindConsoleCommand<AddCurrencyCommand>();
        BindConsoleCommand<AddStylePointsCheat>();
        BindConsoleCommand<ShowFakeMessagePopupCheat>();
        BindConsoleCommand<ChangeLanguageCheat>();
        BindConsoleCommand<ShowPreloaderCheat>();
        BindConsoleCommand<GeneralInfoCheat>();
        BindConsoleCommand<ExceptionCheat>();
        BindConsoleCommand<OverrideInputDevice>();
        BindConsoleCommand<ChangeSocialProfileStatisticsCheat>();
        BindConsoleCommand<ThrowLogCheat>();
        BindConsoleCommand<ShowVideoAdCommand>();
        BindConsoleCommand<AddFakeTeammateCheat>();
        BindConsoleCommand<AddQuestProgressCommand>();
        BindConsoleCommand<AddQuestProgressOfType>();
        BindConsoleCommand<ForceCrashCommand>();
        BindConsoleCommand<AllocateTrashMemoryCommand>();
        BindConsoleCommand<GSPrintTokenCommand>();
        BindConsoleCommand<SkipTutorialCheat>();
        BindConsoleCommand<ChangeBattleRatingCheat>();
        BindConsoleCommand<SetWorkerCountCommand>();
        BindConsoleCommand<AddCoreTutorialProgress>();
        BindConsoleCommand<EraseAuthCommand>();
        BindConsoleCommand<GCCommand>();
        BindConsoleCommand<SetTargetFrameRateCommand>();
        if (!options.IsDevelopment)
            return;
        BindConsoleCommand<OverrideBalancerCheat>();
        BindConsoleCommand<LaunchTestSuite>();
        BindConsoleCommand<GetServerLogCheat>();
    }
}

[InstallIn(Contexts.Meta, InstallStep.Last)]
sealed class MetaConsoleInstaller : BaseConsoleDataInstaller
{
    public override void InstallBindings()
    {
        Container.Authored<TestPurchaseConfig>();
        Container.Single<CheatOfferPopupTrigger>().AndSelf();
        BindConsoleCommand<ShowToastCheat>();
        BindConsoleCommand<BlockAllUICheat>();
        BindConsoleCommand<AddHeroShardsCheat>();
        BindConsoleCommand<AddHeroCardsCheat>();
        BindConsoleCommand<SetHeroPrestigeLevelCheat>();
        BindConsoleCommand<UnlockAllContentCheat>();
        BindConsoleCommand<UpdateFormationCheat>();
        BindConsoleCommand<ShowNetworkErrorCheat>();
        BindConsoleCommand<RefreshShopCheat>();
        BindConsoleCommand<AddPendingOrder>();
        BindConsoleCommand<RefreshPrestigeBarCheat>();
        BindConsoleCommand<SetPrestigeBarCheat>();
        BindConsoleCommand<ShareTextCheat>();
        BindConsoleCommand<SetTeamPlayerReadyCheat>();
        BindConsoleCommand<ChangeABTagCommand>();
        BindConsoleCommand<UnlockCustomizationCheat>();
        BindConsoleCommand<PaidFandraPassCheat>();
        BindConsoleCommand<ChangeHostingEnvironment>();
        BindConsoleCommand<TestPurchase>();
        BindConsoleCommand<CheatLootWithAds>();
        BindConsoleCommand<AddPromoOfferCheat>();
        BindConsoleCommand<ShowOfferCommand>();
        BindConsoleCommand<AddFandraPassProgressCheat>();
        BindConsoleCommand<PushSendCommand>();
        BindConsoleCommand<PushPrintCommand>();
        BindConsoleCommand<SetTutorialStateCheat>();
        BindConsoleCommand<ShowTutorialDialogCheat>();
        BindConsoleCommand<ShowStoryChapterCompletePopup>();
        BindConsoleCommand<ShowQuestProgressPopup>();
        BindConsoleCommand<ChangePaymentSwitcherCheat>();
        BindConsoleCommand<PrintFirebaseTokenCommand>();
        BindConsoleCommand<ShowWebViewPopupCheat>();
    }
}

[InstallIn(Contexts.Core, InstallStep.Last)]
sealed class CoreConsoleDataInstaller : BaseConsoleDataInstaller
{
    public override void InstallBindings() => BindConsoleCommand<ChangeCoreUIControlsCheat>();
}
